#include "native/tcp_stream.h"

#include "base/log.h"

#include <array>
#include <boost/asio/connect.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>

namespace native {

namespace asio = boost::asio;
using asio::ip::tcp;
using boost::system::error_code;
using Clock = std::chrono::steady_clock;

namespace {
// A peer that leaves this much unread has stopped reading.
constexpr std::size_t kMaxUnsentBytes = 8 << 20;
} // namespace

struct TcpStream::State {
    // The context outlives single connections: its end would wait for a name look-up that hangs.
    asio::io_context context;
    tcp::resolver resolver{context};
    tcp::socket socket{context};
    unsigned closings = 0; // tells a late handler that its connection has been given up
    Status status = Status::Closed;
    std::string name;
    Clock::time_point deadline;
    std::string unsent;
    std::array<char, 64 << 10> arrived;

    void close()
    {
        ++closings;
        status = Status::Closed;
        unsent.clear();
        resolver.cancel();
        error_code ignored;
        socket.close(ignored);
    }

    void fail(const error_code& cause)
    {
        if (cause != asio::error::eof)
            logWarning("gate {}: {}", name, cause.message());
        close();
    }

    template <class Endpoints>
    void dial(const Endpoints& endpoints)
    {
        asio::async_connect(socket, endpoints, [this, at = closings](error_code error, auto&&) {
            if (at != closings)
                return;
            if (!error)
                socket.non_blocking(true, error);
            if (!error)
                socket.set_option(tcp::no_delay(true), error);
            if (error)
                fail(error);
            else
                status = Status::Open;
        });
    }

    void lookUpAndDial(const std::string& host, std::uint16_t port)
    {
        const auto found = [this, at = closings](error_code error, const auto& endpoints) {
            if (at != closings)
                return;
            if (error)
                fail(error);
            else
                dial(endpoints);
        };
        resolver.async_resolve(host, std::to_string(port), found);
    }

    void flush()
    {
        while (status == Status::Open && !unsent.empty()) {
            error_code error;
            unsent.erase(0, socket.write_some(asio::buffer(unsent), error));
            if (error == asio::error::would_block)
                break;
            // The peer's last words may still be unread: `read` delivers them and finds the end.
            if (error)
                unsent.clear();
        }
        if (unsent.size() > kMaxUnsentBytes)
            fail(asio::error::no_buffer_space);
    }
};

TcpStream::TcpStream() : mState(std::make_unique<State>()) {}

TcpStream::~TcpStream() = default;

void TcpStream::open(const std::string& host, std::uint16_t port, std::chrono::milliseconds timeOut)
{
    close();
    mState->status = Status::Connecting;
    mState->name = host + ':' + std::to_string(port);
    mState->deadline = Clock::now() + timeOut;

    error_code notNumeric;
    const auto address = asio::ip::make_address(host, notNumeric);
    if (notNumeric)
        mState->lookUpAndDial(host, port);
    else
        mState->dial(std::vector{tcp::endpoint(address, port)});
}

void TcpStream::close()
{
    mState->close();
}

TcpStream::Status TcpStream::status() const
{
    return mState->status;
}

void TcpStream::poll()
{
    if (mState->status == Status::Connecting) {
        mState->context.restart();
        mState->context.poll();
    }
    if (mState->status == Status::Connecting && Clock::now() >= mState->deadline)
        mState->fail(asio::error::timed_out);
    mState->flush();
}

void TcpStream::write(std::string_view bytes)
{
    if (mState->status != Status::Open)
        return;
    mState->unsent += bytes;
    mState->flush();
}

std::string_view TcpStream::read()
{
    if (mState->status != Status::Open)
        return {};
    error_code error;
    const std::size_t size = mState->socket.read_some(asio::buffer(mState->arrived), error);
    if (error && error != asio::error::would_block)
        mState->fail(error);
    return {mState->arrived.data(), size};
}

} // namespace native
