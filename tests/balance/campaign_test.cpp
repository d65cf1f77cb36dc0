/*
 * Checks the difficulty of the stages by simulated play. Journeys yield the heroes as they are
 * when they reach each stage, and these then fight its monsters many times over. The story must
 * get harder without blocking anyone, its stars must be within reach, and the other stages must
 * suit the power they state. Dice and seeds are fixed, so a failure can be repeated; the bounds
 * leave room for the chance that remains in so few fights.
 */
#include "tournament.h"

#include "balance/win_rates.h"
#include "base/side_by_side.h"
#include "battle/figures/figures.h"
#include "cfg/pace.h"
#include "support/files/game_config.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include <climits>

namespace {

using namespace balance;

Game game()
{
    return {gameConfig(), gameRules()};
}

// A few wins tell where all is well; only a doubtful stage is looked at closely.
TEST(Story, NoStageIsAWallForAnyStartingHero)
{
    constexpr int kPlayers = 4;
    const auto visitors = playJourneys(gameConfig(), kPlayers);
    // One text per stage, so that the parallel jobs never write to the same element. The
    // expectations follow after all jobs are done.
    std::vector<std::string> walls(visitors.size());
    sideBySide(visitors.size(), [&](std::size_t index) {
        // A map has no index, so the job walks to its entry.
        const auto& [id, players] = *std::next(visitors.begin(), index);
        const cfg::Row& stage = *gameConfig()["cfuben"].row(id);
        const battle::Team monsters = battle::stageTeam(gameConfig(), id);
        // Seeded by the stage and not shared, so the result does not depend on the order in which
        // the jobs run.
        battle::Dice dice(id);
        for (int hero = 0; hero < kStartingHeroes; ++hero) {
            Tries tries;
            // The tries add up over the rounds: 8 wins, then 40, then 200. A hero whose mean is
            // clearly below the stage's patience leaves after the first or second round.
            for (const int wins : {2, 8, 40}) {
                // The visitors lie in blocks of one journey each, with a place per starting hero.
                // For n = 6 the block is 6 % 4 = 2, so the hero stands at hero + 2 *
                // kStartingHeroes.
                for (int n = 0; n < wins * kPlayers; ++n)
                    tries.add(playUntilWon(game(), stage,
                                           players[hero + n % kPlayers * kStartingHeroes].hero,
                                           monsters, dice)
                                  .tries);
                if (tries.mean() < 0.7 * patienceFor(stage).mean)
                    break;
            }
            if (!patienceFor(stage).bears(tries))
                walls[index] += fmt::format("stage {}, hero {}: {:.1f} tries, {} for 95 %\n", id,
                                            hero + 1, tries.mean(), tries.enoughFor(0.95));
        }
    });
    for (const std::string& wall : walls)
        EXPECT_EQ(wall, "");
}

// Players go by the card, and that of the boss 10328 states less power than those around it.
TEST(Story, ALowCardHidesWeakMonsters)
{
    constexpr int kBoss = 10328;
    const std::vector<Visitor> players = playJourneys(gameConfig(), 1).at(kBoss);
    const auto winsIn = [&](int id) {
        const cfg::Row& stage = *gameConfig()["cfuben"].row(id);
        const battle::Team monsters = battle::stageTeam(gameConfig(), id);
        int won = 0;
        // The comparison adds 1 for a fight that earned a star and 0 otherwise. All three stages
        // use the same seeds and the same visitors, those of the boss, so only the monsters
        // differ.
        for (int seed = 0; seed < 200; ++seed)
            won += playStage(game(), stage, players[seed % kStartingHeroes].hero, monsters, seed)
                       .end.starNum > 0;
        return won;
    };
    EXPECT_GT(winsIn(kBoss), winsIn(kBoss - 1));
    EXPECT_GT(winsIn(kBoss), winsIn(kBoss + 1));
}

TEST(Story, GrowsHarderByChapterAndByKind)
{
    constexpr int kFirstAtLevel = 20006;
    const std::vector<StageRates> stages = stageRates(game(), 3, 2);
    EXPECT_TRUE(redStages(stages).empty());
    EXPECT_LE(misjudgedStages(stages).size(), 3u);
    const std::map<int, ChapterRates> chapters = chapterRates(stages);
    ASSERT_EQ(chapters.size(), 16u);
    for (const auto& [id, chapter] : chapters) {
        SCOPED_TRACE("chapter " + std::to_string(id));
        EXPECT_LT(chapter.bosses.wonAtFirst(), chapter.plain.wonAtFirst());
        // Chapters without abyss players have no harder kinds to compare.
        if (chapter.abyss.players() > 0) {
            EXPECT_LT(chapter.nightmare.wonAtFirst(), chapter.plain.wonAtFirst());
            EXPECT_LT(chapter.abyss.wonAtFirst(), chapter.nightmare.wonAtFirst());
        }
        EXPECT_NEAR(chapter.stars.value(), 2.3, 0.6);
        // Neighbours differ by less than so few journeys can tell.
        if (const auto later = chapters.find(id + 6); later != chapters.end()) {
            // Chapters are compared with the one six further on, where the difference is large
            // enough to show.
            EXPECT_GT(chapter.plain.wonAtFirst(), later->second.plain.wonAtFirst());
        }
        // The last stage listed for the chapter sets the level: a player who ends the chapter
        // should be within 2 levels of its first monster.
        const cfg::Row& elite = *gameConfig()["cfuben"].row(
            gameConfig()["cchapter"].row(id)->numbers("fubenId").back());
        const int level =
            gameConfig()["cmonster"].row(elite.numbers("monsterId")[0])->number("level");
        if (id >= kFirstAtLevel) {
            EXPECT_NEAR(chapter.levelAtEnd, level, 2);
        }
    }
}

TEST(Story, RedOnAStagesCardMeansARealRisk)
{
    // Indexed by the flag: element 0 collects the tries without red, element 1 those with it.
    std::array<Mean, 2> won;
    for (int hero = 0; hero < kStartingHeroes; ++hero)
        for (const Try& tried : playHastily(game(), kFirstStartingHero + hero, hero))
            won[tried.isRed].add(tried.isWon);
    // Makes sure that the share of wins below rests on enough red tries.
    EXPECT_GT(won[true].count, 1000);
    EXPECT_LT(won[true].value(), 0.5);
    EXPECT_GT(won[false].value(), 0.8);
}

// When a player may try an abyss stage, the easier one gives the stars that open it. The first
// three chapters have no harder kinds, so their last chest needs three stars everywhere.
TEST(Story, TheStarsThatOpenStagesAndChestsCanBeEarned)
{
    constexpr int kFirstWithHarderKinds = 20004;
    const cfg::Table& stages = gameConfig()["cfuben"];
    const auto visitors = playJourneys(gameConfig(), 1);
    for (int hero = 0; hero < kStartingHeroes; ++hero) {
        battle::Dice dice(hero);
        Mean tries;
        // Repeats a stage until it is won with the given number of stars. The expectation fails if
        // the win came with fewer, and the tries count towards the hero's mean, which must stay
        // below 1.5.
        const auto earn = [&](int stage, int stars, const Visitor& visitor) {
            const FirstWin win = playUntilWon(game(), *stages.row(stage), visitor.hero,
                                              battle::stageTeam(gameConfig(), stage), dice, stars);
            EXPECT_GE(win.stars, stars) << "hero " << hero + 1 << ", stage " << stage;
            tries.add(win.tries);
        };
        for (const auto& [id, players] : visitors) {
            const cfg::Row& stage = *stages.row(id);
            const int normal = stage.number("normalFubenId");
            // The stars are earned on the easier stage, not on this one. Where normalFubenId is 0,
            // that is the stage with the id just before.
            if (stage.number("openNeedStar") == 2)
                earn(normal ? normal : id - 1, 2, players[hero]);
            // Uses the hero as it is at stage 10501, not at its first visit, so a player may come
            // back stronger for the third star.
            if (isOfTheStory(stage) && stage.number("chapterId") < kFirstWithHarderKinds)
                earn(id, 3, visitors.at(10501)[hero]);
        }
        EXPECT_LT(tries.value(), 1.5);
    }
}

TEST(Story, APlayerBehindItsLevelCatchesUp)
{
    const auto extra = [](int stage, int level, int exp = 0) {
        return cfg::catchUpExp(gameConfig(), *gameConfig()["cfuben"].row(stage), level, exp);
    };
    // The row of level 51 holds what a player of level 50 needs in order to rise.
    const int toLevel51 = gameConfig()["clevelup"].row(10051)->number("neededExp");
    // If that were 4350, the player would lack 4350 - 1000 - 350 = 3000 and get a third of it,
    // 1000.
    EXPECT_EQ(extra(10701, 50, 1000), (toLevel51 - 1000 - 350) / 3);
    // The stage's card asks with whatever a message has brought.
    EXPECT_EQ(extra(10701, INT_MAX), 0);
    // Extreme values must not overflow on the way, as that is undefined for signed numbers.
    // Negative ones count as level 0 without experience.
    EXPECT_EQ(extra(10701, 50, INT_MAX), 0);
    EXPECT_EQ(extra(10701, INT_MIN, INT_MIN), extra(10701, 0));
    EXPECT_EQ(extra(10701, 51), 0);
    EXPECT_EQ(extra(10320, 1), 0) << "the first chapters need none";
    EXPECT_EQ(extra(19108, 1), 0) << "only the story leads";
}

// No road leads to them, so players go by the card alone.
TEST(Stages, BesideTheStoryTheStatedPowerWinsMostFirstTries)
{
    for (const auto& [id, players] : playJourneys(gameConfig(), 4)) {
        const cfg::Row& stage = *gameConfig()["cfuben"].row(id);
        if (isOfTheStory(stage))
            continue;
        const battle::Team monsters = battle::stageTeam(gameConfig(), id);
        Mean won;
        // The visitors take turns over 200 fights, so more than 120 and fewer than 180 must be
        // won.
        for (int seed = 0; seed < 200; ++seed)
            won.add(playStage(game(), stage, players[seed % players.size()].hero, monsters, seed)
                        .end.starNum > 0);
        EXPECT_GT(won.value(), 0.6) << id;
        EXPECT_LT(won.value(), 0.9) << id;
    }
}

TEST(Stages, EveryFightStartsAndEnds)
{
    for (const cfg::Row* stage : gameConfig()["cfuben"].rows()) {
        SCOPED_TRACE(stage->where());
        const battle::Team monsters = battle::stageTeam(gameConfig(), stage->id());
        // Every monster id of the row must have become a fighter.
        ASSERT_EQ(monsters.size(), stage->numbers("monsterId").size());
        // The stage id picks the hero, so the starting heroes take turns over the table.
        const battle::Contender hero =
            battle::playerContender(gameConfig(),
                                    kFirstStartingHero + stage->id() % kStartingHeroes,
                                    cfg::playerLevelFor(gameConfig(), *stage), {})
                .value();
        const battle::PlayedFight played = playStage(game(), *stage, hero, monsters, 0);
        EXPECT_FALSE(played.broken);
        EXPECT_FALSE(played.bureaus.empty());
    }
}

} // namespace
