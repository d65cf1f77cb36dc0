#pragma once

#include "protocols/packet.h"
#include "wire/keys.h"

namespace wire {

// One end of a connection, without the socket: packets in, bytes out, and the other way round.
// A packet on the wire is its length in four bytes, then the type in two and the body, both sealed
// once encryption is on.
class Channel {
public:
    enum class Fault { None, Malformed, Forged };

    Channel();
    Channel(Channel&&) noexcept;
    Channel& operator=(Channel&&) noexcept;
    ~Channel();

    // Every packet packed or taken from now on is encrypted, also one that is fed already.
    void startCrypto(const SessionKeys& keys);
    bool isEncrypted() const { return mCipher != nullptr; }

    // The bytes to send. They must all be sent, in the order packed.
    std::string pack(const protocols::Packet& packet);

    void feed(std::string_view received);

    // The next whole packet. Handle each before taking another: it may switch encryption on.
    std::optional<protocols::Packet> next();

    // After a fault no more packets come, and the connection must end.
    Fault fault() const { return mFault; }

private:
    class Cipher;

    std::unique_ptr<Cipher> mCipher;
    std::string mReceived;
    std::size_t mTaken = 0;
    Fault mFault = Fault::None;
};

} // namespace wire
