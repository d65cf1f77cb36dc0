// The screens that lie over a fight, as the playback and the stage see them, and what those screens
// may ask in return. Everywhere `left` is the active side.
#pragma once

#include <functional>
#include <optional>
#include <string_view>

#include "battle/data/fight_data.h"
#include "battle/data/skill_info.h"

namespace battle {

// All screens of one fight scene. No function given to it is called after the scene was left.
class Hud {
public:
    using Done = std::function<void()>;

    virtual ~Hud() = default;

    // From the stage

    virtual void setHp(Amount hp, bool left) = 0;
    virtual void setMp(Amount mp, bool left) = 0;
    virtual void setSp(Amount sp, bool left) = 0;
    // The header, bars, queue, skill buttons and attribute panel of the fighter's side.
    virtual void setFighter(const Battler& fighter) = 0;

    // From the playback: the in-battle screen

    virtual void enableClickSkill(bool enable) = 0;
    virtual void updateSkillInfo(const Battler& fighter, const SkillInfo& info) = 0;
    // In milliseconds.
    virtual void updateBureauTime(int remainBureauTime) = 0;
    // Over the duels before that one, or over all.
    virtual void updateBureauScore(std::optional<int> bureauNum = {}) = 0;
    virtual void setAutoMode(bool autoMode) = 0;
    virtual void accelerateBattle(bool enable, std::optional<double> rate = {}) = 0;

    // The guide fight's lessons

    // A row of the guide's tips; `done` comes when it is closed.
    virtual void showGuideTip(int tipId, Done done) = 0;
    virtual void showBattleHelp(std::string_view name, Done done) = 0;
    // Points at the skill's button. `done` comes at the press, or at once without such a button.
    virtual void showManualGuide(Id skillId, Done done) = 0;
    virtual void showSuperGuide(Id skillId, Done done) = 0;

    // Overlays and end screens

    // The button that cuts an ultimate skill short.
    virtual void showSkip(Done onSkip) = 0;
    virtual void hideSkip() = 0;
    virtual void showAward(const std::vector<int>& awards, Done done) = 0;
    // With its music.
    virtual void showBattleResult(FightData& data) = 0;
};

// What the player has gained during a live fight, for the victory screens.
struct FightProgress {
    std::optional<role::SLevelUp> lastLevelUp; // the first of the fight, until it was shown
    bool listenTaskChange = false;
    std::vector<int> taskFinished;
};

// What the buttons of those screens do.
class Controls {
public:
    virtual ~Controls() = default;

    // A live fight. The time point of a tap is taken from the stage's clock.
    virtual void onClickManualSkillIcon(Id skillId) = 0;
    virtual void onClickUniqueSkillIcon(Id skillId) = 0;
    virtual void setAutoMode(bool autoMode) = 0;

    // These do nothing in a live fight.
    virtual void skipBureau() = 0;
    virtual void skipBattle() = 0;

    virtual void pauseBattle() = 0;
    virtual void resumeBattle() = 0;
    // Plays the scene's fight again from its first duel.
    virtual void replayBattle() = 0;
    virtual void closeBattle() = 0;
    // Closes the fight, and after `delay` seconds opens that screen over the city.
    virtual void delayCallUI(std::string name, std::string method, double delay) = 0;

    virtual FightProgress& progress() = 0;
};

} // namespace battle
