#include "support/peers/scripted_gate.h"

#include "protocols/gate/messages.h"

void ScriptedGate::poll()
{
    if (Socket caller = mListener.accept(); caller.isOpen()) {
        mSocket = std::move(caller);
        mChannel = {};
        mReceived.clear();
        if (!isSilent)
            send(gate::Challenge{});
    }
    mChannel.feed(mSocket.read());
    while (const auto packet = mChannel.next()) {
        mReceived.push_back(*packet);
        if (!isSilent)
            answer(*packet);
    }
}

void ScriptedGate::answer(const protocols::Packet& packet)
{
    if (packet.type == gate::ChallengeType) {
        send(gate::Pubkey{.version = gate::kVersion,
                          .semkeyLen = wire::kAnswerLength,
                          .key = mOffer.signedKey()});
    } else if (packet.type == gate::SemkeyType) {
        send(gate::SemkeyOk{});
        mChannel.startCrypto(mOffer.accept(received<gate::Semkey>().back().key).value());
    }
}
