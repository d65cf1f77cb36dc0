#include "base/files.h"
#include "fighting_client.h"
#include "support/files/temp_folder.h"
#include "support/peers/socket.h"

#include <gtest/gtest.h>

#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>

namespace {

// The server as the program that it is, so that it can be killed for real.
class ServerProcess {
public:
    ServerProcess()
    {
        start();
        scon = auth::parseServerConfig(readFile(mData.path() / "scon.lua").value()).value();
        mGatePort = std::to_string(scon.serverlist.front().gate.front().port);
    }
    ~ServerProcess() { kill(); }

    std::string gateKey() const { return readFile(mData.path() / "gate.pub").value(); }

    void killAndRestart()
    {
        kill();
        start();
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
    std::string mGatePort = "0";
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
        client.auth.update(60); // or it would give up on a line that never stands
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

} // namespace
