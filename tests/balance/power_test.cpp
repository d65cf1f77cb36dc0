/*
 * Pins the fight power to exact values for a few builds, and then checks over 200 levels that
 * neither a level nor a piece of equipment lowers it.
 */
#include "battle/figures/figures.h"
#include "battle/figures/power.h"
#include "support/files/game_config.h"

#include <gtest/gtest.h>

namespace {

constexpr int kHero = 20001;

int powerOf(const battle::HeroBuild& build, std::vector<int> gems = {})
{
    battle::Contender hero = battle::heroContender(gameConfig(), build).value();
    // The gems are put on the finished contender, so they affect the power alone and not the other
    // figures.
    hero.pubInfo.modelInfo.weaponInlaidStones = std::move(gems);
    return battle::fightPowerOf(gameConfig(), hero);
}

TEST(FightPower, IsReadFromTheFourCurves)
{
    EXPECT_EQ(powerOf({.cardId = kHero}), 1800);
    EXPECT_EQ(powerOf({.cardId = kHero + 1000}), 7500) << "quality 3";
    // The sums are written out: the first number is the bare hero, the others are what each part
    // adds.
    EXPECT_EQ(powerOf({.cardId = kHero, .superSkillLevel = 4}), 1800 + 2250);
    // The 0 is an empty slot and adds nothing.
    EXPECT_EQ(powerOf({.cardId = kHero}, {80603, 0, 80001}), 1800 + 1000 + 200);
    EXPECT_EQ(powerOf({.cardId = kHero, .level = 69}), 1800 + 128000) << "20,400 points";
    EXPECT_EQ(powerOf({.cardId = kHero, .level = 111}), 1800 + 295000) << "beyond the curve's end";
    EXPECT_EQ(battle::fightPowerOf(gameConfig(), {}), 0);
}

TEST(FightPower, RisesWithEveryLevelAndWithWhatIsWorn)
{
    for (int level = 2; level <= 200; ++level) {
        const int bare = powerOf({.cardId = kHero, .level = level});
        EXPECT_GT(bare, powerOf({.cardId = kHero, .level = level - 1})) << level;
        for (const int piece : {31025, 31029, 31045})
            EXPECT_GT(powerOf({.cardId = kHero, .level = level, .equipment = {piece}}), bare)
                << level;
    }
}

} // namespace
