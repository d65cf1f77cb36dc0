#include <gmock/gmock.h>

#include "base/log.h"
#include "battle/referee/dealer.h"
#include "battle/referee/referee.h"
#include "stand_ins.h"
#include "support/unseen/unseen_player.h"

namespace battle {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class DriverTest : public testing::Test {
protected:
    void start(fight::FightType type = fight::FIGHT_TYPE_FUBEN)
    {
        referee.emplace(type, Team{plainContender(0, {52120})}, Team(2, plainContender(0)));
        driver.onRecvStartFight(referee->startFight(5, 0, true), scene);
        openBureau(*referee->nextBureau());
        connection.sent.clear();
    }

    void openBureau(const fight::SStartBureau& bureau)
    {
        // The numbers go in before the start, so that the queues are filled when the duel opens.
        // The fixed seed deals the same duel the same numbers again.
        for (const fight::SInitRandNum& numbers : Dealer(1).deal(bureau))
            driver.onRecvInitRandNum(numbers);
        driver.onRecvStartBureau(bureau);
    }

    // Each step is one event here: rounds and skills start in turn, and no skill takes effect.
    void step(int count)
    {
        while (count-- > 0)
            driver.nextTo();
    }

    LogCapture log;
    NotingConnection connection;
    NotingScene scene;
    Driver driver{testRules(), connection, 1, "usual"};
    std::optional<Referee> referee;
};

TEST_F(DriverTest, ResendsWhatTheServerLacks)
{
    start();
    step(7);
    const std::vector<std::string> built = std::exchange(connection.sent, {});
    driver.onRecvConfirmProto({4});
    connection.authing = true;
    step(1);
    EXPECT_EQ(driver.willResume().fightId, 5);
    connection.authing = false;
    // The login is over, but the server has not yet said what it holds, so this event is held back
    // too. The ten entries are the duel's start and 7 + 1 + 1 events.
    step(1);
    EXPECT_THAT(connection.sent, IsEmpty());
    EXPECT_EQ(driver.data()->fightProto.size(), 10u);

    // The server's count leaves out the duel's start. Holding six events, it lacks the seventh,
    // which is built[6], and the two made since.
    driver.onRecvResumeFight({true, 6});
    EXPECT_THAT(connection.sent, ElementsAre(built[6], "StartSkill 2 50001 0 0", "BeginRound 1"));

    // Neither a stale nor an impossible confirmation takes anything away.
    driver.onRecvConfirmProto({2});
    driver.onRecvConfirmProto({10});
    driver.onRecvResumeFight({true, 0});
    // Nine events exist, so 10 is impossible, and 2 lies behind the 6 already confirmed. Resuming
    // from 0 repeats the same three events, which makes 3 + 3.
    EXPECT_EQ(connection.sent.size(), 6u);
    EXPECT_EQ(log.problems().size(), 1u);
}

TEST_F(DriverTest, AResumptionThatCannotBeEndsTheFight)
{
    for (const auto& [answer, call] :
         {std::pair{fight::SResumeFight{false}, "close"}, {{true, 99}, "alert"}}) {
        start();
        driver.willResume();
        // The first answer refuses; the second claims 99 events where none was sent. Either way
        // the fight is dropped, and the next step sends nothing.
        driver.onRecvResumeFight(answer);
        EXPECT_EQ(scene.calls.back(), call);
        step(1);
        EXPECT_THAT(connection.sent, IsEmpty());
    }
}

TEST_F(DriverTest, TheGuideFightIsManualAndSendsDuringTheLogin)
{
    driver.setAutoMode(true);
    start();
    EXPECT_TRUE(driver.autoMode());
    connection.authing = true;
    start(fight::FIGHT_TYPE_GUIDE);
    EXPECT_FALSE(driver.autoMode());
    step(1);
    EXPECT_THAT(connection.sent, ElementsAre("BeginRound 1"));
}

TEST_F(DriverTest, ATapCountsOnlyInTheDuelThatIsShown)
{
    start();
    referee->follow(fight::BeginRound{1});
    // The passive side has a second contender, so this death ends the duel but not the fight. The
    // driver then receives duel 1 while the scene still shows duel 0.
    referee->follow(fight::FighterDead{2});
    openBureau(*referee->nextBureau());
    driver.onClickManualSkillIcon(52120, 0);
    EXPECT_THAT(connection.sent, IsEmpty());

    scene.shownBureau = 1;
    driver.onClickManualSkillIcon(52120, 0);
    EXPECT_THAT(connection.sent,
                ElementsAre("SkillToSelf 1 1 52120 0 -15 5 +60120", "EndSkill 1 52120"));
    driver.updateSkillInfo();
    const SkillInfo& info = driver.activeSkillInfo();
    EXPECT_EQ(info.manualGlobalCd, 1000);
    EXPECT_EQ(info.skillsCd.at(52120), 6000);
    EXPECT_EQ(info.skillsUsage.at(52120), SU_CD);
    EXPECT_EQ(info.skillsTimes.at(52120), 1);
    EXPECT_EQ(driver.getFighterSkill(true, TP_Skill_Manual)->id(), 52120);
    EXPECT_EQ(driver.getFighterSkill(false, TP_Skill_Manual), nullptr);
}

TEST_F(DriverTest, TheEndClosesTheFightForGood)
{
    start();
    const fight::SStartBureau first = referee->bureau()->start();
    openBureau(first);
    for (int time = 0; time < 2; ++time)
        driver.onRecvEndFight(
            {0, fight::FIGHT_RESULT_ACTIVE_LOSE, fight::FIGHT_RESULT_ACTIVE_LOSE});
    driver.onClickManualSkillIcon(52120, 10);
    openBureau({first.activeFighterInfo, first.passiveFighterInfo, 1});

    // A duel's start, its repetition, two ends and a late start wake the scene just twice.
    EXPECT_THAT(scene.calls, ElementsAre("loading", "resume", "resume"));
    EXPECT_THAT(connection.sent, IsEmpty());
    EXPECT_EQ(driver.data()->bureauResult.size(), 2u);
    EXPECT_FALSE(driver.willResume().resume);
    EXPECT_TRUE(log.contains("duel 1 belongs to no running fight"));

    int awards = 0;
    driver.data()->fightAwardCallBack = [&](const fight::SFightAward&) { ++awards; };
    driver.onRecvFightAward({.money = 3});
    driver.onRecvFightAward({.money = 4});
    // The callback runs for the first award alone, while the later one still replaces the stored
    // award.
    EXPECT_EQ(awards, 1);
    EXPECT_EQ(driver.data()->fightAward->money, 4);
}

TEST_F(DriverTest, TheUnseenPlayerWaitsForNumbersAndThenGivesUp)
{
    std::vector<UnseenPlayer::Outcome> outcomes;
    UnseenPlayer player(driver,
                        [&](UnseenPlayer::Outcome outcome) { outcomes.push_back(outcome); });
    Team tough{plainContender(0, {52120})};
    // With this much health on both sides the answered fight lasts until the time is up.
    tough[0].detailInfo.hp = tough[0].detailInfo.hpMax = 100000;
    for (const bool answers : {true, false}) {
        referee.emplace(fight::FIGHT_TYPE_JJC, tough, tough);
        driver.onRecvStartFight(referee->startFight(5, 0, true), player);
        const fight::SStartBureau bureau = *referee->nextBureau();
        openBureau(bureau);
        for (int second = 0; second < 20; ++second) {
            player.update(1);
            for (const fight::CRandNum& request : std::exchange(connection.requests, {})) {
                // In the second fight the requests stay unanswered, so the queues run dry and the
                // player gives up with an alert.
                if (answers)
                    driver.onRecvRandNum(*Dealer(second).refill(bureau, request));
            }
            if (connection.sent.back() == "TimeOver")
                driver.onRecvEndFight({});
        }
    }
    EXPECT_THAT(outcomes,
                ElementsAre(UnseenPlayer::Outcome::Ended, UnseenPlayer::Outcome::Alerted));
    EXPECT_THAT(log.problems(), ElementsAre(testing::HasSubstr("nothing to go on with")));
    EXPECT_THAT(connection.sent,
                testing::Contains("EndSkill 1 52120")); // the AI played the active side
    EXPECT_FALSE(driver.autoMode());
}

} // namespace
} // namespace battle
