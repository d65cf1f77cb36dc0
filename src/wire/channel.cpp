/*
 * Frames packets into bytes and cuts received bytes back into packets. `feed` appends to
 * `mReceived`, and `next` takes one frame at a time, moving `mTaken` past it. After `startCrypto`
 * each payload goes through a `Cipher`, whose two libsodium streams advance with every message, so
 * frames must be opened in the order they were sealed. The first bad frame sets `mFault`, which
 * stops `next` for good.
 */
#include "wire/channel.h"

#include "protocols/codec.h"

#include <sodium.h>

namespace wire {
namespace {

constexpr std::size_t kLengthBytes = 4;
constexpr std::size_t kTypeBytes = 2;
constexpr std::size_t kHeaderBytes = crypto_secretstream_xchacha20poly1305_HEADERBYTES;
constexpr std::size_t kSealBytes = crypto_secretstream_xchacha20poly1305_ABYTES;
// The largest case is the first sealed frame, which also carries the stream header. Plain frames
// are held to the same bound.
constexpr std::size_t kLargestFrame =
    kHeaderBytes + kSealBytes + kTypeBytes + protocols::kLargestBody;

std::string bigEndian(std::size_t number, std::size_t size)
{
    std::string bytes;
    // The highest byte goes first: 258 in four bytes is 0, 0, 1, 2.
    while (size-- > 0)
        bytes += static_cast<char>(number >> (8 * size));
    return bytes;
}

std::size_t fromBigEndian(std::string_view bytes)
{
    std::size_t number = 0;
    // Unsigned, since a byte above 127 would otherwise turn negative and spoil the sum.
    for (unsigned char byte : bytes)
        number = number << 8 | byte;
    return number;
}

unsigned char* raw(char* bytes)
{
    return reinterpret_cast<unsigned char*>(bytes);
}

const unsigned char* raw(const char* bytes)
{
    return reinterpret_cast<const unsigned char*>(bytes);
}

} // namespace

// One secret stream each way; the first packet of a stream begins with the stream's header.
class Channel::Cipher {
public:
    explicit Cipher(const SessionKeys& keys) : mReceivingKey(keys.receiving)
    {
        // Writes the header into `mUnsentHeader`, which its initializer has already given the full
        // size.
        crypto_secretstream_xchacha20poly1305_init_push(&mSending, raw(mUnsentHeader.data()),
                                                        keys.sending.data());
    }

    std::string seal(std::string_view plain)
    {
        std::string sealed(plain.size() + kSealBytes, '\0');
        crypto_secretstream_xchacha20poly1305_push(&mSending, raw(sealed.data()), nullptr,
                                                   raw(plain.data()), plain.size(), nullptr, 0, 0);
        // The header goes out before the first sealed message; later calls find it empty.
        return std::exchange(mUnsentHeader, {}) + sealed;
    }

    std::optional<std::string> open(std::string_view sealed)
    {
        // Without this check the subtraction below would wrap around on a short frame. The first
        // frame must hold the header as well.
        if (sealed.size() < kSealBytes + (mReceivingKey ? kHeaderBytes : 0))
            return std::nullopt;
        // Taking the key out of the optional makes this run once, for the first frame only.
        if (const auto key = std::exchange(mReceivingKey, std::nullopt)) {
            crypto_secretstream_xchacha20poly1305_init_pull(&mReceiving, raw(sealed.data()),
                                                            key->data());
            sealed.remove_prefix(kHeaderBytes);
        }
        std::string plain(sealed.size() - kSealBytes, '\0');
        // Fails when the bytes were altered, sealed with another key or come out of order.
        if (crypto_secretstream_xchacha20poly1305_pull(&mReceiving, raw(plain.data()), nullptr,
                                                       nullptr, raw(sealed.data()), sealed.size(),
                                                       nullptr, 0) != 0)
            return std::nullopt;
        return plain;
    }

private:
    crypto_secretstream_xchacha20poly1305_state mSending{};
    crypto_secretstream_xchacha20poly1305_state mReceiving{};
    std::string mUnsentHeader = std::string(kHeaderBytes, '\0');
    std::optional<Key> mReceivingKey; // until the peer's header has come
};

// Defined here, where `Cipher` is complete, as `unique_ptr` needs for deleting it.
Channel::Channel() = default;
Channel::Channel(Channel&&) noexcept = default;
Channel& Channel::operator=(Channel&&) noexcept = default;
Channel::~Channel() = default;

void Channel::startCrypto(const SessionKeys& keys)
{
    mCipher = std::make_unique<Cipher>(keys);
}

std::string Channel::pack(const protocols::Packet& packet)
{
    // The type is sealed along with the body, but the length stays readable. A plain body of 3
    // bytes makes a payload of 5 and 9 bytes in all.
    std::string payload = bigEndian(packet.type, kTypeBytes) + packet.body;
    if (mCipher)
        payload = mCipher->seal(payload);
    return bigEndian(payload.size(), kLengthBytes) + payload;
}

void Channel::feed(std::string_view received)
{
    // Frames already taken are dropped here in one go, not moved out one by one in `next`.
    mReceived.erase(0, std::exchange(mTaken, 0));
    if (mFault == Fault::None)
        mReceived += received;
}

std::optional<protocols::Packet> Channel::next()
{
    const auto fail = [this] {
        mFault = mCipher ? Fault::Forged : Fault::Malformed;
        return std::nullopt;
    };

    const std::string_view waiting = std::string_view(mReceived).substr(mTaken);
    if (mFault != Fault::None || waiting.size() < kLengthBytes)
        return std::nullopt;
    const std::size_t length = fromBigEndian(waiting.substr(0, kLengthBytes));
    // Checked before waiting for the rest, so that a huge length cannot make the buffer grow
    // without end.
    if (length > kLargestFrame)
        return fail();
    // An incomplete frame stays where it is, and a later call reads its length again.
    if (waiting.size() < kLengthBytes + length)
        return std::nullopt;
    mTaken += kLengthBytes + length;

    const std::string_view frame = waiting.substr(kLengthBytes, length);
    // `mCipher` is looked at for each frame, so frames fed before `startCrypto` but taken after it
    // are opened too.
    const auto payload = mCipher ? mCipher->open(frame) : std::string(frame);
    if (!payload || payload->size() < kTypeBytes)
        return fail();
    const auto type = fromBigEndian(std::string_view(*payload).substr(0, kTypeBytes));
    return protocols::Packet{static_cast<protocols::TypeId>(type), payload->substr(kTypeBytes)};
}

} // namespace wire
