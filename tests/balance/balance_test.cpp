#include "journey.h"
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
    const Tournament played(heroes, 5);

    const auto inRange =
        std::ranges::count_if(played.rounds, [](int n) { return n >= 6 && n <= 20; });
    EXPECT_GT(inRange, 0.95 * played.rounds.size());
    EXPECT_EQ(played.undecided, 0);
    EXPECT_GT(played.comebacks, 0.28);
    EXPECT_LT(played.winnersHpLeft, 0.36);
    for (std::size_t hero = 0; hero < heroes.size(); ++hero)
        EXPECT_NEAR(played.winShares[hero], 0.5, 0.2)
            << "card " << heroes[hero].front().pubInfo.modelInfo.modelId;
}

INSTANTIATE_TEST_SUITE_P(Balance, Equals, testing::ValuesIn(kLeagues), [](const auto& info) {
    return "Quality" + std::to_string(info.param.quality);
});

bool needsStars(int stageId)
{
    return gameConfig()["cfuben"].row(stageId)->number("openNeedStar") > 0;
}

class NewPlayer : public testing::TestWithParam<int> {};

TEST_P(NewPlayer, GetsThroughEveryStageAndFearsOnlyBossesAndHarderKinds)
{
    constexpr int kJourneys = 30;
    constexpr int kLastLesson = 10008;
    std::map<int, double> wonAtOnce;
    std::map<int, double> hpLeft;
    for (int seed = 0; seed < kJourneys; ++seed) {
        const std::map<int, Visit> visits = playJourney(GetParam(), seed);
        int storyLosses = 0;
        for (const auto& [stage, visit] : visits) {
            storyLosses += needsStars(stage) ? 0 : visit.losses;
            EXPECT_LT(visit.losses, kGivesUpAfter) << "stage " << stage << ", journey " << seed;
            wonAtOnce[stage] += (visit.losses == 0) / double{kJourneys};
            hpLeft[stage] += visit.hpLeft / kJourneys;
        }
        EXPECT_LT(storyLosses, 20) << "journey " << seed;
    }

    for (const auto& [id, share] : wonAtOnce) {
        SCOPED_TRACE("stage " + std::to_string(id));
        if (id <= kLastLesson) {
            EXPECT_GT(share, 0.92);
        } else if (!gameConfig()["cfuben"].row(id)->flag("isBoss")) {
            EXPECT_GT(share, needsStars(id) ? 0.45 : 0.8);
        } else {
            EXPECT_GT(share, needsStars(id) ? 0.2 : 0.3);
            EXPECT_LT(hpLeft[id], 0.55);
        }
    }
}

INSTANTIATE_TEST_SUITE_P(Balance, NewPlayer, testing::Range(20001, 20006));

} // namespace
