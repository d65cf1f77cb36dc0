#include "server/server.h"

#include "base/files.h"
#include "base/log.h"
#include "server/features.h"
#include "server/http/account_service.h"
#include "server/http/files.h"
#include "server/progress.h"
#include "server/router.h"
#include "server/transport/connections.h"

#include <boost/asio/io_context.hpp>
#include <boost/asio/signal_set.hpp>
#include <boost/asio/steady_timer.hpp>

#include <signal.h>

namespace server {
namespace {

namespace asio = boost::asio;
using boost::system::error_code;

// Accepts connections on one port of the loopback address.
class Listener {
public:
    Listener(asio::io_context& context, int port, std::function<void(Socket)> serve)
        : mAcceptor(context, {asio::ip::address_v4::loopback(), static_cast<std::uint16_t>(port)}),
          mPause(context), mServe(std::move(serve))
    {
        accept();
    }

    int port() const { return mAcceptor.local_endpoint().port(); }

private:
    void accept()
    {
        mAcceptor.async_accept([this](error_code error, Socket socket) {
            if (!error)
                mServe(std::move(socket));
            // Out of descriptors, trying again at once would only spin.
            mPause.expires_after(std::chrono::milliseconds(error ? 100 : 0));
            mPause.async_wait([this](error_code) { accept(); });
        });
    }

    asio::ip::tcp::acceptor mAcceptor;
    asio::steady_timer mPause;
    std::function<void(Socket)> mServe;
};

void publish(const std::filesystem::path& file, std::string_view content)
{
    if (!writePrivateFile(file, content))
        throw std::runtime_error(file.string() + " cannot be written");
}

wire::Key identityIn(const std::filesystem::path& folder)
{
    const std::filesystem::path file = folder / "identity.key";
    if (!std::filesystem::exists(file))
        publish(file, wire::toHex(wire::randomKey()) + '\n');
    if (const auto identity = wire::keyFromHex(readFile(file).value_or("")))
        return *identity;
    throw std::runtime_error(file.string() + " holds no key");
}

class LoopbackServer : public Server {
public:
    LoopbackServer(const cfg::Config& config, const Options& options)
        : mGame(config, options, identityIn(options.dataFolder)),
          mGate(mContext, options.gatePort,
                [this](Socket socket) {
                    serveGateConnection(std::move(socket), mGame, mRouter, mHashes);
                }),
          mHttp(mContext, options.httpPort, [this](Socket socket) {
              serveHttpConnection(std::move(socket),
                                  std::bind_front(&LoopbackServer::serveHttp, this));
          })
    {
        callFeatures(&Feature::addRoutes, mRouter);
        mGame.step([this] { rateSavedRoles(mGame); });
        settleEverySecond();

        publish(options.dataFolder / "gate.pub", wire::toHex(publicKey()) + '\n');
        publish(options.dataFolder / "scon.lua", serverList(gatePort(), httpPort()));
    }

    void poll() override { mContext.poll(); }

    void run() override
    {
        asio::signal_set endings(mContext, SIGINT, SIGTERM, SIGHUP);
        endings.async_wait([this](error_code, int) { mContext.stop(); });
        mContext.run();

        // Ctrl-C at ./run brings a second signal, which must not kill it while it closes the save.
        sigset_t all;
        sigfillset(&all);
        pthread_sigmask(SIG_BLOCK, &all, nullptr);
    }

    int gatePort() const override { return mGate.port(); }
    int httpPort() const override { return mHttp.port(); }
    wire::Key publicKey() const override { return wire::publicKeyOf(mGame.identity); }

    void setTime(std::int64_t time) override
    {
        mGame.clock.set(time);
        mGame.step([this] {
            settleAll(mGame);
            for (const protocols::RoleId id : mGame.connectedRoles())
                saveAndTell(mGame, mGame.roles[id]);
        });
    }

    bool act(const std::function<void(Game&)>& work) override
    {
        return mGame.step([&] { work(mGame); });
    }

private:
    void settleEverySecond()
    {
        mGame.step([this] { settleAll(mGame); });
        mSecond.expires_after(std::chrono::seconds(1));
        mSecond.async_wait([this](error_code error) {
            if (!error)
                settleEverySecond();
        });
    }

    void serveHttp(const HttpRequest& request, HttpAnswer answer)
    {
        if (!request.isPost)
            answer(serveFile(request.path, gatePort(), httpPort()));
        else if (setsPassword(request))
            mHashes.add([=, this] { answer(serveAccount(mGame, request)); });
        else
            answer(serveAccount(mGame, request));
    }

    // The context owns the connections, so it must go before what they work on.
    Game mGame;
    Router mRouter;
    asio::io_context mContext;
    HashQueue mHashes{mContext};
    asio::steady_timer mSecond{mContext};
    Listener mGate;
    Listener mHttp;
};

} // namespace

std::unique_ptr<Server> Server::start(const cfg::Config& config, Options options)
{
    try {
        return std::make_unique<LoopbackServer>(config, options);
    } catch (const std::runtime_error& error) {
        logError("the server cannot start: {}", error.what());
        return nullptr;
    }
}

} // namespace server
