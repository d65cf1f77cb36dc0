#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

// A loopback socket that never waits, for the peers that tests play themselves.
class Socket {
public:
    Socket() = default;
    Socket(Socket&& other) noexcept;
    Socket& operator=(Socket&& other) noexcept;
    ~Socket() { close(); }

    // On a port of the system's choice.
    static Socket listen();
    // Holds a port: every connection is refused, and only a server that asks for that very port
    // gets it.
    static Socket dead();
    static Socket connect(std::uint16_t port);

    // Not open when nobody is waiting.
    Socket accept() const;

    bool isOpen() const { return mDescriptor >= 0; }
    int descriptor() const { return mDescriptor; }
    std::uint16_t port() const;

    // What has arrived. The socket closes itself when it finds the end.
    std::string read();
    void write(std::string_view bytes) const;
    void close();

private:
    explicit Socket(int descriptor) : mDescriptor(descriptor) {}

    int mDescriptor = -1;
};

// Repeats `step` until `isDone`; false when five minutes were not enough.
[[nodiscard]] bool pumpUntil(const std::function<void()>& step,
                             const std::function<bool()>& isDone);
