#include "support/session/test_server.h"

#include "server/game.h"
#include "server/progress.h"
#include "support/files/game_config.h"

#include <stdexcept>

TestServer::TestServer(server::Options options) : mOptions(std::move(options))
{
    mOptions.dataFolder = mFolder.path();
    mOptions.gatePort = mHeldGate.port();
    mOptions.httpPort = mHeldHttp.port();
    mOptions.cheapHashes = true;
    mOptions.longestSilence = kPatience;
    mOptions.time = mOptions.time.value_or(kStartTime);
    start();
}

void TestServer::poll()
{
    if (mServer && !mFrozen)
        mServer->poll();
}

void TestServer::passTime(std::int64_t seconds)
{
    *mOptions.time += seconds;
    if (mServer)
        mServer->setTime(now());
}

bool TestServer::changeRole(protocols::RoleId id,
                            const std::function<void(role::RoleInfo&)>& change)
{
    return mServer->act([&](server::Game& game) {
        server::Role& role = game.roles[id];
        change(currentInfo(game, role));
        saveAndTell(game, role);
    });
}

std::optional<fight::ReportId> TestServer::startFight(protocols::RoleId id,
                                                      const server::FightOrder& order)
{
    std::optional<fight::ReportId> report;
    return mServer->act([&](server::Game& game) { report = startOrderedFight(game, id, order); })
               ? report
               : std::nullopt;
}

void TestServer::start()
{
    mServer = server::Server::start(gameConfig(), mOptions);
    if (!mServer)
        throw std::runtime_error("the game server did not start");
}
