#pragma once

#include <chrono>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

namespace native {

// One TCP connection at a time that never makes its caller wait: it connects in the background,
// and what the system does not take at once goes out with a later `poll`.
class TcpStream {
public:
    enum class Status { Connecting, Open, Closed };

    TcpStream();
    ~TcpStream();

    // Drops the present connection with all that it has not sent, and opens a new one.
    void open(const std::string& host, std::uint16_t port, std::chrono::milliseconds timeOut);
    void close();

    Status status() const;

    // Continues connecting and writing.
    void poll();

    void write(std::string_view bytes);

    // What has arrived, at most one buffer of it; valid until the next call.
    std::string_view read();

private:
    struct State;
    std::unique_ptr<State> mState;
};

} // namespace native
