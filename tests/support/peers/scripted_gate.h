#pragma once

#include "protocols/codec.h"
#include "support/peers/socket.h"
#include "wire/channel.h"

// A gate that does the key exchange by itself, notes all it receives, and says only what the test
// has it say: for what the game server would never do.
class ScriptedGate {
public:
    std::uint16_t port() const { return mListener.port(); }
    std::string pinnedKey() const { return wire::toHex(wire::publicKeyOf(mIdentity)); }

    bool isSilent = false; // takes connections and starts no key exchange

    void poll();
    bool isConnected() const { return mSocket.isOpen(); }
    void hangUp() { mSocket.close(); }

    template <class M>
    void send(const M& message)
    {
        sendPacket(protocols::encode(message));
    }
    void sendPacket(const protocols::Packet& packet) { mSocket.write(mChannel.pack(packet)); }

    // Of the present connection.
    template <class M>
    std::vector<M> received() const
    {
        std::vector<M> messages;
        for (const protocols::Packet& packet : mReceived)
            if (packet.type == M::getType())
                messages.push_back(protocols::decode<M>(packet.body).value());
        return messages;
    }

private:
    void answer(const protocols::Packet& packet);

    wire::Key mIdentity = wire::randomKey();
    wire::KeyOffer mOffer{mIdentity};
    Socket mListener = Socket::listen();
    Socket mSocket;
    wire::Channel mChannel;
    std::vector<protocols::Packet> mReceived;
};
