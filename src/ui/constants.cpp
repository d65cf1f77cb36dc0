#include "ui/constants.h"

#include <fmt/core.h>

#include <algorithm>
#include <span>

namespace ui::constants {
namespace {

constexpr int kHighestQuality = 7;

std::string_view numbered(std::span<const std::string_view> words, int fromOne)
{
    return fromOne >= 1 && fromOne <= std::ssize(words) ? words[fromOne - 1] : std::string_view();
}

} // namespace

std::string spQualityIcon(int quality)
{
    return fmt::format("ui/frame/quality_{}.png", std::clamp(quality, 1, kHighestQuality));
}

std::string spQualityFramePve(int quality)
{
    return spQualityIcon(quality);
}

std::string_view enumQualityColor(int quality)
{
    constexpr std::string_view kColors[] = {"5BD267FF", "4C9BFFFF", "B871FFFF", "FF9A2EFF",
                                            "FF5A5AFF", "FFF0B8FF", "FF9BE0FF"};
    return numbered(kColors, std::clamp(quality, 1, kHighestQuality));
}

engine::Color str2color(std::string_view text)
{
    return engine::Color::parse(text).value_or(engine::colors::kWhite);
}

std::string_view coatType(int weaponType)
{
    constexpr std::string_view kRaces[] = {"dual", "pike", "staff", "sword", "heavy", "box"};
    return numbered(kRaces, weaponType);
}

std::string_view worldjjcName(int group)
{
    constexpr std::string_view kGroups[] = {"กลุ่มทองแดง", "กลุ่มเงิน", "กลุ่มทอง", "กลุ่มเพชร", "กลุ่มตำนาน"};
    return numbered(kGroups, group);
}

} // namespace ui::constants
