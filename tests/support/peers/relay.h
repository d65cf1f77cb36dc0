#pragma once

#include "support/peers/socket.h"

#include <optional>

// Stands between a client and its gate: records one connection, and can damage or cut it.
class Relay {
public:
    // One direction of the present connection.
    struct Stream {
        std::string recording;
        std::optional<std::size_t> changedByte; // by its place in the recording; once
        // The connection is lost with the first byte beyond these: at 0 with the next message.
        std::optional<std::size_t> bytesLeft;
    };

    explicit Relay(std::uint16_t gatePort) : mGatePort(gatePort) {}

    std::uint16_t port() const { return mListener.port(); }
    void poll();
    void cut();

    Stream toGate;
    Stream toClient;

private:
    std::uint16_t mGatePort;
    Socket mListener = Socket::listen();
    Socket mClient;
    Socket mGate;
};
