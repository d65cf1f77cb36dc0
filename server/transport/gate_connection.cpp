#include "server/transport/connections.h"

#include "server/session.h"

#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/write.hpp>

namespace server {
namespace {

namespace asio = boost::asio;
using boost::system::error_code;

constexpr auto kLongestSilence = std::chrono::seconds(90);
constexpr auto kTimeToHangUp = std::chrono::seconds(5);

class GateConnection : public std::enable_shared_from_this<GateConnection> {
public:
    GateConnection(Socket socket, Game& game, const Router& router)
        : mSocket(std::move(socket)), mDeadline(mSocket.get_executor()),
          mSession(game, router, [this] { writeSoon(); })
    {
    }

    void start()
    {
        error_code ignored;
        mSocket.set_option(asio::ip::tcp::no_delay(true), ignored);
        closeAfter(kLongestSilence);
        mSession.send(gate::Challenge{});
        read();
    }

private:
    void read()
    {
        mSocket.async_read_some(asio::buffer(mReceived),
                                [self = shared_from_this()](error_code error, std::size_t size) {
                                    error ? self->close() : self->onRead(size);
                                });
    }

    void onRead(std::size_t size)
    {
        if (mSession.stage != Stage::Ended)
            closeAfter(kLongestSilence);
        mSession.receive({mReceived.data(), size});

        // Whoever does not take the answers is not listened to, or they would pile up here.
        mIsReadingHeld = !mSending.empty();
        if (!mIsReadingHeld)
            read();
    }

    // Not at once: the transaction that produced the output is still open.
    void writeSoon()
    {
        asio::post(mSocket.get_executor(), [self = shared_from_this()] { self->write(); });
    }

    void write()
    {
        if (!mSending.empty())
            return;
        mSending = mSession.takeOutput();
        if (!mSending.empty())
            asio::async_write(mSocket, asio::buffer(mSending),
                              [self = shared_from_this()](error_code error, std::size_t) {
                                  error ? self->close() : self->onWritten();
                              });
        else if (mSession.stage == Stage::Ended)
            hangUp();
    }

    void onWritten()
    {
        mSending.clear();
        write();
        if (std::exchange(mIsReadingHeld, false))
            read();
    }

    // Closing with unread input would reset the line and could take the last answer with it.
    void hangUp()
    {
        error_code error;
        mSocket.shutdown(Socket::shutdown_send, error);
        error ? close() : closeAfter(kTimeToHangUp);
    }

    void closeAfter(std::chrono::seconds wait)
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
        mSession.stage = Stage::Ended;
        mSocket.close(ignored);
        mDeadline.cancel();
    }

    Socket mSocket;
    asio::steady_timer mDeadline;
    Session mSession;
    std::array<char, 16 * 1024> mReceived;
    std::string mSending;
    bool mIsReadingHeld = false;
};

} // namespace

void serveGateConnection(Socket socket, Game& game, const Router& router)
{
    std::make_shared<GateConnection>(std::move(socket), game, router)->start();
}

} // namespace server
