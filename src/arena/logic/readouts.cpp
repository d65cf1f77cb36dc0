#include "arena/logic/readouts.h"

#include <fmt/core.h>

namespace arena {
namespace {

constexpr std::int64_t kMinute = 60;
constexpr std::int64_t kHour = 60 * kMinute;
constexpr std::int64_t kDay = 24 * kHour;

constexpr int kDaysAgo = 2030;
constexpr int kHoursAgo = 2031;
constexpr int kHalfAnHourAgo = 2032;
constexpr int kMinutesAgo = 2033;

} // namespace

std::string percentText(int hundredths)
{
    return fmt::format("{}%", hundredths / 100.0);
}

Age ageOf(std::int64_t seconds)
{
    if (seconds > kDay)
        return {seconds / kDay, kDaysAgo};
    if (seconds > kHour)
        return {(seconds + 15 * kMinute) / kHour, kHoursAgo};
    if (seconds > 30 * kMinute)
        return {std::nullopt, kHalfAnHourAgo};
    return {seconds > kMinute ? seconds / kMinute : 1, kMinutesAgo};
}

} // namespace arena
