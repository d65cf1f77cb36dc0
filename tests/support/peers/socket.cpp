#include "support/peers/socket.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>
#include <utility>

namespace {

sockaddr_in loopback(std::uint16_t port)
{
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(port);
    return address;
}

int withoutDelay(int descriptor)
{
    const int on = 1;
    setsockopt(descriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    return descriptor;
}

} // namespace

Socket::Socket(Socket&& other) noexcept : mDescriptor(std::exchange(other.mDescriptor, -1)) {}

Socket& Socket::operator=(Socket&& other) noexcept
{
    close();
    mDescriptor = std::exchange(other.mDescriptor, -1);
    return *this;
}

Socket Socket::listen()
{
    Socket socket = dead();
    ::listen(socket.mDescriptor, SOMAXCONN);
    return socket;
}

Socket Socket::dead()
{
    Socket socket(::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0));
    const int on = 1;
    setsockopt(socket.mDescriptor, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    const sockaddr_in address = loopback(0);
    if (bind(socket.mDescriptor, reinterpret_cast<const sockaddr*>(&address), sizeof address) != 0)
        socket.close();
    return socket;
}

Socket Socket::connect(std::uint16_t port)
{
    Socket socket(withoutDelay(::socket(AF_INET, SOCK_STREAM, 0)));
    const sockaddr_in to = loopback(port);
    if (::connect(socket.mDescriptor, reinterpret_cast<const sockaddr*>(&to), sizeof to) != 0)
        socket.close();
    return socket;
}

Socket Socket::accept() const
{
    return Socket(withoutDelay(::accept(mDescriptor, nullptr, nullptr)));
}

std::uint16_t Socket::port() const
{
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getsockname(mDescriptor, reinterpret_cast<sockaddr*>(&address), &size);
    return ntohs(address.sin_port);
}

std::string Socket::read()
{
    char bytes[16 * 1024];
    const ssize_t size = recv(mDescriptor, bytes, sizeof bytes, MSG_DONTWAIT);
    if (size > 0)
        return std::string(bytes, size);
    if (size == 0 || errno != EAGAIN)
        close();
    return {};
}

void Socket::write(std::string_view bytes) const
{
    ::send(mDescriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL);
}

void Socket::close()
{
    if (isOpen())
        ::close(std::exchange(mDescriptor, -1));
}

bool pumpUntil(const std::function<void()>& step, const std::function<bool()>& isDone)
{
    using namespace std::chrono_literals;
    // Only a hang may reach it, not password hashes on a busy machine.
    const auto deadline = std::chrono::steady_clock::now() + 5min;
    while (!isDone()) {
        if (std::chrono::steady_clock::now() > deadline)
            return false;
        step();
        std::this_thread::sleep_for(100us);
    }
    return true;
}
