#include "achievement/logic/achieve_module.h"
#include "protocols/jjc/messages.h"
#include "server/achievements/state.h"
#include "server/bag.h"
#include "server/features.h"
#include "server/progress.h"
#include "support/files/game_config.h"
#include "support/session/session_test.h"

#include <fmt/core.h>

#include <set>

namespace {

using namespace achievement;
using server::Deed;
using Lines = std::vector<std::string>;

class AchievementServer : public SessionTest {
protected:
    AchievementServer()
    {
        module.init(client.net);
        client.net.addObserver<SNewAchv>([this](const SNewAchv& m) {
            heard.push_back(fmt::format("new {} step {}", m.achvId, m.step));
        });
        client.net.addObserver<SResultCode>([this](const SResultCode& m) {
            heard.push_back(m.result == PKG_FULL ? "full" : "refused");
        });
        client.net.addObserver<SGetTitleReward>([this](const SGetTitleReward& m) {
            heard.push_back(fmt::format("gift of {}", m.titleId));
        });
        client.net.addObserver<SAchvTitle>([this](const SAchvTitle& m) {
            heard.push_back(
                fmt::format("title {} at {}{}", m.titleId, m.allAchv, m.getReward ? " taken" : ""));
        });
        client.net.addObserver<SAchvInfo>([this](const SAchvInfo& m) {
            for (const Progress& p : m.achvList)
                progress[p.achvId] =
                    fmt::format("step {} at {}{}", p.step, p.curValue, p.getReward ? " taken" : "");
        });
    }

    const role::RoleInfo& info() { return client.role.getSelf().getInfo(); }
    // As the city's red mark shows it.
    bool isRewardWaiting()
    {
        role::OwnRole& self = client.role.getSelf();
        return self.ensureComponent<AchieveComponent>(gameConfig()).isRewardWaiting();
    }

    // What the client has heard since the last call.
    Lines news()
    {
        awaitEcho(client);
        return std::exchange(heard, {});
    }

    template <class Request>
    Lines ask(const Request& request)
    {
        client.net.sendProtocol(request);
        return news();
    }

    static int kindOf(int achvId)
    {
        return gameConfig()["cachievement"].row(achvId)->number("funcType");
    }

    std::string progressOf(int achvId)
    {
        ask(CAchvInfo{gameConfig()["cachievement"].row(achvId)->number("showType")});
        return progress[achvId];
    }

    void act(const std::function<void(server::Game&, server::Role&)>& work)
    {
        ASSERT_TRUE(server->act([&](server::Game& game) {
            work(game, game.roles[id]);
            server::saveAndTell(game, game.roles[id]);
        }));
    }

    void note(const Deed& deed)
    {
        act([&](auto& game, auto& role) { server::noteDeed(game, role, deed); });
    }

    void setPoints(int points)
    {
        act([&](server::Game& game, auto&) {
            auto state = game.states.of<server::AchievementState>(id);
            state.points = points;
            game.states.save(id, state);
        });
    }

    void restart(const std::function<void()>& meanwhile = [] {})
    {
        client.net.close();
        server.stop();
        server.start();
        meanwhile();
        logIn(client);
    }

    BareClient& client = addPlayer("มะลิ");
    const protocols::RoleId id = client.role.getSelf().getId();
    AchieveModule module{gameConfig(), client.role};
    Lines heard;
    std::map<int, std::string> progress;
};

TEST_F(AchievementServer, CountsWhatTheTipsSay)
{
    act([](server::Game& game, server::Role& role) {
        role.info.yuanbao = 50;
        // A second copy of the first hero, another card, and green, blue and orange equipment.
        for (const auto& [item, count] :
             {std::pair(role.info.mainHeroId, 1), {20020, 3}, {31001, 4}, {31101, 2}, {30151, 1}})
            ASSERT_TRUE(server::addItem(game, role, item, count));
    });
    ask(jjc::CBuyChallenge{});
    ask(jjc::CBuyChallenge{});
    server.passTime(86400);
    for (const Deed& deed : {Deed{Deed::ArenaFought},
                             {Deed::ArenaWon, 4},
                             {Deed::ArenaWon, 1},
                             {Deed::StageWon, 1, 10001},
                             {Deed::StageWon, 0, 18001}})
        note(deed);
    EXPECT_EQ(news(), Lines());

    const std::pair<int, int> counts[] = {{10002, 15}, {10025, 1}, {10026, 1}, {10027, 4},
                                          {10028, 2},  {10029, 2}, {10032, 5}, {10033, 2},
                                          {10034, 7},  {10035, 3}, {10036, 1}, {10037, 1}};
    std::set<int> counted;
    for (const auto& [achvId, count] : counts) {
        EXPECT_EQ(progressOf(achvId), fmt::format("step 1 at {}", count)) << achvId;
        counted.insert(kindOf(achvId));
    }
    for (const auto& [achvId, state] : progress)
        EXPECT_TRUE(counted.contains(kindOf(achvId))) << achvId << ": " << state;

    for (int time = 0; time < 2; ++time)
        for (const Deed& deed :
             {Deed{Deed::FriendMade}, {Deed::StageWon, 1, 10013}, {Deed::Promoted, 1, 20002}})
            note(deed);
    EXPECT_EQ(news(), (Lines{"new 10013 step 1", "new 10030 step 1", "new 10031 step 1"}));
    EXPECT_EQ(progressOf(10011), "step 1 at 2");
    EXPECT_EQ(progressOf(10013), "step 1 at 1");
}

TEST_F(AchievementServer, PaysEachReachedStepOnceAlsoAcrossARestart)
{
    const int before = info().yuanbao;
    for (const int achvId : {10027, 777})
        EXPECT_EQ(ask(CGetAchvReward{achvId}), Lines{"refused"});

    note({Deed::ArenaWon, 50});
    EXPECT_EQ(news(), Lines{"new 10027 step 2"});
    EXPECT_EQ(ask(CGetAchvReward{10027}), Lines());
    restart();
    EXPECT_EQ(news(), (Lines{"title 20001 at 5", "new 10027 step 0"})) << "a reward waits";
    EXPECT_EQ(progressOf(10027), "step 2 at 50");
    EXPECT_EQ(ask(CGetAchvReward{10027}), Lines());
    EXPECT_EQ(ask(CGetAchvReward{10027}), Lines{"refused"});
    EXPECT_EQ(info().yuanbao, before + 15 + 60);

    // What is finished while the player is away is told at the next entry only.
    restart([&] { note({Deed::ArenaWon, 100}); });
    EXPECT_EQ(news(), (Lines{"title 20001 at 10", "new 10027 step 3"}));
    EXPECT_EQ(ask(CGetAchvReward{10027}), Lines());
    restart();
    EXPECT_EQ(ask(CGetAchvReward{10027}), (Lines{"title 20001 at 15", "refused"}));
    EXPECT_EQ(progressOf(10027), "step 3 at 100 taken");
    EXPECT_EQ(info().yuanbao, before + 15 + 60 + 150);
    EXPECT_EQ(ask(CAchvTitle{}), Lines{"title 20001 at 15"});
}

TEST_F(AchievementServer, GivesEachTitlesGiftAndBonusOnce)
{
    const role::RoleInfo before = info();
    setPoints(19);
    EXPECT_EQ(ask(CTitleUp{}), Lines{"refused"});
    EXPECT_EQ(ask(CGetTitleReward{20001}), Lines{"refused"});
    EXPECT_EQ(info().fightPower, before.fightPower);

    setPoints(800);
    restart();
    EXPECT_EQ(news(), Lines{"title 20001 at 800"});
    EXPECT_TRUE(isRewardWaiting());
    EXPECT_EQ(ask(CGetTitleReward{20002}), Lines{"refused"});
    EXPECT_EQ(ask(CGetTitleReward{20001}), (Lines{"gift of 20001", "title 20001 at 800 taken"}));
    EXPECT_FALSE(isRewardWaiting());
    EXPECT_GT(info().fightPower, before.fightPower);
    restart();
    EXPECT_EQ(news(), Lines{"title 20001 at 800 taken"});
    EXPECT_EQ(ask(CGetTitleReward{20001}), Lines{"refused"});
    EXPECT_EQ(ask(CTitleUp{}), Lines{"title 20002 at 800"});
    EXPECT_TRUE(isRewardWaiting());
    EXPECT_EQ(info().money, before.money + 10'000);

    // Advancing hands over a gift that was left. Gold needs no room in the bag.
    changeRole(client, [](role::RoleInfo& full) {
        while (full.items.size() < server::kMostItemKinds)
            full.items.push_back({.uuid = full.items.size() + 1, .itemId = 10042, .num = 1});
    });
    for (int title = 20003; title <= 20008; ++title)
        EXPECT_EQ(ask(CTitleUp{}), (Lines{fmt::format("gift of {}", title - 1),
                                          fmt::format("title {} at 800", title)}));
    EXPECT_EQ(ask(CTitleUp{}), Lines{"refused"});
    EXPECT_EQ(ask(CGetTitleReward{20008}), (Lines{"gift of 20008", "title 20008 at 800 taken"}));
    EXPECT_EQ(info().money, before.money + 1'580'000);
}

} // namespace
