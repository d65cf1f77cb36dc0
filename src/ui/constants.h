#pragma once

#include "engine/color.h"

#include <string>
#include <string_view>

// Names and numbers that the screens share.
namespace ui::constants {

// Whether a closed screen gives up its view on every device, not only on iPad and iPhone.
inline constexpr bool CloseDelete = false;

// The tags of a fight's loading scene and of the fight's own.
inline constexpr int LOADING_TAG = 20141112;
inline constexpr int FIGHTING_TAG = 20141029;

namespace font {
inline constexpr std::string_view anniu = "font/anniu.fnt";
inline constexpr std::string_view equipStrengthLv = "font/level.fnt";
} // namespace font

namespace Musics {
inline constexpr std::string_view login = "sound/bg_login.mp3";
inline constexpr std::string_view city = "sound/bg_city.mp3";
inline constexpr std::string_view battle = "sound/bg_battle.mp3";
inline constexpr std::string_view win = "sound/win.mp3";
inline constexpr std::string_view lose = "sound/lose.mp3";
} // namespace Musics

namespace Sounds {
inline constexpr std::string_view confirm = "sound/confirm.mp3";
}

// Places among the children of the running scene. A screen's view lies at 0 unless named here;
// from `help` on they lie over every layer of a fight.
namespace ZOrder {
inline constexpr int titleScenery = -20;
inline constexpr int selectSvr = -10;
inline constexpr int registration = 2;
inline constexpr int achieve = 100;
inline constexpr int achievefinish = 200;
inline constexpr int updateNotice = 401;
inline constexpr int help = 20000;
inline constexpr int gotItems = 20100;
inline constexpr int tip = 20200;
inline constexpr int guideHand = 20300;
inline constexpr int guideTip = 20400;
inline constexpr int loading = 20500;
inline constexpr int alert = 20600;
inline constexpr int hint = 20700;
} // namespace ZOrder

enum atlasType { CoatType = 1, EquipType, PropsType, FragmentType };

namespace Buildings {
inline constexpr int camp = 1;
}

// Rows of `cguidetip`.
namespace guideId {
inline constexpr int firstEnterCity = 28200;
inline constexpr int firstEnterCamp = 28201;
inline constexpr int firstEnterArena = 28202;
inline constexpr int firstEnterStages = 28203;
inline constexpr int firstElite = 28204;
inline constexpr int firstNightmare = 28205;
inline constexpr int firstBloodFight = 28206;
inline constexpr int firstBiography = 28207;
} // namespace guideId

// The border that lies under an icon of quality 1 to 7; outside that range the nearest.
std::string spQualityIcon(int quality);
std::string spQualityFramePve(int quality);

// The colour of a name of that quality, as "RRGGBBAA".
std::string_view enumQualityColor(int quality);
// "RRGGBB" or "RRGGBBAA"; anything else is white.
engine::Color str2color(std::string_view text);

// The race of a hero by `weaponType`, 1 to 6; empty for any other.
std::string_view coatType(int weaponType);

// The name of a group of the world arena, from 1; empty for any other.
std::string_view worldjjcName(int group);

} // namespace ui::constants
