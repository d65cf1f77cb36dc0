// Hits, damage, readiness and the skill AI, against figures worked out by hand.
#include <gmock/gmock.h>

#include "duel.h"

namespace battle {
namespace {

using testing::ElementsAre;

// The figures fit 900 plus half of hit minus evade, held between 300 and 1000. A hit of 200
// against an evade of 1300 gives 900 - 550 = 350, while 0 against 2000 would give -100 and stays
// at 300. For 101 against 104, half of -3 loses its fraction toward zero, hence 899.
TEST(Skill, HitsWhileTheNumberIsBelowTheRate)
{
    const struct {
        Amount hit, evade;
        int rate;
    } cases[] = {{1000, 700, 1000}, {200, 1300, 350}, {0, 2000, 300}, {101, 104, 899}};
    for (const auto& [hit, evade, rate] : cases) {
        Contender one = plainContender(1), two = plainContender(2);
        one.detailInfo.hit = hit;
        two.detailInfo.evade = evade;
        // A roll of rate - 1 still injures and a roll equal to the rate evades, so the comparison
        // is strict.
        EXPECT_EQ(Duel(one, two, {{1, fight::RandHit, {rate - 1}}}).attack().targetAction,
                  Defender_Injured)
            << rate;
        EXPECT_EQ(brief(Duel(one, two, {{1, fight::RandHit, {rate}}}).attack()),
                  "SkillToTarget 0 1 50001 2 TargetAction_Evade 0 0 10 0 0 0")
            << rate;
    }
}

// A roll below 200 + (critical - tenacity) / 2, at most 1800, multiplies the damage by 1.5.
// Critical 2000 gives 1200, so 1199 strikes and 1200 does not; tenacity 400 brings the chance to 0
// and leaves nothing to draw. Defence 3000 above deDefence leaves three tenths of the attack, yet
// an attack of 1 still costs 1. The cap of 200,000,000 comes before the critical, so that row can
// reach 300,000,000.
TEST(Skill, DamageFollowsDefenceAndTheCriticalRoll)
{
    const struct {
        Amount attack, deDefence, defence, critical, tenacity;
        std::vector<int> criticalRolls; // none: none may be drawn
        Amount damage;
    } cases[] = {
        {1000, 300, 300, 0, 0, {200}, 1000},       {1000, 300, 300, 0, 0, {199}, 1500},
        {1000, 500, 300, 0, 500, {}, 1100},        {1000, 300, 700, 0, 400, {}, 900},
        {1000, 300, 3300, 0, 500, {}, 300},        {1, 0, 3000, 0, 500, {}, 1},
        {1000, 0, 0, 2000, 0, {1199}, 1500},       {1000, 0, 0, 2000, 0, {1200}, 1000},
        {1000, 0, 0, 5000, 0, {1799}, 1500},       {1000, 0, 0, 5000, 0, {1800}, 1000},
        {250000000, 0, 0, 0, 0, {200}, 200000000}, {250000000, 0, 0, 0, 0, {0}, 300000000},
    };
    for (const auto& c : cases) {
        Contender one = plainContender(1), two = plainContender(2);
        one.detailInfo.attackLow = one.detailInfo.attackHigh = c.attack;
        one.detailInfo.deDefence = c.deDefence;
        one.detailInfo.critical = c.critical;
        two.detailInfo.defence = c.defence;
        two.detailInfo.tenacity = c.tenacity;
        Duel duel(one, two, {{1, fight::RandCritical, c.criticalRolls}});
        EXPECT_EQ(duel.attack().targetResult.hpChange, -c.damage) << "case " << &c - cases;
        EXPECT_EQ(duel.alerts, 0) << "case " << &c - cases;
    }
}

TEST(Skill, ModifiersChangeTheCriticalChanceAndTheDamageTaken)
{
    Contender one = plainContender(1), two = plainContender(2);
    one.detailInfo.attackLow = one.detailInfo.attackHigh = 1000;
    one.detailInfo.deDefence = two.detailInfo.defence = two.detailInfo.tenacity = 0;
    one.detailInfo.critical = 1000;
    // Critical 1,500 against tenacity 100 is a chance of 900.
    Duel duel(one, two, {{1, fight::RandCritical, {899}}});
    // Percentages are parts of 10,000, so 5000 adds a half and turns 1000 into 1500. With the base
    // of 200, the roll of 899 is the last one that is critical.
    duel.active().criticalModifier.changeAddPercent(5000);
    duel.passive().tenacityModifier.changeAddValue(100);
    duel.passive().changeDamageAddPercent(2500);
    // The order shows in the result: adding the 50 before the quarter would give 1968, and adding
    // it after the critical 1925.
    duel.passive().changeDamageAddValue(50);
    EXPECT_EQ(duel.attack().targetResult.hpChange, -1950); // (1000 * 1.25 + 50) * 1.5
}

TEST(Skill, BothAttackValuesAreDrawnAboveTheLowerBound)
{
    Contender one = plainContender(1), two = plainContender(2);
    // The bounds are the wrong way round here, yet the damage is 100 plus the drawn 7: the draw
    // starts from the smaller bound.
    one.detailInfo.attackLow = 120;
    two.detailInfo.attackHigh = 110;
    Duel duel(one, two, {{1, fight::RandAttack, {7, 1}}, {2, fight::RandAttack, {3, 1}}});
    EXPECT_EQ(duel.attack().targetResult.hpChange, -107);
    // The defender had two numbers and has one left. It draws an attack value although it does not
    // strike, and dropping that draw would shift its later ones.
    EXPECT_EQ(duel.passive().numbers().size(fight::RandAttack), 1u);
}

TEST(Skill, TheFormulaZeroDealsOneAndNoFormulaNothing)
{
    for (const auto& [skill, hpChange] : {std::pair{50003, -1}, {50004, 0}})
        EXPECT_EQ(Duel(plainContender(1, {skill})).attack().targetResult.hpChange, hpChange);
}

TEST(Skill, ASureCriticalIsPaidForWithHitsThatCannotBe)
{
    Contender one = plainContender(1);
    one.detailInfo.velocity = 5000;
    // One roll serves four hits, so a hit whose outcome is settled beforehand draws nothing. A 0
    // would be critical, so neither of the hits for 100 can have used it.
    Duel duel(one, plainContender(2), {{1, fight::RandCritical, {0}}});
    duel.put(duel.active(), 60470);
    for (const Amount hpChange : {-150, -100, -100, -150})
        EXPECT_EQ(duel.attack().targetResult.hpChange, hpChange);
    EXPECT_EQ(duel.alerts, 0);
}

TEST(Skill, TheFirstFailingCheckGivesTheCode)
{
    Duel duel(plainContender(1, {52630, 52360, 52120, 54001}));
    Fighter& one = duel.active();
    // The pointer is used unchecked, so the id must be among the skills the contender was given
    // above.
    const auto usage = [&](Id skillId) { return one.getSkill(skillId)->usage(); };

    EXPECT_EQ(usage(52630), SU_TriggerCond); // needs more than 1000 hp
    one.hp = 1001;
    EXPECT_EQ(usage(52630), SU_Ok);
    EXPECT_EQ(usage(54001), SU_LessMpSp);

    one.sp = 100;
    // Playing 52360 also puts 52120 on a cooldown, a shorter one that 1000 ends, but leaves 54001
    // ready.
    duel.fight.playManualSkill(1, 52360, 1);
    EXPECT_EQ(usage(52120), SU_CD);
    EXPECT_EQ(usage(54001), SU_Ok);
    one.deSkillCd(1000);
    EXPECT_EQ(usage(52120), SU_Ok);
    EXPECT_EQ(usage(52360), SU_CD);

    one.deSkillCd(9000);
    // This second use exhausts 52360 for the bureau, which the last check relies on.
    duel.fight.playManualSkill(1, 52360, 1);
    one.deSkillCd(9000);
    one.changeMpCostRate(5000);
    // One and a half times 15 is 22.5, and 22 is enough, so the fraction is dropped.
    one.mp = 22; // 15 at one and a half
    EXPECT_EQ(usage(52120), SU_Ok);
    // From here on nothing is undone, so each new code for 52120 outranks the one before: missing
    // mp goes before the trigger condition, and the ban before both.
    duel.put(one, 60012);
    EXPECT_EQ(usage(52120), SU_TriggerCond);
    one.mp = 21;
    EXPECT_EQ(usage(52120), SU_LessMpSp);
    duel.put(one, 60680);
    EXPECT_EQ(usage(52120), SU_Ban);
    EXPECT_EQ(usage(52360), SU_OverBureauNum);
}

TEST(Skill, ANormalAttackThatCannotBePaidIsFree)
{
    Contender one = plainContender(1);
    one.detailInfo.carriedSkill = {50002};
    one.detailInfo.mp = 14;
    Duel duel(one);
    EXPECT_EQ(duel.attack().targetResult.hpChange, -100);
    EXPECT_EQ(duel.take()[1], "StartSkill 1 50002 0 0");
}

TEST(SkillAi, AnswersTheSourcesOfItsRecord)
{
    const struct {
        Id skill;
        Amount hp;
        AiSource source;
        std::deque<int> own;
        bool fires;
    } cases[] = {
        {52120, 1000, {1, TP_Skill_Attack, 50001, true}, {9999}, true}, // the default record
        {52120, 1000, {1, TP_Skill_Attack, 50001, true}, {10000}, false},
        {52400, 1000, {1, TP_Skill_Attack, 50001, true}, {3000, 2999}, true}, // two draws
        {52400, 1000, {2, TP_Skill_Attack, 50001, true}, {3000}, false},
        {52360, 500, {1, TP_Skill_Attack, 50001, true}, {0}, true},
        {52360, 501, {1, TP_Skill_Attack, 50001, true}, {}, false},
        {52050, 1000, {1, TP_Skill_Attack, 50001, true}, {0}, true},
        {52050, 1000, {1, TP_Skill_Attack, 50001, false}, {}, false},
        {52050, 1000, {1, TP_Skill_Append, 50001, true}, {}, false},
        {52150, 1000, {1, TP_Skill_Attack, 52110, true}, {0}, true},
        {52150, 1000, {1, TP_Skill_Attack, 52010, true}, {}, false},
        {54001, 1000, {1, TP_Skill_Attack, 50001, true}, {0}, true},
        {54001, 1000, {1, TP_Skill_Manual, 52120, false}, {}, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        Duel duel(plainContender(1), plainContender(2, {c.skill}));
        duel.passive().hp = c.hp;
        // Enough for 54001, which otherwise could not be paid and would never answer.
        duel.passive().sp = 100;
        duel.own = c.own;
        duel.own.push_back(0); // would fire the skill, were it drawn
        EXPECT_EQ(duel.passive().trySkillAi(c.source) != nullptr, c.fires);
        // Just the added 0 may remain. A missing draw leaves more and an extra one leaves less, so
        // rows with an empty list prove that a source that does not match costs no number.
        EXPECT_THAT(duel.own, ElementsAre(0));
    }
}

// Monster 0 stands for a hero, whose record is found by the skill. A monster has its own record
// for a skill or gets record 0, the default; 19 does not fall back on the hero's 91003 for 52050.
TEST(SkillAi, RecordsAreFoundByMonsterOrByHeroSkill)
{
    const struct {
        Id monster, skill, record;
    } cases[] = {{0, 52050, 91003}, {0, 52690, 0},     {0, 52120, 0}, {10001, 52050, 91001},
                 {10001, 52400, 0}, {10001, 52120, 0}, {19, 52050, 0}};
    for (const auto& [monster, skill, record] : cases)
        EXPECT_EQ(testRules().getCSkillAi(monster, skill).id, record) << monster << ' ' << skill;
}

} // namespace
} // namespace battle
