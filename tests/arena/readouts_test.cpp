/*
 * Checks the arena's readouts as plain functions of numbers, with no client or server. The cases
 * lie close to the borders, where an error of one second would show.
 */
#include "arena/logic/readouts.h"
#include "arena/rules/rules.h"

#include <gtest/gtest.h>

namespace {

using namespace arena;

constexpr int kHour = 3600;
constexpr int kDay = 24 * kHour;

TEST(ArenaReadouts, AgesChangeTheirUnitJustAfterEachBorder)
{
    // The hour count goes up at three quarters: 6299 seconds give 1, and 6300, which is 1.75
    // hours, give 2.
    const std::pair<int, Age> cases[] = {
        {-5, {1, 2033}},    {90, {1, 2033}},     {1800, {30, 2033}},
        {1801, {{}, 2032}}, {kHour, {{}, 2032}}, {6299, {1, 2031}},
        {6300, {2, 2031}},  {kDay, {24, 2031}},  {kDay + 1, {1, 2030}}};
    for (const auto& [seconds, age] : cases)
        EXPECT_EQ(ageOf(seconds), age) << seconds;
}

TEST(ArenaReadouts, TheWeekEndsOnSundayJustBeforeTen)
{
    constexpr std::int64_t kSunday = 1'893'888'000; // 6 January 2030
    // The last second of the week is 21:59:59, so an hour before Sunday leaves 23 hours less one
    // second.
    const std::pair<int, int> cases[] = {{-kHour, 23 * kHour - 1},
                                         {21 * kHour, kHour - 1},
                                         {22 * kHour - 1, 0},
                                         {22 * kHour, 7 * kDay - 1}};
    for (const auto& [sinceSunday, left] : cases)
        EXPECT_EQ(secondsToSettlement(kSunday + sinceSunday), left) << sinceSunday;
}

TEST(ArenaReadouts, SharesHaveNoMoreDigitsThanTheyNeed)
{
    EXPECT_EQ(percentText(5234) + percentText(5000) + percentText(10), "52.34%50%0.1%");
}

} // namespace
