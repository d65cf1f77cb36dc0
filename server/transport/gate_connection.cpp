#include "server/transport/connections.h"

#include "server/session.h"

#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>

namespace server {
namespace {

namespace asio = boost::asio;
using boost::system::error_code;

constexpr auto kTimeToHangUp = std::chrono::seconds(5);

// Takes turns: one answer is written before the next message is looked at. So a peer that floods
// holds nobody up, and one that does not take its answers cannot make them pile up here.
class GateConnection : public std::enable_shared_from_this<GateConnection> {
public:
    GateConnection(Socket socket, Game& game, const Router& router, HashQueue& hashes)
        : mSocket(std::move(socket)), mDeadline(mSocket.get_executor()), mHashes(hashes),
          mLongestSilence(game.options.longestSilence),
          mSession(game, router, [this] { advanceSoon(); })
    {
    }

    void start()
    {
        error_code ignored;
        mSocket.set_option(asio::ip::tcp::no_delay(true), ignored);
        closeAfter(mLongestSilence);
        mSession.send(gate::Challenge{});
    }

private:
    // Not at once: the transaction that produced the output is still open.
    void advanceSoon()
    {
        asio::post(mSocket.get_executor(), [self = shared_from_this()] { self->advance(); });
    }

    void advance()
    {
        if (mIsBusy)
            return;
        mSession.proceed();
        mSending = mSession.takeOutput();
        if (!mSending.empty())
            return write();
        if (mSession.isWaitingForHash())
            return awaitHashTurn();
        if (mSession.phase == Phase::Ended)
            hangUp();
        read();
    }

    void write()
    {
        mIsBusy = true;
        asio::async_write(mSocket, asio::buffer(mSending),
                          [self = shared_from_this()](error_code error, std::size_t) {
                              error ? self->close() : self->goOn();
                          });
    }

    void awaitHashTurn()
    {
        mIsBusy = true;
        mHashes.add([self = shared_from_this()] {
            self->mSession.takeHashTurn();
            self->goOn();
        });
    }

    void goOn()
    {
        mIsBusy = false;
        advance();
    }

    void read()
    {
        if (std::exchange(mIsReading, true))
            return;
        mSocket.async_read_some(asio::buffer(mReceived),
                                [self = shared_from_this()](error_code error, std::size_t size) {
                                    error ? self->close() : self->onRead(size);
                                });
    }

    void onRead(std::size_t size)
    {
        mIsReading = false;
        // A stranger cannot keep a place by trickling bytes.
        if (mSession.phase >= Phase::LoggedIn && mSession.phase != Phase::Ended)
            closeAfter(mLongestSilence);
        mSession.receive({mReceived.data(), size});
        advance();
    }

    // Closing with unread input would reset the connection and could take the last answer with it.
    void hangUp()
    {
        if (std::exchange(mHasHungUp, true))
            return;
        error_code error;
        mSocket.shutdown(Socket::shutdown_send, error);
        error ? close() : closeAfter(kTimeToHangUp);
    }

    void closeAfter(std::chrono::milliseconds wait)
    {
        mDeadline.expires_after(wait);
        mDeadline.async_wait([self = shared_from_this()](error_code error) {
            if (!error)
                self->close();
        });
    }

    void close()
    {
        error_code ignored;
        mSession.phase = Phase::Ended;
        mSocket.close(ignored);
        mDeadline.cancel();
    }

    Socket mSocket;
    asio::steady_timer mDeadline;
    HashQueue& mHashes;
    std::chrono::milliseconds mLongestSilence;
    Session mSession;
    std::array<char, 16 * 1024> mReceived;
    std::string mSending;
    bool mIsBusy = false; // with writing, or waiting for a hash's turn
    bool mIsReading = false;
    bool mHasHungUp = false;
};

} // namespace

void serveGateConnection(Socket socket, Game& game, const Router& router, HashQueue& hashes)
{
    std::make_shared<GateConnection>(std::move(socket), game, router, hashes)->start();
}

} // namespace server
