/*
 * Lets the heroes of each league duel one another and checks the statistics: length, open outcome,
 * comebacks and even chances. Each quality becomes a test of its own.
 */
#include "tournament.h"

#include "support/files/game_config.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

class Equals : public testing::TestWithParam<League> {};

TEST_P(Equals, FightShortOpenDuelsThatAnyHeroCanWin)
{
    const std::vector<Entrant> heroes = heroesOf(GetParam());
    ASSERT_EQ(heroes.size(), 47u);
    const Tournament played(heroes, 10);

    const auto inRange =
        std::ranges::count_if(played.rounds, [](int n) { return n >= 6 && n <= 20; });
    EXPECT_GT(inRange, 0.95 * played.rounds.size());
    EXPECT_EQ(played.undecided, 0);
    EXPECT_GT(played.comebacks, 0.28);
    EXPECT_LT(played.winnersHpLeft, 0.36);
    // A hero's share of wins must lie between 0.3 and 0.7, so nobody is hopeless or unbeatable.
    for (std::size_t hero = 0; hero < heroes.size(); ++hero)
        EXPECT_NEAR(played.winShares[hero], 0.5, 0.2)
            << "card " << heroes[hero].front().pubInfo.modelInfo.modelId;
}

INSTANTIATE_TEST_SUITE_P(Balance, Equals, testing::ValuesIn(kLeagues), [](const auto& info) {
    return "Quality" + std::to_string(info.param.quality);
});

} // namespace
