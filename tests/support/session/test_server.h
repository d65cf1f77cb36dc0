#pragma once

#include "server/server.h"
#include "support/files/temp_folder.h"
#include "support/peers/socket.h"
#include "support/session/fight_order.h"

// The game server in the test's own process, on ports of the system's choice. Its clock
// stands still until the test moves it, so no midnight falls into a test by chance.
class TestServer {
public:
    static constexpr std::int64_t kStartTime = 1'893'553'200; // a Wednesday, 10:00 in its zone
    // How long it bears with silent clients and with strangers, whom a slow machine makes slower.
    static constexpr std::chrono::hours kPatience{1};

    explicit TestServer(server::Options options = {});

    void poll();

    // As if it were killed; `start` brings it back with its data and its ports.
    void stop() { mServer.reset(); }
    void start();
    // As if its process were stopped: its sockets stay open, and nothing is answered.
    void setFrozen(bool frozen) { mFrozen = frozen; }

    // `act` of the running server.
    server::Server* operator->() { return mServer.get(); }

    // Stores the change and tells it to the role's client. False when there is no such role.
    bool changeRole(protocols::RoleId id, const std::function<void(role::RoleInfo&)>& change);
    // As `startOrderedFight`.
    std::optional<fight::ReportId> startFight(protocols::RoleId id,
                                              const server::FightOrder& order);

    std::int64_t now() const { return *mOptions.time; }
    // Also while it is stopped.
    void passTime(std::int64_t seconds);

    std::uint16_t gatePort() const { return mOptions.gatePort; }
    std::uint16_t httpPort() const { return mOptions.httpPort; }
    const std::filesystem::path& dataFolder() const { return mFolder.path(); }
    std::filesystem::path sconFile() const { return dataFolder() / "scon.lua"; }
    std::filesystem::path gateKeyFile() const { return dataFolder() / "gate.pub"; }

private:
    TempFolder mFolder;
    // While the server is stopped, nothing else on this machine may get its ports.
    const Socket mHeldGate = Socket::dead();
    const Socket mHeldHttp = Socket::dead();
    server::Options mOptions;
    std::unique_ptr<server::Server> mServer;
    bool mFrozen = false;
};
