#include "support/session/test_server.h"

#include "support/files/game_config.h"

#include <stdexcept>

TestServer::TestServer(server::Options options) : mOptions(std::move(options))
{
    mOptions.dataFolder = mFolder.path();
    mOptions.cheapHashes = true;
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

void TestServer::start()
{
    mServer = server::Server::start(gameConfig(), mOptions);
    if (!mServer)
        throw std::runtime_error("the game server did not start");
    mOptions.gatePort = mServer->gatePort();
    mOptions.httpPort = mServer->httpPort();
}
