#include "arena_player.h"
#include "base/files.h"
#include "fighting_client.h"
#include "protocols/achievement/messages.h"
#include "protocols/camp/messages.h"
#include "server/clock.h"
#include "support/session/session_test.h"

#include <gtest/gtest.h>

#include <thread>

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

namespace {

// The server as the program that it is, so that it can be killed for real.
class ServerProcess {
public:
    // On a copy of `save`, if one is given.
    explicit ServerProcess(const std::filesystem::path& save = {})
    {
        if (!save.empty())
            std::filesystem::copy(save, mData.path());
        start();
        scon = auth::parseServerConfig(readFile(mData.path() / "scon.lua").value()).value();
    }
    ~ServerProcess() { kill(); }

    std::string gateKey() const { return readFile(mData.path() / "gate.pub").value(); }

    void killAndRestart()
    {
        kill();
        start();
    }

    // Tells it to end, again and again until it has; gives its status.
    int terminate()
    {
        int status = -1;
        Socket gate = Socket::connect(scon.serverlist.front().gate.front().port);
        EXPECT_TRUE(pumpUntil([] {}, [&] { return !gate.read().empty(); })) << "it serves";
        EXPECT_TRUE(pumpUntil([&] { ::kill(mProcess, SIGTERM); },
                              [&] { return waitpid(mProcess, &status, WNOHANG) == mProcess; }));
        mProcess = 0;
        return status;
    }

    auth::ServerConfig scon;

private:
    void start()
    {
        std::filesystem::remove(mData.path() / "scon.lua");
        const char* words[] = {NIMBREL_BUILD_DIR "/bin/nimbrel-server",
                               "--data",
                               mData.path().c_str(),
                               "--gate-port",
                               mGatePort.c_str(),
                               nullptr};
        ASSERT_EQ(
            posix_spawn(&mProcess, words[0], nullptr, nullptr, const_cast<char**>(words), environ),
            0);
        ASSERT_TRUE(pumpUntil([] {}, [&] { return exists(mData.path() / "scon.lua"); }));
    }

    void kill()
    {
        if (mProcess > 0 && ::kill(mProcess, SIGKILL) == 0)
            waitpid(std::exchange(mProcess, 0), nullptr, 0);
    }

    TempFolder mData;
    const Socket mHeldGate = Socket::dead(); // between a kill and the restart
    const std::string mGatePort = std::to_string(mHeldGate.port());
    pid_t mProcess = 0;
};

TEST(KilledServer, ComesBackWithEveryConfirmedStep)
{
    ServerProcess server;
    BareClient client({.scon = server.scon, .gateKey = server.gateKey()});
    FightingClient fights(client);
    const auto until = [&](const std::function<bool()>& isDone) {
        const auto frame = [&] {
            // Time only passes for the wait before the next attempt to come back.
            client.frame(client.role.isReconnect() && !client.native.isConnected() ? 0.05 : 0);
            fights.frame();
        };
        if (!pumpUntil(frame, isDone))
            throw std::runtime_error("waited in vain");
    };
    const auto killAndLogIn = [&](std::string_view screen) {
        client.net.close();
        server.killAndRestart();
        client.display.shown.clear();
        client.connect();
        until([&] { return client.display.has(screen); });
    };

    client.auth.authLogic().setOneKeyRegister(true);
    client.connect();
    until([&] { return client.role.getBrokenReason() == gate::Broken_RapidRegOk; });
    killAndLogIn("createPlayerUI init");

    client.net.sendProtocol(login::CCreateRole{.name = "มะลิ", .avatarId = 70002});
    until([&] { return client.display.has("tip 28001"); });
    killAndLogIn("createRoleUI init");

    client.net.sendProtocol(
        login::CSelectHero{.roleId = client.role.getSelf().getId(), .initRoleTemplateId = 40004});
    until([&] { return fights.outcome.has_value(); });
    killAndLogIn("mainUI init");
    const role::RoleInfo& info = client.role.getSelf().getInfo();
    EXPECT_EQ(info.mainHeroId, 20004);

    // Killed after each new confirmation that it gives, it still sees a fight through.
    int confirmed = 0;
    int resumptions = 0;
    bool isKillDue = false;
    client.net.addObserver<fight::SConfirmProto>([&](const fight::SConfirmProto& confirmation) {
        isKillDue |= confirmation.sn > confirmed;
        confirmed = confirmation.sn;
        client.net.fail(net::Failure::Dropped); // whatever it has said since is lost
    });
    client.net.addObserver<fight::SResumeFight>([&](const fight::SResumeFight& answer) {
        EXPECT_TRUE(answer.ok);
        EXPECT_GE(answer.willRecvSn, confirmed);
        ++resumptions;
        client.auth.update(60); // or it would give up on a connection that never holds
    });
    fights.outcome.reset();
    client.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    until([&] {
        if (std::exchange(isKillDue, false))
            server.killAndRestart();
        return fights.outcome.has_value();
    });
    EXPECT_EQ(fights.outcome, FightingClient::Outcome::Ended);
    EXPECT_GT(resumptions, 0);

    const bool isWon = fights.data().fightResult == fight::FIGHT_RESULT_ACTIVE_WIN;
    client.net.close();
    server.killAndRestart();
    client.connect();
    until([&] { return client.isInWorld(); });
    EXPECT_EQ(info.money, isWon ? 50 : 0);
    EXPECT_EQ(info.starsIn(10001).has_value(), isWon);
}

std::int64_t tomorrowAtTen()
{
    using server::Clock, server::kDay, server::kHour;
    const std::int64_t today = (std::time(nullptr) + Clock::kZoneOffset) / kDay;
    return (today + 1) * kDay + 10 * kHour - Clock::kZoneOffset;
}

class KilledArena : public SessionTest {
protected:
    // The killed server finds a save from the future and goes on from there, so that no midnight
    // comes between.
    KilledArena() : SessionTest({.headStart = true, .time = tomorrowAtTen()}) {}
};

// Where each kill falls is left to chance: the books must balance wherever it does.
TEST_F(KilledArena, LeavesBothPlayersWithTheSameFights)
{
    constexpr int kHonour = 1000;
    std::vector<std::string> tokens;
    for (const int level : {100, 1}) {
        BareClient& player = addPlayer("Level" + std::to_string(level));
        changeRole(player, [&](role::RoleInfo& info) {
            info.level = level;
            info.honour = kHonour;
        });
        tokens.push_back(player.role.getToken());
        player.net.close();
    }
    server.stop();

    ServerProcess process(server.dataFolder());
    ArenaPlayer strong(addClient({.scon = process.scon, .gateKey = process.gateKey()}));
    ArenaPlayer weak(addClient({.scon = process.scon, .gateKey = process.gateKey()}));
    strong.client.role.setToken(tokens[0]);
    weak.client.role.setToken(tokens[1]);
    const auto logInBoth = [&] {
        for (ArenaPlayer* player : {&strong, &weak}) {
            player->heard.clear();
            player->client.connect();
            until([&] { return player->hasHeard("SJJCBaseInfo"); });
        }
    };
    logInBoth();

    for (int round = 0; round < 8; ++round) {
        strong.heard.clear();
        for (int time = 0; time < 3; ++time) {
            weak.client.net.sendProtocol(jjc::CBuyChallenge{});
            strong.client.net.sendProtocol(jjc::CBuyChallenge{});
            strong.client.net.sendProtocol(jjc::CUpdateJJCFighter{.num = 1});
            strong.client.net.sendProtocol(jjc::CJJCFight{.roleId = weak.id()});
        }
        until([&] { return strong.hasHeard("SJJCFight"); });
        std::this_thread::sleep_for(std::chrono::microseconds(300 * round));
        strong.client.net.close();
        weak.client.net.close();
        process.killAndRestart();
        logInBoth();

        const auto day = strong.last<jjc::SJJCBaseInfo>();
        const int wins = day.winNum - 98;
        const auto paidFor = [](int times) { return 5 * times * (times + 1) / 2; };
        EXPECT_GT(wins, round) << "what was told is kept";
        EXPECT_EQ(day.challengeNum, 15 + day.buyChallengeNum - wins);
        EXPECT_EQ(strong.info().yuanbao,
                  20'000 - paidFor(day.buyChallengeNum) - paidFor(day.flashPrice / 5 - 1));
        EXPECT_EQ(strong.info().reputation, 70 * wins);
        EXPECT_EQ(weak.info().honour, kHonour - 2 * wins);
        EXPECT_EQ(weak.info().yuanbao,
                  20'000 - paidFor(weak.last<jjc::SJJCBaseInfo>().buyChallengeNum));
        EXPECT_EQ(std::pair(strong.info().rank, weak.info().rank), std::pair(301, 302));
    }
}

class KilledRewards : public SessionTest {
protected:
    // Three hours ago, so that a room opened now is over when the killed server first runs.
    KilledRewards() : SessionTest({.headStart = true, .time = std::time(nullptr) - 3 * 3600}) {}
};

TEST_F(KilledRewards, ATrainingAClaimAndEachTitlesGiftArePaidOnce)
{
    BareClient& first = addPlayer("มะลิ");
    first.net.sendProtocol(camp::CCreateRoom{});
    awaitEcho(first);
    const role::RoleInfo before = first.role.getSelf().getInfo();
    first.net.close();
    server.stop();

    ServerProcess process(server.dataFolder());
    BareClient& player = addClient({.scon = process.scon, .gateKey = process.gateKey()});
    player.role.setToken(first.role.getToken());
    std::optional<achievement::SAchvTitle> title;
    player.net.addObserver<achievement::SAchvTitle>([&](const auto& state) { title = state; });
    logIn(player); // the server tells the title on the way

    // Where each kill falls is left to chance.
    for (int round = 0; title->titleId != 20008 || !title->getReward; ++round) {
        ASSERT_LT(round, 20);
        const int titleId = std::exchange(title, std::nullopt)->titleId;
        player.net.sendProtocol(achievement::CGetAchvReward{.achvId = 10034});
        player.net.sendProtocol(achievement::CGetTitleReward{.titleId = titleId});
        player.net.sendProtocol(achievement::CTitleUp{});
        player.net.sendProtocol(achievement::CTitleUp{});
        until([&] { return title.has_value(); });
        player.net.close();
        process.killAndRestart();
        logIn(player);
    }
    const role::RoleInfo& after = player.role.getSelf().getInfo();
    EXPECT_EQ(title->allAchv, 800);
    EXPECT_EQ(after.yuanbao, before.yuanbao + 3);
    EXPECT_EQ(after.money, before.money + 1'580'000);
    EXPECT_EQ(after.exp, before.exp + 8640);
}

TEST(ServerProgram, ClosesItsSaveHoweverOftenItIsToldToEnd)
{
    EXPECT_EQ(ServerProcess().terminate(), 0);
}

TEST(ServerProgram, TakesAnyWholeNumberOfTheUnitsAsAClockShift)
{
    for (const auto& [time, isTaken] : std::map<std::string, bool>{
             {"82524s", true}, {"7d", true}, {"7", false}, {"7w", false}, {"-7d", false}}) {
        const std::string command = NIMBREL_BUILD_DIR "/bin/nimbrel-server --data /dev/null "
                                                      "--cfg /dev/null 2>/dev/null --clock-shift ";
        const int status = std::system((command + time).c_str());
        EXPECT_EQ(WEXITSTATUS(status), isTaken ? 1 : 2) << time << ": 1 is for the missing tables";
    }
}

} // namespace
