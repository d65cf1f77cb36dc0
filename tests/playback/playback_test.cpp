/*
 * Plays fights in simulated time on a stage and a HUD that note what they are shown, then compares
 * the notes. In PlayedBack the test feeds a Report by hand and a Player shows the record; in Live
 * a Battle runs with a driver that talks to Match as its server. In both, the recording side and
 * the showing side share one FightData. Time passes only in runUntil, which steps the director.
 * Where notes are indexed or marked by a bool, true is the left fighter, number 1, and false is
 * his opponent.
 */
#include <gmock/gmock.h>

#include "battle/figures/figures.h"
#include "battle/report/report.h"
#include "match.h"
#include "support/files/game_config.h"
#include "support/stage/stage.h"
#include "theatre.h"

namespace battle {
namespace {

using namespace fight;
using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;

// A hero with full rage, an ultimate skill and one manual one, which the AI keeps for the hero's
// own attack.
Contender hero()
{
    // The first card that meets both conditions is taken, so the hero depends on the order of the
    // rows.
    for (const cfg::Row* card : gameConfig()["citemcoat"].rows()) {
        if (card->number("quality") < 5 || card->filledNumbers("evolutionGainSkillId").empty())
            continue;
        Contender found = playerContender(gameConfig(), card->id(), 60, {}).value();
        found.detailInfo.sp = found.detailInfo.spMax;
        // Only manual skills are dropped, all but kChill; with one left, skillOf has no choice
        // between several.
        std::erase_if(found.detailInfo.carriedSkill, [](Id id) {
            constexpr Id kChill = 51021;
            return id != kChill && gameRules().triggerPointOf(id) == TP_Skill_Manual;
        });
        return found;
    }
    return {};
}

// Gives the first carried skill with this trigger point, or 0 if there is none.
Id skillOf(int triggerPoint)
{
    for (const Id id : hero().detailInfo.carriedSkill) {
        if (gameRules().triggerPointOf(id) == triggerPoint)
            return id;
    }
    return 0;
}

class PlaybackTest : public testing::Test {
protected:
    // Answers the seconds that it took.
    double runUntil(const std::function<bool()>& goal)
    {
        double seconds = 0;
        // Gives up after 600 simulated seconds without a failure of its own, so callers must check
        // what they waited for. The goal is tested before each step; one that is already met costs
        // no time.
        for (; seconds < 600 && !goal(); seconds += 0.05)
            world.director.step(0.05);
        return seconds;
    }

    void run(double seconds)
    {
        // The goal itself counts the time down: run(1) makes about twenty steps of 0.05.
        runUntil([&] { return (seconds -= 0.05) < 0; });
    }

    ::Stage world;
    // Taken by its position, so the order of carriedSkill matters: the attack has to be last.
    const Id attack = hero().detailInfo.carriedSkill.back();
    const Id manual = skillOf(TP_Skill_Manual);
    const Id ultimate = skillOf(TP_Skill_Unique);
};

// Fighter 1 against the fighters 2 and 3.
class PlayedBack : public PlaybackTest {
protected:
    // The members below have already told the report of the fight; the first duel must follow
    // that.
    PlayedBack() { report.onRecvStartBureau(duel); }

    void receive(std::initializer_list<Event> events)
    {
        for (const Event& event : events)
            report.onRecvFightProto(event);
    }

    void receiveNextDuel()
    {
        // Fighter 1 now meets fighter 3 in duel 1, the first having been duel 0. Other changes
        // that a test has made to `duel` go along.
        duel.passiveFighterInfo.fighterId = 3;
        duel.bureauNum = 1;
        report.onRecvStartBureau(duel);
    }

    void end() { report.onRecvEndFight({3, FIGHT_RESULT_ACTIVE_WIN, FIGHT_RESULT_ACTIVE_WIN}); }

    // After the opening and without the walks home, which depend on the animations.
    std::vector<Cued> cues() const
    {
        // May be called only once the three cues of the opening are on the stage.
        std::vector<Cued> shown(theatre.stage.cues.begin() + 3, theatre.stage.cues.end());
        std::erase_if(shown, [](const Cued& cued) { return cued.cue == Cue::createBackCA; });
        return shown;
    }

    Referee referee{FIGHT_TYPE_JJC, {hero()}, {hero(), hero()}};
    // A copy, which tests can alter to announce a different duel without touching the referee.
    SStartBureau duel = *referee.nextBureau();
    Report report{gameRules(), ""};
    // Declared before the theatre and the player, which are both built on this data.
    FightData& data = *report.onRecvStartFight(referee.startFight(7, 0, false));
    Theatre theatre{world.director, data};
    Player player{data, gameRules(), theatre.stage, theatre.hud, theatre};
};

TEST_F(PlayedBack, SkillsComeInTheOrderInWhichTheyWereFired)
{
    constexpr Id kPoison = 60010;
    receive({BeginRound{2}, fight::Effect{2, kPoison, -8, -7, 10}});
    // Fighter 1 taps 200 into the attack of fighter 2, so his manual skill shows before he evades
    // that attack. In the next round his ultimate comes 300 into the attack and kills, which is
    // why that attack never shows a hit.
    receive({StartSkill{2, attack}, SkillToSelf{200, 1, manual, {5}}, EndSkill{},
             SkillToTarget{0, 2, attack, 1, Defender_Evade}, EndSkill{},
             SkillToSelf{0, 2, manual, {6}}, EndSkill{}, BeginRound{2}, StartSkill{2, attack},
             SkillToTarget{300, 1, ultimate, 2, Defender_Injured, {}, {-90000}},
             FighterDead{2, ultimate}, EndSkill{}});
    end();
    player.play();
    runUntil([&] { return theatre.hasEnded(); });

    using enum Cue;
    EXPECT_THAT(cues(),
                ElementsAre(Cued{createSkillAttackCA, false, attack},
                            Cued{createSkillAttackCA, true, manual}, Cued{createMissCA, true},
                            Cued{createSkillAttackCA, false, manual},
                            Cued{createSkillAttackCA, false, attack},
                            Cued{createSkillAttackCA, true, ultimate},
                            Cued{createSkillDeathCA, false, ultimate}, Cued{createKOCA},
                            Cued{createBureauResultCA, true}));
    // The blow of the ultimate is shown in several parts, which add to the 6 that fighter 2 got
    // from his own manual skill before.
    std::vector<Amount> numbers = gameRules().splitHpChange(ultimate, -90000);
    numbers.insert(numbers.begin(), 6);
    EXPECT_EQ(theatre.stage.hpNumbers[false], numbers);
    EXPECT_THAT(theatre.stage.mpNumbers[false], ElementsAre(-7));
    EXPECT_THAT(theatre.hud.opened, ElementsAre("result"));
}

// Time point 0 is the end of the skill; a tap before a skill starts is timed from the skill before.
TEST_F(PlayedBack, NoTapOvertakesASkillThatWasFiredBeforeIt)
{
    const SkillToTarget hit{0, 2, attack, 1, Defender_Injured};
    const SkillToSelf answer{0, 2, manual};
    // The tap at 900 is timed from the attack but was recorded after the answer, which is fired at
    // the attack's end. The record decides, so the answer shows first.
    receive({BeginRound{2}, StartSkill{2, attack}, hit, EndSkill{}, answer, EndSkill{},
             SkillToSelf{900, 1, manual}, EndSkill{}});
    // Now the tap comes first in the record and must show first, although its 1900 is larger than
    // the 200 of the answer.
    receive({BeginRound{2}, StartSkill{2, attack}, SkillToSelf{1900, 1, manual}, EndSkill{},
             SkillToSelf{200, 2, manual}, EndSkill{}, hit, EndSkill{}});
    // The same order as in the first round, with an ultimate as the tap.
    receive({BeginRound{2}, StartSkill{2, attack}, hit, EndSkill{}, answer, EndSkill{},
             SkillToTarget{900, 1, ultimate, 2, Defender_Injured}, EndSkill{}});
    end();
    player.play();
    runUntil([&] { return theatre.hasEnded(); });

    using enum Cue;
    const Cued attacks{createSkillAttackCA, false, attack};
    const Cued answers{createSkillAttackCA, false, manual};
    const Cued taps{createSkillAttackCA, true, manual};
    EXPECT_THAT(cues(), ElementsAre(attacks, answers, taps, attacks, taps, answers, attacks,
                                    answers, Cued{createSkillAttackCA, true, ultimate},
                                    Cued{createBureauResultCA, true}));
}

TEST_F(PlayedBack, ALaterDuelsRecordChangesNothingOfTheDuelOnScreen)
{
    receive({BeginRound{1}, SkillToSelf{1, 1, manual}, EndSkill{}, StartSkill{1, attack}});
    // Kept apart because `duel` is changed on the next line.
    const FighterDetail first = duel.activeFighterInfo;
    duel.activeFighterInfo.hpMax *= 2;
    // The second duel lacks the ultimate, so a button that still offers it proves that the first
    // duel is on screen.
    duel.activeFighterInfo.carriedSkill = {manual, attack};
    receiveNextDuel();
    player.play();
    EXPECT_EQ(theatre.hud.fighters[true]->detailInfo->hpMax, first.hpMax);
    EXPECT_TRUE(theatre.hud.buttons[true].skillsUsage.contains(ultimate));

    runUntil([&] { return !cues().empty(); });
    // Another start arrives in the middle of the duel. It must reset neither the count of uses nor
    // the cooldown of the manual skill.
    receiveNextDuel();
    runUntil([&] { return cues().size() == 2; });
    EXPECT_EQ(theatre.hud.buttons[true].skillsTimes.at(manual), 1);
    EXPECT_GT(theatre.hud.buttons[true].skillsCd.at(manual), 0);
}

// The parameter is whether the left fighter dies.
class ManualKill : public PlayedBack, public testing::WithParamInterface<bool> {};

TEST_P(ManualKill, TheVictimIsDownFromTheBlowOnUnlessHeRises)
{
    const bool left = GetParam();
    const Id victim = left ? 1 : 2;
    // 3 - victim is the opponent: 2 for victim 1, and 1 for victim 2.
    const SkillToTarget blow{200, 3 - victim, manual, victim, Defender_Injured, {}, {-90000}};
    // The victim rises after the first death, which carries 500, and is hit again. The second
    // carries nothing, so he has to stay down.
    receive({BeginRound{victim}, StartSkill{victim, attack}, blow, FighterDead{victim, manual, 500},
             EndSkill{}, blow, FighterDead{victim, manual}, EndSkill{}});
    const FightResult result = left ? FIGHT_RESULT_ACTIVE_LOSE : FIGHT_RESULT_ACTIVE_WIN;
    report.onRecvEndFight({0, result, result});
    player.play();
    // The third cue is the second strike; the victim is upright at that moment because he has
    // risen from the first.
    runUntil([&] { return cues().size() == 3; });
    EXPECT_TRUE(theatre.isUpright(left));

    runUntil([&] { return !theatre.isUpright(left); });
    // He falls from the blow itself; a fourth cue would mean that he had waited for the result.
    EXPECT_EQ(cues().size(), 3u) << "before the result";
    // His own attack, which the blow has held, would go on now.
    runUntil([&] { return theatre.hasEnded() || theatre.isUpright(left); });
    EXPECT_TRUE(theatre.hasEnded());

    using enum Cue;
    const Cued strikes{createSkillAttackCA, !left, manual};
    EXPECT_THAT(cues(), ElementsAre(Cued{createSkillAttackCA, left, attack}, strikes, strikes,
                                    Cued{createBureauResultCA, !left}));
}

INSTANTIATE_TEST_SUITE_P(EitherSide, ManualKill, testing::Bool());

TEST_F(PlayedBack, ASkippedUltimateShowsOneNumberAndNoKnockOut)
{
    receive({BeginRound{1}, StartSkill{1, attack},
             SkillToTarget{300, 1, ultimate, 2, Defender_Injured, {}, {-90000}},
             FighterDead{2, ultimate}, EndSkill{}});
    end();
    player.play();
    runUntil([&] { return theatre.hud.skip != nullptr; });
    ASSERT_TRUE(theatre.hud.skip);
    // A copy, because the first call clears the HUD's own. The second call must do nothing: only
    // one skip cue is expected below.
    const Hud::Done skip = theatre.hud.skip;
    skip();
    skip();
    EXPECT_FALSE(theatre.hud.skip);
    runUntil([&] { return theatre.hasEnded(); });

    using enum Cue;
    EXPECT_THAT(cues(),
                ElementsAre(Cued{createSkillAttackCA, true, attack},
                            Cued{createSkillAttackCA, true, ultimate}, Cued{playSuperSkipCA},
                            Cued{createSkillDeathCA, false, ultimate},
                            Cued{createBureauResultCA, true}));
    // One whole number, where an ultimate that is not skipped shows the amount in parts.
    EXPECT_THAT(theatre.stage.hpNumbers[false], ElementsAre(-90000));
}

TEST_F(PlayedBack, ADuelThatHasNotArrivedIsNeitherSkippedToNorPlayed)
{
    receive({BeginRound{0}, BeginRound{0}, BeginRound{1}, StartSkill{1, attack}});
    // Of the second duel only the start is there, with no events after it. The two skips below
    // lead to a single hint, and playing on ends in an alert.
    receiveNextDuel();
    player.play();
    player.skipBureau();
    player.skipBattle();
    runUntil([&] { return theatre.hasEnded(); });

    // The attack has no EndSkill in the record, yet it takes its full duration off the clock.
    EXPECT_EQ(theatre.hud.clock, 200000 - 2000 - gameRules().cskill(attack)->duration);
    EXPECT_THAT(theatre.hud.opened, ElementsAre("strCannotSkipYet", "alert"));
    EXPECT_THAT(theatre.errors,
                ElementsAre("playStartBureau[6]: last = SStartBureau[6], fightId = 7"));
}

// One duel between two heroes.
class Live : public PlaybackTest {
protected:
    explicit Live(FightType type = FIGHT_TYPE_PVE, const Contender& both = hero())
        : match({type, {both}, {both}}, 0, 1)
    {
        // Until this is set, Match drops the calls that it would pass to the battle, so it must
        // come before play.
        match.battle = &battle;
        battle.play();
    }

    // The server answers all but the event that decides the duel.
    void playTheDuel()
    {
        // The goal also does the carrying, once per step. It looks for the end of the duel before
        // it carries, so the deciding event stays in the upward queue and a test can still deliver
        // or lose it.
        runUntil([&] {
            if (match.driver.fightLogic()->bureauOver())
                return true;
            match.carryUp();
            match.carryDown();
            return false;
        });
    }

    Match match;
    // Already filled, because the constructor of Match returns only after the first duel has
    // arrived.
    FightData& data = *match.driver.data();
    Theatre theatre{world.director, data};
    Battle battle{data, gameRules(), theatre.stage, theatre.hud, theatre, match.driver, 1};
};

TEST_F(Live, TheWaitForTheServerRunsOnlyWhileThereIsAConnection)
{
    playTheDuel();
    // Loses the deciding event, so the server cannot send what follows.
    match.breakConnection();
    match.notice();
    run(60);
    EXPECT_GE(theatre.hud.opened.size(), 10u);
    // Empties the list as well, so the later checks see only newer entries.
    EXPECT_THAT(std::exchange(theatre.hud.opened, {}), Each("strReconnecting"))
        << "that it is being restored";

    // Told to the driver directly and not through Match, whose connection stays broken. Whatever
    // the driver sends now is dropped, and the wait has no answer to end it.
    match.driver.onRecvResumeFight({true, 0});
    run(1);
    match.notice();
    run(2);
    EXPECT_THAT(theatre.hud.opened, IsEmpty()) << "the login has only just told of the loss";

    match.driver.onRecvResumeFight({true, 0});
    // With the connection back for good as far as the driver knows, the wait gives up after about
    // ten seconds. The further 30 seconds must not bring a second alert.
    EXPECT_NEAR(runUntil([&] { return theatre.hasEnded(); }), 10, 1.5);
    run(30);
    EXPECT_THAT(theatre.hud.opened, ElementsAre("alert"));
    EXPECT_THAT(theatre.errors, ElementsAre(testing::StartsWith("driver nextTo: prev = ")));
}

TEST_F(Live, CardsAreFlippedBeforeTheResult)
{
    playTheDuel();
    // Brings the deciding event to the server, and the next line brings back the end of the fight.
    match.carryUp();
    match.carryDown();
    match.driver.onRecvFightAward({.cardItemIds = {1}});
    run(30);
    ASSERT_THAT(theatre.hud.opened, ElementsAre("cards"));
    // The result may open only when the cards have been closed.
    theatre.hud.popups.front().done();
    EXPECT_THAT(theatre.hud.opened, ElementsAre("cards", "result"));
}

TEST_F(Live, ATapDuringTheAnswerToASkillCountsAsFiredAtThatSkillsEnd)
{
    runUntil([&] { return data.fightProto.back().as<StartSkill>() != nullptr; });
    // The rules have finished the skill by now, so what fighter 2 fires next is an answer to it.
    runUntil([&] { return !match.driver.fightLogic()->startedSkill(); });
    match.driver.fightLogic()->playManualSkill(2, manual, 0);
    // The index that the next entry will get, which is the tap's.
    const std::size_t tap = data.fightProto.size();
    match.driver.onClickManualSkillIcon(manual, 900);
    ASSERT_LT(tap, data.fightProto.size());
    // The 900 is not kept: the skill it would be counted from is over for the rules, so the tap is
    // recorded at that skill's end.
    EXPECT_EQ(data.fightProto[tap].timePoint, 0);
}

class LongDuel : public Live {
protected:
    LongDuel() : Live(FIGHT_TYPE_JJC, sturdyHero()) {}

    static Contender sturdyHero()
    {
        Contender sturdy = hero();
        // The right-hand assignment runs first, so both hpMax and hp become a thousand times the
        // old maximum. The duel then lasts long enough to need more numbers than came with its
        // start.
        sturdy.detailInfo.hp = sturdy.detailInfo.hpMax *= 1000;
        return sturdy;
    }
};

TEST_F(LongDuel, WaitsForNumbersWhileTheConnectionIsLost)
{
    match.breakConnection();
    match.notice();
    // Requests for numbers are dropped all this time. The driver has to wait without an alert.
    run(400);
    EXPECT_FALSE(match.alerted);

    const std::size_t entries = data.fightProto.size();
    match.reconnect();
    playTheDuel();
    // The record grows again, so the numbers have come and the fight goes on from where it
    // stopped.
    EXPECT_GT(data.fightProto.size(), entries);
    EXPECT_FALSE(match.alerted);
    EXPECT_THAT(theatre.errors, IsEmpty());
}

class GuideFight : public Live {
protected:
    GuideFight() : Live(FIGHT_TYPE_GUIDE) {}
};

TEST_F(GuideFight, TheLessonsComeOneAfterTheOtherAndHoldTheFight)
{
    std::vector<Id> pointedAt;
    // Ends after two lessons that point at a skill, or when no popup appears within 100 seconds,
    // which then shows in the comparisons below.
    while (pointedAt.size() < 2 && runUntil([&] { return !theatre.hud.popups.empty(); }) < 100) {
        const NotingHud::Popup popup = theatre.hud.popups.front();
        const std::size_t entries = data.fightProto.size();
        // Five seconds with the popup left open must bring neither another popup nor a new entry
        // in the record.
        run(5);
        ASSERT_EQ(theatre.hud.popups.size(), 1u);
        ASSERT_EQ(data.fightProto.size(), entries);
        // Removed before done is called, since that may already open the next popup; hence also
        // the copy above.
        theatre.hud.popups.pop_front();
        popup.done();
        // Only the popups with a hand name a skill, and the test then taps that skill as a player
        // would.
        if (popup.skillId) {
            pointedAt.push_back(popup.skillId);
            match.driver.onClickManualSkillIcon(popup.skillId, theatre.stage.markTimer());
        }
    }
    // Taken out so that the comparison holds whether or not this lesson came up.
    std::erase(theatre.hud.opened, std::to_string(FGS_EVADE));
    EXPECT_THAT(theatre.hud.opened, ElementsAre("28003", "help", "28004", "hand", "28005", "hand"));
    EXPECT_THAT(pointedAt, ElementsAre(manual, ultimate));
}

} // namespace
} // namespace battle
