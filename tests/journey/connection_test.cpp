// When the client keeps its connection, and when it gives it up in time to save a fight.
#include "battle/figures/figures.h"
#include "battle/module/fight_scene.h"
#include "journey.h"
#include "protocols/achievement/messages.h"
#include "protocols/camp/messages.h"
#include "protocols/fuben/messages.h"
#include "protocols/jjc/messages.h"
#include "ui/alert.h"

namespace {

constexpr int kStage = 10012; // it has several duels

class Connection : public Journey {
protected:
    Connection() : Journey({.headStart = true, .seed = 7}) {}

    void countLogins()
    {
        client().net.addObserver<gate::AccountInfo>([this](const auto&) { ++logins; });
    }

    void enterCity(const std::function<void(role::RoleInfo&)>& change = [](auto&) {})
    {
        enterCityAs(change);
        countLogins();
    }

    const battle::FightData* fight()
    {
        const battle::FightScene* scene = client().battleModule.fightScene();
        return scene ? &scene->data() : nullptr;
    }

    void startStage()
    {
        client().net.sendProtocol(fuben::CEnterFuben{.fubenId = kStage});
        waitUntil([&] { return client().loginPresenter.isFightRunning(); });
    }

    // The server stands still until the client has given its connection up, and `seconds` more.
    void keepSilent(double seconds, std::span<const std::string> taps = {})
    {
        server.setFrozen(true);
        const auto hasNoticed = [&] {
            return !client().net.hasRole() || client().frame.alert.isShowing();
        };
        ASSERT_TRUE(finger().tapUntil(hasNoticed, taps, 60));
        finger().wait(seconds);
        server.setFrozen(false);
        ASSERT_FALSE(client().frame.alert.isShowing());
    }

    int logins = 0;
};

TEST_F(Connection, OutlastsEveryRefusal)
{
    enterCity([](role::RoleInfo& info) { info.energy = info.yuanbao = 0; });
    tap("onFuBenClick");
    play("wait 1\ngone mSpeech 30 tapping mSpeech");
    tap("stage10217");
    tap("onFightClick");
    finger().wait(20);
    EXPECT_FALSE(client().loginPresenter.isFightRunning());
    EXPECT_EQ(logins, 0);

    [&](const auto&... requests) {
        (client().net.sendProtocol(requests), ...);
    }(fuben::CGetStarReward{}, fuben::CYBTurnCard{}, jjc::CJJCFight{}, jjc::CBuyChallenge{},
      jjc::CUpdateJJCFighter{}, jjc::CPropertyUp{}, jjc::CRevenge{}, jjc::CGetDailyWinReward{},
      jjc::CGetWeeklyReward{}, achievement::CGetAchvReward{}, achievement::CGetTitleReward{},
      camp::CEnterRoom{}, fight::CFightReport{}, fight::CFubenFightReport{});
    finger().wait(20);
    EXPECT_EQ(logins, 0);
}

TEST_F(Connection, AFightOutlastsItsSilenceAtAnyMomentAndPaysOnce)
{
    enterCity();
    const auto isInDuel = [&](int number) {
        return fight() &&
               client().battleModule.fightScene()->battle()->currentBureauNum() == number;
    };
    const auto lastDuel = [&] { return int(fight()->passiveFighters.size()) - 1; };
    const struct {
        const char* name;
        std::function<bool()> moment;
        double seconds;
        bool isDoubleSpeed;
    } cases[] = {
        {"while loading", [] { return true; }, 1, false},
        {"in the last duel", [&] { return fight() && isInDuel(lastDuel()); }, 20, false},
        {"in the first duel", [&] { return isInDuel(0); }, 70, true},
    };
    for (const auto& [name, moment, seconds, isDoubleSpeed] : cases) {
        SCOPED_TRACE(name);
        const role::RoleInfo before = self().getInfo();
        client().battleModule.setAutoMode(isDoubleSpeed);
        startStage();
        waitUntil(moment, 200);
        const auto& pictures = client().director.textures();
        const std::size_t loaded = fight() ? pictures.size() : 0;
        ASSERT_NO_FATAL_FAILURE(keepSilent(seconds));
        waitUntil([&] { return client().net.hasRole(); });
        // The cache may forget one or the other by itself.
        EXPECT_GT(pictures.size(), loaded * 3 / 4) << "the fight would stutter";
        fightUntil("onReturn");
        EXPECT_EQ(self().getInfo().money, before.money + fight()->fightAward.value().money);
        EXPECT_EQ(self().getInfo().energy,
                  before.energy - client().config["cfuben"].row(kStage)->number("energyCost"));
        EXPECT_EQ(std::exchange(logins, 0), 1);
        client().battleModule.closeBattle();
        settle();
    }
}

TEST_F(Connection, AFightOutlastsItsSilenceWhenItsNumbersRunShort)
{
    enterCity();
    // The hero alone attacks, in a long duel. Each blow takes one of a deal's 50 numbers.
    battle::Team hero = {battle::playerContender(client().config, 20001, 1, {}).value()};
    battle::Team monster = {battle::stageTeam(client().config, 10001).front()};
    hero[0].detailInfo.velocity = 1'000'000;
    hero[0].detailInfo.hp = hero[0].detailInfo.hpMax = 1'000'000;
    monster[0].detailInfo.hp = monster[0].detailInfo.hpMax = 1'000'000;
    server.startFight(
        self().getId(),
        {.type = fight::FIGHT_TYPE_JJC, .isLive = true, .active = hero, .passive = monster});
    const auto blows = [&] {
        return std::ranges::count_if(fight()->fightProto, [](const battle::EventEntry& entry) {
            return entry.as<fight::SkillToTarget>() && entry.releaserId() == 1;
        });
    };
    waitUntil([&] { return fight() && blows() >= 38; }, 200);
    ASSERT_NO_FATAL_FAILURE(keepSilent(20));
    waitUntil([&] { return blows() > 60; }, 200);
}

TEST_F(Connection, TheGuideFightOutlastsItsSilenceAndAKilledServer)
{
    launchToLeads();
    tap("mCharOne");
    tap("onCreateRoleConfirm");
    hearTheGuide();
    tap("on1stClick");
    tap("onStartJourney");
    hearTheGuide();
    waitUntil([&] { return fight(); });
    countLogins();

    const std::string lessons[] = {"mSpeech", "onHelpClose", "spotlight"};
    ASSERT_NO_FATAL_FAILURE(keepSilent(20, lessons));
    waitUntil([&] { return client().net.hasRole(); });
    server.stop();
    finger().wait(2);
    server.start();
    int ends = 0;
    client().net.addObserver<fight::SEndFight>([&](const auto&) { ++ends; });
    fightUntil("onFuBenClick");
    waitFor("mSpeech"); // the guide shows the newcomer around
    playTheGuideFight();
    EXPECT_EQ(std::pair(logins, ends), std::pair(2, 1));

    // Also when the connection is lost on the first walk.
    client().net.fail(net::Failure::Dropped);
    waitUntil([&] { return client().net.hasRole() && !client().clientRole.isReconnect(); });
    tap("onFuBenClick");
    waitFor("mSpeech");
}

TEST_F(Connection, TheGuideFightWaitsForWhoIsCutOffBeforeItOrInIt)
{
    launchToLeads();
    tap("mCharOne");
    tap("onCreateRoleConfirm");
    hearTheGuide();
    tap("on3rdClick");
    bool isCut = false;
    client().net.addObserver<login::SSelectHero>([&](const auto&) {
        if (!std::exchange(isCut, true))
            client().net.fail(net::Failure::Dropped);
    });
    tap("onStartJourney");
    hearTheGuide();
    waitUntil([&] { return client().frame.alert.isShowing(); });
    tap("mBtnConfirm");

    const auto enterTheFight = [&] {
        waitFor("mBtnEnterGame");
        settle();
        if (shows("mBtnCancel"))
            tap("mBtnCancel");
        tap("mBtnEnterGame");
        waitUntil([&] { return fight(); });
        EXPECT_TRUE(fight()->isGuide);
    };
    enterTheFight();
    launch();
    enterTheFight();
    fightUntil("onFuBenClick");
    waitFor("mSpeech");
    EXPECT_EQ(self().getInfo().mainHeroId, 20003);
}

TEST_F(Connection, IsKeptInAFightWhenItIsSlowAndThroughAStallOfTheClient)
{
    enterCity();
    client().battleModule.setAutoMode(true);
    startStage();
    // What reaches the server is answered up to 2.5 s later, and each time the client stalls.
    double answered = 0;
    alsoPoll = [&] {
        const double now = client().director.time();
        const bool isDue = now >= answered + 2.5;
        if (isDue) {
            answered = now;
            client().net.update(6);
        }
        server.setFrozen(!isDue);
    };
    fightUntil("onReturn");
    alsoPoll = nullptr;
    EXPECT_EQ(logins, 0);
}

} // namespace
