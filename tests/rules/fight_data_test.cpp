/*
 * Checks the lookups and sums a fight needs beside its course: what the fight type decides, the
 * score over the bureaus, the cooldowns and costs of skills, the splitting of hit point changes
 * and the pacer's delay. No duel is played. Each test calls the functions directly on values it
 * builds, and where rules are needed they come from testRules().
 */
#include "battle/data/fight_data.h"

#include <gmock/gmock.h>

#include "battle/logic/pacer.h"
#include "support/fights/fight_tables.h"

namespace battle {
namespace {

using testing::ElementsAre;

constexpr auto kWin = fight::FIGHT_RESULT_ACTIVE_WIN;
constexpr auto kLose = fight::FIGHT_RESULT_ACTIVE_LOSE;

TEST(FightData, TheTypeChoosesMapMusicFlagsAndTime)
{
    // The third constructor argument comes back as the music unless the type or resId brings its
    // own. The same resId 10013 means map_cave for FIGHT_TYPE_FUBEN but is ignored for
    // FIGHT_TYPE_JJC, and the unnamed type 77 gets the defaults.
    const struct {
        fight::FightType type;
        int resId;
        std::string map, music;
        bool boss, blood;
        int time;
    } cases[] = {
        {fight::FIGHT_TYPE_FUBEN, 10013, "map_cave", "sound/bg_boss.mp3", true, false, 80000},
        {fight::FIGHT_TYPE_FUBEN, 1, "map_game01", "usual", false, false, 80000},
        {fight::FIGHT_TYPE_TRIAL_FB, 10013, "map_cave", "sound/bg_boss.mp3", false, false, 80000},
        {fight::FIGHT_TYPE_FB_BLOOD, 10013, "map_cave", "sound/bg_boss.mp3", false, true, 200000},
        {fight::FIGHT_TYPE_JJC, 10013, "map_game01", "usual", false, false, 200000},
        {fight::FIGHT_TYPE_ROB, 0, "map_beach", "usual", false, true, 200000},
        {fight::FIGHT_TYPE_FIRST_GUILD, 0, "map_olympus", "usual", false, false, 200000},
        {fight::FIGHT_TYPE_GUIDE, 0, "map_olympus", "sound/bg_battle2.mp3", false, false, 80000},
        {fight::FightType{77}, 0, "map_game01", "usual", false, false, 200000},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        const FightData data({.resId = c.resId, .fightType = c.type}, testRules(), "usual");
        EXPECT_EQ(data.fightMap, "effect/map/" + c.map + ".map");
        EXPECT_EQ(data.fightMusic, c.music);
        EXPECT_EQ(data.isBoss, c.boss);
        EXPECT_EQ(data.isBlood, c.blood);
        EXPECT_EQ(MAX_BUREAU_TIME(c.type), c.time);
    }
}

TEST(FightData, PadsAndCountsResults)
{
    FightData data({.activeFighters = {{1}}, .passiveFighters = {{2}, {3}, {4}}}, testRules(), "");
    data.addBureauResult(kWin, false);
    data.addBureauResult(kWin, true);
    // Two results go in and four come out, the gap filled with kLose. Asking for five bureaus
    // counts the fifth as lost too, hence 2 to 3.
    EXPECT_THAT(data.bureauResult, ElementsAre(kWin, kWin, kLose, kLose));
    EXPECT_EQ(data.getBureauScore(1), (BureauScore{1, 0}));
    EXPECT_EQ(data.getBureauScore(), (BureauScore{2, 2}));
    EXPECT_EQ(data.getBureauScore(5), (BureauScore{2, 3}));

    // Bureaus count from 1 here. The active side has no third fighter, so its pointer is null,
    // while the third passive one is fighter 4.
    const BureauInfo third = data.getBureauInfo(3);
    EXPECT_EQ(third.result, kLose);
    EXPECT_EQ(third.active, nullptr);
    EXPECT_EQ(third.passive, data.getFighter(4));
}

TEST(Battler, KeepsTheStateOfTheSkillsWithAButton)
{
    Battler battler;
    battler.initDetailInfo(plainContender(1, {52190, 52120, 7}).detailInfo, testRules());
    ASSERT_THAT(battler.carriedSkill, ElementsAre(testRules().cskill(52120)));

    battler.countSkill(52190); // a title skill
    EXPECT_EQ(battler.manualGlobalCd, 0);
    battler.countSkill(52120);
    battler.advanceSkill(1500);
    // This reference is read again after updateSkillInfo and resetSkillInfo, so both must change
    // the entry in place.
    const SkillState& state = battler.skillInfo.at(52120);
    // The global cooldown runs on below zero instead of stopping there.
    EXPECT_EQ(battler.manualGlobalCd, -500);
    EXPECT_EQ(state.remainCd, 4500);

    battler.setMpCostRate(15000);
    // At this rate the skill costs 22, so 22 is just enough and 21 sets lessMpSp.
    for (const Amount mp : {22, 21}) {
        battler.shown = Vitals{.mp = mp};
        battler.updateSkillInfo();
        EXPECT_EQ(state.lessMpSp, mp < 22);
    }
    battler.resetSkillInfo();
    EXPECT_EQ(state.bureauTimes, 0);
}

TEST(Rulebook, SplitsChangesAndLists)
{
    // Every share but the last is rounded up, and the last takes the remainder so that the sum
    // stays exact: a third of -100 becomes -33 and leaves -34, a third of 100 becomes 34 and
    // leaves 32.
    EXPECT_THAT(testRules().splitHpChange(50002, -100), ElementsAre(-33, -33, -34));
    EXPECT_THAT(testRules().splitHpChange(50002, 100), ElementsAre(34, 34, 32));
    EXPECT_THAT(testRules().splitHpChange(54001, -101), ElementsAre(-30, -30, -41));
    // A skill without a row takes the change in one piece, while a change of 0 gives no parts at
    // all.
    EXPECT_THAT(testRules().splitHpChange(7, -5), ElementsAre(-5));
    EXPECT_THAT(testRules().splitHpChange(50002, 0), ElementsAre());
    // Only digits count, so the minus sign separates numbers like the comma and the semicolon do.
    EXPECT_THAT(splitStringToNumbers("11,-34;0"), ElementsAre(11, 34, 0));
}

TEST(Pacer, TheChanceBeforeASkillIsNeverAtZero)
{
    EXPECT_EQ(aiChanceDelay(58, 1500), 869);
    EXPECT_EQ(aiChanceDelay(30, 3), 1);
}

} // namespace
} // namespace battle
