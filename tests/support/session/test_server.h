#pragma once

#include "server/server.h"
#include "support/files/temp_folder.h"

// The real game server in the test's own process, on ports of the system's choice.
class TestServer {
public:
    explicit TestServer(server::Options options = {});

    void poll();

    // As if it were killed; `start` brings it back with its data and its ports.
    void stop() { mServer.reset(); }
    void start();
    // As if its process were stopped: its sockets stay open, and nothing is answered.
    void setFrozen(bool frozen) { mFrozen = frozen; }

    std::uint16_t gatePort() const { return mOptions.gatePort; }
    std::uint16_t httpPort() const { return mOptions.httpPort; }
    const std::filesystem::path& dataFolder() const { return mFolder.path(); }
    std::filesystem::path sconFile() const { return dataFolder() / "scon.lua"; }
    std::filesystem::path gateKeyFile() const { return dataFolder() / "gate.pub"; }

private:
    TempFolder mFolder;
    server::Options mOptions;
    std::unique_ptr<server::Server> mServer;
    bool mFrozen = false;
};
