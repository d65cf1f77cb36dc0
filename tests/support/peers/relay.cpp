#include "support/peers/relay.h"

namespace {

void pass(Socket& from, Relay::Stream& stream, const Socket& to)
{
    const std::size_t passed = stream.recording.size();
    stream.recording += from.read();
    if (stream.changedByte && *stream.changedByte < stream.recording.size()) {
        stream.recording[*stream.changedByte] ^= 1;
        stream.changedByte.reset();
    }
    to.write(stream.recording.substr(passed));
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
    pass(mClient, toGate, mGate);
    pass(mGate, toClient, mClient);
    if (!mClient.isOpen() || !mGate.isOpen())
        cut();
}

void Relay::cut()
{
    mClient.close();
    mGate.close();
}
