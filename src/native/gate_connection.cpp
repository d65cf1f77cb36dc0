/*
 * Moves packets between a socket stream and a channel that frames them and, once it has keys,
 * encrypts them. reconnectToGate starts the dialling, poll reports its outcome, and from then on
 * send and receive work for as long as mConnected holds. setEncryptKey has to succeed before
 * startCrypto, which uses up the keys it left. Closing resets the session, so no key or half-read
 * frame reaches the next connection.
 */
#include "native/gate_connection.h"

#include "base/log.h"
#include "wire/channel.h"

#include <utility>

namespace native {
namespace {

// A gate that takes longer leaves its turn to the line's next one.
constexpr std::chrono::seconds kDialTime{5};

} // namespace

struct GateConnection::Session {
    wire::Channel channel;
    std::optional<wire::SessionKeys> keys; // from the answer to the offer until the cipher is on
};

GateConnection::GateConnection(std::string pinnedKey)
    : mPinnedKey(std::move(pinnedKey)), mSession(std::make_unique<Session>())
{
}

GateConnection::~GateConnection() = default;

void GateConnection::reconnectToGate(const std::string& host, std::uint16_t port,
                                     std::function<void(bool)> answer)
{
    // Closing first also drops the earlier answer, so a replaced attempt never reports.
    closeSocket();
    mAnswer = std::move(answer);
    mStream.open(host, port, kDialTime);
}

void GateConnection::closeSocket()
{
    mStream.close();
    *mSession = {};
    mAnswer = nullptr;
    mLoss.reset();
    mConnected = false;
}

bool GateConnection::setEncryptKey(int semkeyLen, const protocols::Bytes& key,
                                   protocols::Bytes& semkey)
{
    const auto pinned = wire::keyFromHex(mPinnedKey);
    const auto answer = pinned ? wire::answerOffer(key, *pinned) : std::nullopt;
    if (!answer || std::ssize(answer->answer) != semkeyLen || isEncrypted()) {
        logWarning("the gate's key is refused: {}",
                   pinned ? "it is no offer of the pinned gate" : "no gate is pinned");
        // A refused offer also voids keys accepted earlier, so startCrypto then returns false.
        mSession->keys.reset();
        return false;
    }
    semkey = answer->answer;
    mSession->keys = answer->keys;
    return true;
}

bool GateConnection::startCrypto()
{
    const auto keys = std::exchange(mSession->keys, std::nullopt);
    if (keys)
        mSession->channel.startCrypto(*keys);
    return keys.has_value();
}

bool GateConnection::isEncrypted() const
{
    return mSession->channel.isEncrypted();
}

void GateConnection::poll()
{
    mStream.poll();
    if (!mAnswer || mStream.status() == TcpStream::Status::Connecting)
        return;
    mConnected = mStream.status() == TcpStream::Status::Open;
    // The answer is emptied before it is called, because it may itself reconnect and store a new
    // one.
    std::exchange(mAnswer, nullptr)(mConnected);
}

void GateConnection::send(const protocols::Packet& packet)
{
    if (mConnected)
        mStream.write(mSession->channel.pack(packet));
}

std::optional<protocols::Packet> GateConnection::receive()
{
    // Packets already fed come out before more bytes are read, and a closed stream counts as a
    // loss only once it yields nothing more. Losing the connection clears mConnected, which ends
    // the loop.
    while (mConnected) {
        if (auto packet = mSession->channel.next())
            return packet;
        if (mSession->channel.fault() != wire::Channel::Fault::None) {
            logWarning("a frame from the gate is malformed or was changed on the way");
            lose(Loss::Untrusted);
        } else if (const std::string_view bytes = mStream.read(); !bytes.empty()) {
            mSession->channel.feed(bytes);
        } else if (mStream.status() == TcpStream::Status::Closed) {
            lose(Loss::Dropped);
        } else {
            break;
        }
    }
    return std::nullopt;
}

std::optional<GateConnection::Loss> GateConnection::takeLoss()
{
    return std::exchange(mLoss, std::nullopt);
}

void GateConnection::lose(Loss loss)
{
    // Closing clears mLoss, so the reason has to be stored afterwards.
    closeSocket();
    mLoss = loss;
}

} // namespace native
