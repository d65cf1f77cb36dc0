#pragma once

#include "native/tcp_stream.h"
#include "protocols/packet.h"

#include <functional>
#include <memory>
#include <optional>

namespace native {

// The one connection to a gate: its socket, its session key and its cipher. It never waits;
// `poll` moves it on once a frame.
class GateConnection {
public:
    // Why a connection ended that nobody here had closed.
    enum class Loss { Dropped, Untrusted };

    // `pinnedKey` is the public key, in hexadecimal, with which every true gate signs its offer.
    explicit GateConnection(std::string pinnedKey);
    ~GateConnection();

    // Replaces any earlier connection. A later `poll` tells `answer` whether the new one stands,
    // unless it has been closed or replaced by then.
    void reconnectToGate(const std::string& host, std::uint16_t port,
                         std::function<void(bool connected)> answer);
    void closeSocket();

    // A connection never goes on in the plain, so this ends it together with its key.
    void stopCrypto() { closeSocket(); }

    // Takes the gate's offer and fills `semkey` with the answer. False when the pinned key has not
    // signed the offer: then there is no session key and nothing to send.
    bool setEncryptKey(int semkeyLen, const protocols::Bytes& key, protocols::Bytes& semkey);

    // Encrypts all later traffic. False when there is no session key.
    bool startCrypto();

    bool isConnected() const { return mConnected; }
    bool isEncrypted() const;

    void poll();
    void send(const protocols::Packet& packet);

    // One packet at a time, because its handler may switch the cipher on for the next.
    std::optional<protocols::Packet> receive();

    // Answers once, and only after all that arrived before the loss has been received.
    std::optional<Loss> takeLoss();

private:
    struct Session;

    void lose(Loss loss);

    std::string mPinnedKey;
    TcpStream mStream;
    std::unique_ptr<Session> mSession;
    std::function<void(bool)> mAnswer;
    std::optional<Loss> mLoss;
    bool mConnected = false;
};

} // namespace native
