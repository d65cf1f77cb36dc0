#include "support/peers/relay.h"

#include <algorithm>

namespace {

// False when the connection is to be lost.
bool pass(Socket& from, Relay::Stream& stream, const Socket& to)
{
    std::string bytes = from.read();
    const bool holds = bytes.size() <= stream.bytesLeft.value_or(bytes.size());
    if (stream.bytesLeft) {
        bytes.resize(std::min(bytes.size(), *stream.bytesLeft));
        *stream.bytesLeft -= bytes.size();
    }

    const std::size_t passed = stream.recording.size();
    stream.recording += bytes;
    if (stream.changedByte && *stream.changedByte < stream.recording.size()) {
        stream.recording[*stream.changedByte] ^= 1;
        stream.changedByte.reset();
    }
    to.write(stream.recording.substr(passed));
    return holds;
}

} // namespace

void Relay::poll()
{
    if (Socket caller = mListener.accept(); caller.isOpen()) {
        mClient = std::move(caller);
        mGate = Socket::connect(mGatePort);
        toGate.recording.clear();
        toClient.recording.clear();
    }
    const bool holds = pass(mClient, toGate, mGate) && pass(mGate, toClient, mClient);
    if (!holds || !mClient.isOpen() || !mGate.isOpen())
        cut();
}

void Relay::cut()
{
    mClient.close();
    mGate.close();
    toGate.bytesLeft.reset();
    toClient.bytesLeft.reset();
}
