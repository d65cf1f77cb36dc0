/*
 * Carries out both sides of the key exchange with libsodium. The gate's identity serves as the
 * seed of a signing pair, which signs a fresh exchange key; the client opens that with the pinned
 * public key and makes a pair of its own. Both then derive the same two session keys with the
 * directions swapped, so one side's `sending` is the other's `receiving`.
 */
#include "wire/keys.h"

#include <sodium.h>

#include <algorithm>
#include <cstdlib>

namespace wire {
namespace {

// The library takes bare pointers, so `Key` can serve as seed and as public key only while these
// sizes agree.
static_assert(sizeof(Key) == crypto_kx_PUBLICKEYBYTES && sizeof(Key) == crypto_sign_SEEDBYTES &&
              kAnswerLength == crypto_kx_PUBLICKEYBYTES);

void startSodium()
{
    if (sodium_init() < 0)
        std::abort(); // no source of randomness: no key made here could be trusted
}

struct SigningKeys {
    explicit SigningKeys(const Key& identity)
    {
        startSodium();
        crypto_sign_seed_keypair(publicKey.data(), secret.data(), identity.data());
    }

    Key publicKey;
    std::array<std::uint8_t, crypto_sign_SECRETKEYBYTES> secret;
};

} // namespace

Key randomKey()
{
    startSodium();
    Key key;
    randombytes_buf(key.data(), key.size());
    return key;
}

std::string toHex(const Key& key)
{
    // Two digits per byte and the closing zero: 65 characters for 32 bytes.
    char hex[2 * sizeof(Key) + 1];
    return sodium_bin2hex(hex, sizeof hex, key.data(), key.size());
}

std::optional<Key> keyFromHex(std::string_view hex)
{
    Key key;
    std::size_t size = 0;
    // Spaces and line breaks are skipped, but 62 digits give only 31 bytes and fail on the size.
    if (hex.empty() ||
        sodium_hex2bin(key.data(), key.size(), hex.data(), hex.size(), " \r\n", &size, nullptr) ||
        size != key.size())
        return std::nullopt;
    return key;
}

Key publicKeyOf(const Key& identity)
{
    return SigningKeys(identity).publicKey;
}

KeyOffer::KeyOffer(const Key& identity) : mSignedKey(crypto_sign_BYTES + sizeof(Key))
{
    const SigningKeys signer(identity);
    crypto_kx_keypair(mPublic.data(), mSecret.data());
    crypto_sign(mSignedKey.data(), nullptr, mPublic.data(), mPublic.size(), signer.secret.data());
}

std::optional<SessionKeys> KeyOffer::accept(const protocols::Bytes& answer) const
{
    SessionKeys keys;
    // The length is checked first because the library reads a full key from the pointer.
    if (answer.size() != kAnswerLength ||
        crypto_kx_server_session_keys(keys.receiving.data(), keys.sending.data(), mPublic.data(),
                                      mSecret.data(), answer.data()) != 0)
        return std::nullopt;
    return keys;
}

std::optional<KeyAnswer> answerOffer(const protocols::Bytes& signedKey, const Key& pinned)
{
    startSodium();
    Key offered;
    if (signedKey.size() != crypto_sign_BYTES + offered.size() ||
        crypto_sign_open(offered.data(), nullptr, signedKey.data(), signedKey.size(),
                         pinned.data()) != 0)
        return std::nullopt;

    // Sized beforehand, since the key pair is written straight into it.
    KeyAnswer result{.answer = protocols::Bytes(kAnswerLength)};
    Key secret;
    crypto_kx_keypair(result.answer.data(), secret.data());
    if (crypto_kx_client_session_keys(result.keys.receiving.data(), result.keys.sending.data(),
                                      result.answer.data(), secret.data(), offered.data()) != 0)
        return std::nullopt;
    return result;
}

} // namespace wire
