#include "tournament.h"

#include "balance/win_rates.h"
#include "battle/figures/figures.h"
#include "battle/figures/pace.h"
#include "cfg/stage_family.h"
#include "support/files/game_config.h"

#include <gtest/gtest.h>

namespace {

using namespace balance;

Game game()
{
    return {gameConfig(), gameRules()};
}

WinRates ratesOf(Route route, int journeysAHero)
{
    WinRates rates;
    for (int seed = 0; seed < journeysAHero * kStartingHeroes; ++seed) {
        const int hero = kFirstStartingHero + seed % kStartingHeroes;
        rates.add(gameConfig(), hero, playJourney(game(), hero, route, seed));
    }
    for (const auto& [stage, losses] : rates.mostLosses)
        EXPECT_LT(losses, kGivesUpAfter) << "stage " << stage << " is a wall";
    return rates;
}

TEST(Story, EveryStartingHeroFinishesItAndTheChaptersGrowHarder)
{
    constexpr int kLastLesson = 10008;
    constexpr int kFirstAtLevel = 20006;
    const WinRates rates = ratesOf(Route::Story, 6);
    ASSERT_EQ(rates.chapters.size(), 16u);

    for (const auto& [id, rate] : rates.stages) {
        const bool isBoss = gameConfig()["cfuben"].row(id)->flag("isBoss");
        EXPECT_GT(rate.share(), id <= kLastLesson ? 0.9 : isBoss ? 0.2 : 0.5) << "stage " << id;
    }
    for (const auto& [hero, rate] : rates.heroes)
        EXPECT_NEAR(rate.share(), 0.84, 0.1) << "hero " << hero;
    for (const auto& [id, chapter] : rates.chapters) {
        SCOPED_TRACE("chapter " + std::to_string(id));
        EXPECT_LT(chapter.bosses.share(), chapter.plain.share());
        // Neighbours differ by less than so few journeys can tell.
        if (const auto later = rates.chapters.find(id + 6); later != rates.chapters.end()) {
            EXPECT_GT(chapter.plain.share(), later->second.plain.share());
        }
        const cfg::Row& elite = *gameConfig()["cfuben"].row(
            gameConfig()["cchapter"].row(id)->numbers("fubenId").back());
        const int level =
            gameConfig()["cmonster"].row(elite.numbers("monsterId")[0])->number("level");
        if (id >= kFirstAtLevel) {
            EXPECT_NEAR(chapter.levelAtEnd, level, 2);
        }
    }
}

TEST(Story, ItsHarderKindsAreOpenFightsAtTheirLevel)
{
    const WinRates rates = ratesOf(Route::Everything, 2);
    ASSERT_EQ(rates.chapters.size(), 13u);
    for (const auto& [id, chapter] : rates.chapters) {
        EXPECT_NEAR(chapter.nightmare.share(), 0.75, 0.15) << "chapter " << id;
        EXPECT_NEAR(chapter.abyss.share(), 0.7, 0.2) << "chapter " << id;
    }
}

TEST(Story, APlayerBehindItsLevelCatchesUp)
{
    const auto extra = [](int stage, int level, int exp = 0) {
        return battle::catchUpExp(gameConfig(), *gameConfig()["cfuben"].row(stage), level, exp);
    };
    const int toLevel51 = gameConfig()["clevelup"].row(10051)->number("neededExp");
    EXPECT_EQ(extra(10701, 50, 1000), (toLevel51 - 1000 - 350) / 3);
    EXPECT_EQ(extra(10701, 51), 0);
    EXPECT_EQ(extra(10320, 1), 0) << "the first chapters need none";
    EXPECT_EQ(extra(19108, 1), 0) << "only the story leads";
}

// Biographies and gold stages can be played from the chapter screen, so they must also be won.
TEST(Stages, EveryFightStartsAndEnds)
{
    using enum cfg::StageFamily;
    for (const cfg::Row* stage : gameConfig()["cfuben"].rows()) {
        SCOPED_TRACE(stage->where());
        const battle::Team monsters = battle::stageTeam(gameConfig(), stage->id());
        ASSERT_EQ(monsters.size(), stage->numbers("monsterId").size());
        const battle::Contender hero =
            battle::playerContender(gameConfig(),
                                    kFirstStartingHero + stage->id() % kStartingHeroes,
                                    battle::playerLevelFor(gameConfig(), *stage), {})
                .value();
        const cfg::StageFamily family = cfg::stageFamilyOf(stage->id());
        bool mustBeWon = family == Biography || family == Gold;
        int seed = 0;
        do {
            const battle::PlayedFight played = playStage(game(), *stage, hero, monsters, seed);
            EXPECT_FALSE(played.broken);
            ASSERT_FALSE(played.bureaus.empty());
            mustBeWon &= played.end.result != fight::FIGHT_RESULT_ACTIVE_WIN;
        } while (mustBeWon && ++seed < kGivesUpAfter);
        EXPECT_FALSE(mustBeWon) << "a hero of its level never wins";
    }
}

} // namespace
