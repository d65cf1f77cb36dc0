#include "tournament.h"

#include "balance/win_rates.h"
#include "battle/figures/figures.h"
#include "cfg/pace.h"
#include "cfg/stage_family.h"
#include "support/files/game_config.h"

#include <gtest/gtest.h>

#include <climits>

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
    EXPECT_LT(rates.redStages().size(), 10u);
    // Two cannot be helped: `fighting` leaps by half after 10202, while the player stays the same.
    EXPECT_LE(rates.misjudgedStages(gameConfig()).size(), 3u);
    for (const auto& [id, chapter] : rates.chapters) {
        SCOPED_TRACE("chapter " + std::to_string(id));
        EXPECT_LT(chapter.bosses.share(), chapter.plain.share());
        EXPECT_NEAR(chapter.stars.value(), 2.3, 0.5);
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

TEST(Story, RedOnAStagesCardMeansARealRisk)
{
    WinRates rates;
    for (int hero = 0; hero < kStartingHeroes; ++hero)
        rates.add(playHastily(game(), kFirstStartingHero + hero, hero));
    EXPECT_GT(rates.whenRed.tried, 1000);
    EXPECT_LT(rates.whenRed.share(), 0.4);
    EXPECT_GT(rates.whenNotRed.share(), 0.8);
}

// By the level for which a harder stage is made, the easier one gives the stars that open it. The
// first three chapters have no harder kinds, so their last chest needs three stars everywhere.
TEST(Story, TheStarsThatOpenStagesAndChestsCanBeEarned)
{
    constexpr int kFirstWithHarderKinds = 20004;
    const cfg::Table& stages = gameConfig()["cfuben"];
    for (int hero = 0; hero < kStartingHeroes; ++hero) {
        battle::Dice dice(hero);
        Player player(gameConfig(), kFirstStartingHero + hero);
        Mean tries;
        const auto earn = [&](int stage, int stars) {
            const int needed =
                triesForStars(game(), *stages.row(stage), player.hero(), stars, dice);
            EXPECT_LT(needed, kGivesUpAfter) << "hero " << hero << ", stage " << stage;
            tries.add(needed);
        };
        for (const cfg::Row* stage : stagesOf(gameConfig(), Route::Everything)) {
            const int normal = stage->number("normalFubenId");
            if (stage->number("openNeedStar") == 2)
                earn(normal ? normal : stage->id() - 1, 2);
            if (stage->id() == 10501)
                for (const cfg::Row* early : stagesOf(gameConfig(), Route::Story))
                    if (early->number("chapterId") < kFirstWithHarderKinds)
                        earn(early->id(), 3);
            player.win(*stage, true, dice);
        }
        EXPECT_LT(tries.value(), 1.5);
    }
}

TEST(Story, APlayerBehindItsLevelCatchesUp)
{
    const auto extra = [](int stage, int level, int exp = 0) {
        return cfg::catchUpExp(gameConfig(), *gameConfig()["cfuben"].row(stage), level, exp);
    };
    const int toLevel51 = gameConfig()["clevelup"].row(10051)->number("neededExp");
    EXPECT_EQ(extra(10701, 50, 1000), (toLevel51 - 1000 - 350) / 3);
    // The stage's card asks with whatever a message has brought.
    EXPECT_EQ(extra(10701, INT_MAX), 0);
    EXPECT_EQ(extra(10701, 50, INT_MAX), 0);
    EXPECT_EQ(extra(10701, INT_MIN, INT_MIN), extra(10701, 0));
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
                                    cfg::playerLevelFor(gameConfig(), *stage), {})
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
