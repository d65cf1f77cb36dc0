#include "base/log.h"
#include "battle/figures/figures.h"
#include "battle/module/fight_scene.h"
#include "protocols/fuben/messages.h"
#include "protocols/task/messages.h"
#include "support/files/game_config.h"
#include "support/game/game_test.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/loading_ui.h"
#include "ui/strtb.h"

#include <gmock/gmock.h>

namespace {

constexpr int kFirstStage = 10001;
constexpr int kFightCannotGoOn = 460;

class BattleModule : public GameTest {
protected:
    BattleModule() : GameTest({.headStart = true, .seed = 7}), roleId(launchAsPlayer())
    {
        tap("mBtnEnterGame");
        waitUntil([&] { return isInWorld(); });
    }

    battle::BattleModule& module() { return client().battleModule; }
    engine::Director& director() { return client().director; }
    int shownEntries()
    {
        return std::ranges::count(module().fightScene()->data().fightProto, true,
                                  &battle::EventEntry::played);
    }

    void startStage(int stage = 10012)
    {
        client().net.sendProtocol(fuben::CEnterFuben{.fubenId = stage});
        waitForFight();
    }
    void waitForFight()
    {
        waitUntil([&] { return director().runningScene().tag() == ui::constants::LOADING_TAG; });
        waitUntil([&] { return module().fightScene(); });
    }
    template <class Message>
    void receive(const Message& message)
    {
        client().net.dispatch(protocols::encode(message));
    }
    template <class Message>
    void ignore()
    {
        client().net.registerProtoHandler<Message>([](const Message&) {});
    }

    void reconnect()
    {
        server.stop();
        waitUntil([&] { return !client().net.hasRole(); });
        server.start();
        waitUntil([&] { return client().net.hasRole() && isInWorld(); }, 60);
    }

    void expectBackInTheCity()
    {
        finger().wait(12); // longer than any wait of the fight that was left
        EXPECT_EQ(director().sceneCount(), 1u);
        EXPECT_EQ(director().scheduler()->scaled(1), 1);
        EXPECT_EQ(director().frameInterval(), engine::kScreenFrameInterval);
        EXPECT_EQ(client().frame.audioWrapper.music(), ui::constants::Musics::city);
        EXPECT_FALSE(showsText(kFightCannotGoOn) || client().frame.loadingUI.isEnabled());
        EXPECT_TRUE(isInWorld());
    }

    const protocols::RoleId roleId;
};

TEST_F(BattleModule, ALiveFightOutlastsAKilledServerAndCanBeWatchedAgain)
{
    startStage();
    waitUntil([&] { return shownEntries() > 3; });
    server.stop();
    finger().wait(20); // the duel ends meanwhile, and the wait for the next one must stand still
    server.start();
    fightUntil("onReturn");
    EXPECT_EQ(module().fightScene()->data().fightResult, fight::FIGHT_RESULT_ACTIVE_WIN);
    EXPECT_TRUE(module().fightScene()->data().fightAward);

    LogCapture log;
    tap("onReplay");
    waitFor("mBtnSkipBureau");
    fightUntil("onReturn");
    tap("onReturn");
    expectBackInTheCity();
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(BattleModule, AFightThatTheServerLeavesHangingEndsAtTheServerSelection)
{
    startStage();
    ignore<fight::SStartBureau>();
    ignore<fight::SEndFight>();
    waitUntil([&] { return showsText(kFightCannotGoOn); }, 200);
    tap("mBtnConfirm");
    waitFor("mBtnEnterGame");
    EXPECT_EQ(director().sceneCount(), 1u);
    EXPECT_FALSE(client().native.isConnected());
}

TEST_F(BattleModule, ASkillThatTheTablesLackGetsOneLogLine)
{
    battle::Team heroes = battle::stageTeam(gameConfig(), kFirstStage);
    heroes.front().detailInfo.carriedSkill.push_back(7);
    const LogCapture log;
    server.startFight(roleId, {.isLive = true, .resId = kFirstStage, .active = heroes});
    waitForFight();
    EXPECT_THAT(log.problems(), testing::ElementsAre(testing::HasSubstr("unknown skill 7")));
}

TEST_F(BattleModule, AResumptionThatIsNeverAnsweredEndsInTheAlert)
{
    startStage();
    ignore<fight::SResumeFight>();
    reconnect();
    waitUntil([&] { return showsText(kFightCannotGoOn); }, 200);
}

TEST_F(BattleModule, AReportThatWasLostWithTheConnectionLeavesTheNextFightLive)
{
    receive(fight::SStartFightReport{});
    reconnect();
    startStage();
    EXPECT_TRUE(module().fightScene()->battle());
}

TEST_F(BattleModule, ATaskIsToldOfAfterItsOwnFightOnly)
{
    startStage();
    receive(task::STaskChange{.taskInfo = {{.taskId = 10001, .finished = true}}});
    EXPECT_EQ(module().progress().taskFinished, std::vector{10001});
    startStage();
    EXPECT_EQ(module().progress().taskFinished, std::vector<int>());
}

TEST_F(BattleModule, APauseFreezesTheFightAndKeepsTheConnectionAlive)
{
    startStage();
    waitUntil([&] { return shownEntries() > 3; });
    int echoes = 0;
    client().net.removeKeepAlive();
    finger().wait(0.2);
    client().net.addObserver<gate::KeepLive>([&](const gate::KeepLive&) { ++echoes; });

    module().pauseBattle();
    const int shown = shownEntries();
    const int clock = module().fightScene()->markTimer();
    finger().wait(65);
    EXPECT_EQ(shownEntries(), shown);
    EXPECT_EQ(module().fightScene()->markTimer(), clock);
    EXPECT_EQ(echoes, 4);

    tap("onResumeBattle");
    fightUntil("onReturn");
    EXPECT_EQ(echoes, 5);
}

TEST_F(BattleModule, ASkipDuringAPauseDoesNotFreezeTheFight)
{
    client().world.playBattle(kFirstStage);
    waitForFight();
    module().pauseBattle();
    module().skipBattle();
    module().resumeBattle();
    fightUntil("onReturn");
}

TEST_F(BattleModule, ARefusedResumptionClosesEvenAPausedFightWithoutAnAlert)
{
    const auto cityClock = director().scheduler();
    startStage();
    module().pauseBattle();
    receive(fight::SResumeFight{.ok = false});
    expectBackInTheCity();
    EXPECT_EQ(director().scheduler(), cityClock);
}

TEST_F(BattleModule, AStoredReportTakesALiveFightsPlaceAndIsWatchedAgainWithoutTheServer)
{
    int reports = 0;
    client().net.addObserver<fight::SStartFightReport>([&](const auto&) { ++reports; });
    startStage();
    for (int time = 0; time < 2; ++time) {
        client().world.playBattle(kFirstStage);
        waitForFight();
        EXPECT_EQ(director().sceneCount(), 2u);
        module().skipBattle();
        tap("zhandouluxiang/onReturn");
        expectBackInTheCity();
    }
    EXPECT_EQ(reports, 1);

    client().world.playBattle(77);
    waitFor(client().frame.strtb.named("strInvalidFightReport"));
}

TEST_F(BattleModule, TheLoadingSceneGivesUpOnAFightWhoseFirstDuelNeverComes)
{
    receive(fight::SStartFight{.fightId = 9, .fightType = fight::FIGHT_TYPE_JJC});
    finger().wait(62);
    EXPECT_EQ(director().sceneCount(), 2u);
    finger().wait(1.5);
    EXPECT_EQ(director().sceneCount(), 1u);
    expectBackInTheCity();
}

} // namespace
