// The course of a duel, and what it does with bad input.
#include <gmock/gmock.h>

#include "base/log.h"
#include "battle/referee/auto_fight.h"
#include "cfg/config.h"
#include "duel.h"
#include "support/files/temp_folder.h"

namespace battle {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

TEST(Fight, TheFasterFighterAttacksUntilItsPenaltyCatchesUp)
{
    // In the first row a lead of 100 costs 80 for each attack in a run: 300, then 220, which still
    // beats 200, then 140, which does not. Fighter 2 attacks, the penalty is lifted and the
    // pattern starts again. In the third row one penalty brings 280 down to 200, and the tie goes
    // to fighter 1.
    const struct {
        Amount active, passive;
        const char* attackers;
    } cases[] = {
        {300, 200, "112112"}, {200, 200, "121212"}, {200, 280, "212121"}, {100, 700, "222212"}};
    for (const auto& [active, passive, attackers] : cases) {
        Contender one = plainContender(1), two = plainContender(2);
        one.detailInfo.velocity = active;
        two.detailInfo.velocity = passive;
        Duel duel(one, two);
        std::string seen;
        // Each id is one digit, so the length of the string is the number of attacks.
        while (seen.size() < 6)
            seen += std::to_string(duel.attack().releaserId);
        EXPECT_EQ(seen, attackers);
    }
    // The upper bound of a step belongs to it: 160 still gives 80 and 161 gives 120. Above 600 the
    // delta stays at 300, however large the difference.
    for (const auto& [difference, delta] :
         {std::pair{0, 80}, {160, 80}, {161, 120}, {600, 240}, {601, 300}, {100000000, 300}})
        EXPECT_EQ(testRules().getVelocityDelta(difference), delta);
}

TEST(Fight, TimePassesWhileBothAreStunned)
{
    Duel duel(plainContender(1, {52012}));
    duel.fight.nextTo();
    EXPECT_THAT(duel.take(),
                ElementsAre("SkillEach 1 52012 0 0 0 +60012 +60012", "EndSkill 1 52012"));
    // One call runs through all the rounds in which nobody can act, shown as attacker 0, until the
    // effects end and fighter 1 has its turn. The clock moves on to 4000, but such rounds are not
    // counted by getRoundNum.
    duel.fight.nextTo();
    EXPECT_THAT(duel.take(),
                ElementsAre("BeginRound 0", "BeginRound 0", "BeginRound 0", "BeginRound 0",
                            "RemoveEffect 1 60012", "RemoveEffect 2 60012", "BeginRound 1"));
    EXPECT_EQ(duel.fight.bureauTime(), 4000);
    EXPECT_EQ(duel.fight.getRoundNum(), 0);
}

TEST(Fight, TheTimeLimitComesAfterTheSkillAndItsTimers)
{
    Duel duel(plainContender(1, {50003}), plainContender(2, {50003}));
    // Equal velocities make the fighters take turns, so after these three attacks the fourth,
    // which crosses the limit, belongs to fighter 2.
    for (int skill = 0; skill < 3; ++skill)
        duel.attack();
    duel.put(duel.active(), 60120);
    // Drops the lines so far, so that the next take holds only the fourth attack.
    duel.take();
    duel.attack();
    const Duel::Lines lines = duel.take();
    EXPECT_THAT(Duel::Lines(lines.end() - 3, lines.end()),
                ElementsAre("EndSkill 2 50003", "RemoveEffect 1 60120", "TimeOver"));
    // Running out of time leaves the bureau without a loser, and further calls add no events.
    EXPECT_EQ(duel.fight.bureauLoser(), nullptr);
    duel.fight.nextTo();
    EXPECT_THAT(duel.take(), IsEmpty());
}

TEST(Fight, AnUltimateSkillCancelsTheStartedOne)
{
    Contender one = plainContender(1, {54001});
    // The ultimate skill needs this sp; without it playUniqueSkill could not take effect below.
    one.detailInfo.sp = 100;
    Duel duel(one);
    // The first call begins the round and the second starts 50001, which then waits for
    // autoSkillValide.
    duel.fight.nextTo();
    duel.fight.nextTo();
    duel.fight.playManualSkill(1, 54001, 300); // it is no manual skill
    duel.fight.autoSkillValide(2, 50001);      // nor is it that fighter's turn
    duel.fight.playUniqueSkill(1, 54001, 300);
    // The answer for 50001 comes after it was cancelled and must not fire it. The events are taken
    // only at the end, so every ignored call shows by leaving no line.
    duel.fight.autoSkillValide(1, 50001);
    duel.fight.nextTo();
    EXPECT_THAT(duel.take(),
                ElementsAre("BeginRound 1", "StartSkill 1 50001 0 0",
                            "SkillToTarget 300 1 54001 2 TargetAction_Injured 0 0 -100 -250 0 0",
                            "EndSkill 1 54001", "BeginRound 2"));
}

TEST(Fight, AsksForNumbersAtTenAndRaisesOneAlertAtNone)
{
    const LogCapture log;
    Duel duel(plainContender(1), plainContender(2), {{1, fight::RandHit, std::vector(11, 7)}});
    // Of the 11 numbers the first draw leaves 10. The second finds 10 and sends the request, which
    // is not repeated while it stays unanswered. The twelfth finds none, gives 0 and raises the
    // alert, and the thirteenth gives 0 without a second alert or log line.
    for (int draw = 1; draw <= 13; ++draw) {
        EXPECT_EQ(duel.active().getRandNum(fight::RandHit), draw <= 11 ? 7 : 0);
        EXPECT_EQ(duel.requests, draw >= 2 ? 1 : 0);
        EXPECT_EQ(duel.alerts, draw >= 12 ? 1 : 0);
    }
    EXPECT_THAT(log.problems(), ElementsAre(testing::HasSubstr("fighter 1 has no RandHit")));
}

TEST(Fight, BadFightersGetOneLogLine)
{
    const struct {
        // A plain function pointer is enough, since the lambdas capture nothing.
        void (*spoil)(Contender&);
        const char* line;
        int alerts;
    } cases[] = {
        {[](Contender& c) { c.detailInfo.carriedSkill = {7, 50001}; }, "unknown skill 7", 0},
        {[](Contender& c) { c.pubInfo.monsterIdOrType = 8; }, "unknown monster 8", 0},
        {[](Contender& c) { c.detailInfo.fighterId = 9; }, "unknown fighter 9", 0},
        {[](Contender& c) { c.detailInfo.carriedSkill = {}; }, "no skill to attack with", 1},
    };
    for (const auto& [spoil, line, alerts] : cases) {
        const LogCapture log;
        Contender two = plainContender(2);
        spoil(two);
        Duel duel(plainContender(1), two);
        // Goes on for many steps so that a problem reported at every step, or again after the end,
        // would show as extra log lines or alerts.
        for (int step = 0; step < 100; ++step) {
            duel.fight.nextTo();
            duel.fight.autoSkillValide(1, 50001);
        }
        EXPECT_TRUE(duel.fight.bureauOver()) << line;
        EXPECT_THAT(log.problems(), ElementsAre(testing::HasSubstr(line)));
        EXPECT_EQ(duel.alerts, alerts) << line;
    }
}

TEST(Fight, GoesOnWithMissingRowsTablesAndFormulas)
{
    const TempFolder folder;
    // Only cskill is listed, so the effects have no table. Its one row adds a formula that cannot
    // be parsed and an effect that cannot be found.
    folder.write("tables.tsv", "cskill\n");
    folder.write("cskill.tsv", "id\ttriggerPoint\tattackFormula\tlistTargetEffect\tduration\n"
                               "int\tint\ttext\tint[]\tint\n"
                               "50001\t30\tattack*\t0,60999\t1000\n");
    // Must exist before the config and the rules, because both may log while they load.
    const LogCapture log;
    const cfg::Config config(folder.path());
    const Rulebook rules(config);
    // A superset, since other absent tables may be logged as well.
    EXPECT_THAT(log.problems(),
                testing::IsSupersetOf({testing::HasSubstr("no table ceffect"),
                                       testing::HasSubstr("attack* parse error"),
                                       testing::HasSubstr("unknown effect 60999")}));

    const PlayedBureau played = playDuel(rules, plainContender(1), plainContender(2), 1);
    EXPECT_EQ(brief(*played.events.back()), "TimeOver");
    // At a duration of 1000 each, 200 rounds make 200000. Each side attacks about 100 times, so a
    // loss of at most 100 hit points fits one point for each hit, with some attacks missing.
    EXPECT_EQ(played.rounds, 200);
    EXPECT_THAT(played.activeLeft.hp, testing::AllOf(testing::Ge(900), testing::Lt(930)));
}

TEST(Fight, ADuelWithoutTimeIsBrokenOff)
{
    const LogCapture log;
    // Skill 50004 does not move the clock, so the time limit cannot end this duel and playFight
    // has to break it off. The active side then counts as the loser.
    const Team team{plainContender(0, {50004})};
    const PlayedFight played =
        playFight(testRules(), Referee(fight::FIGHT_TYPE_JJC, team, team), 1);
    EXPECT_TRUE(played.broken);
    EXPECT_EQ(played.end.result, fight::FIGHT_RESULT_ACTIVE_LOSE);
    EXPECT_EQ(log.problems().size(), 1u);
}

} // namespace
} // namespace battle
