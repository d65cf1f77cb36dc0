#pragma once

#include "protocols/message.h"

// The key exchange of a gate connection. The gate offers a fresh key, signed with its identity;
// the client checks the signature against the key that it has pinned and answers with a fresh key
// of its own. So neither a stranger nor a recording can stand in for either side.
namespace wire {

using Key = std::array<std::uint8_t, 32>;

// The `semkeyLen` of an offer: how long the answer must be.
constexpr int kAnswerLength = 32;

struct SessionKeys {
    Key receiving{};
    Key sending{};
};

Key randomKey();
std::string toHex(const Key& key);
std::optional<Key> keyFromHex(std::string_view hex);

// What clients pin of the gate whose secret is `identity`.
Key publicKeyOf(const Key& identity);

// The gate's side of one connection.
class KeyOffer {
public:
    explicit KeyOffer(const Key& identity);

    // The `key` of Pubkey.
    const protocols::Bytes& signedKey() const { return mSignedKey; }

    // Takes the `key` of Semkey.
    std::optional<SessionKeys> accept(const protocols::Bytes& answer) const;

private:
    Key mPublic;
    Key mSecret;
    protocols::Bytes mSignedKey;
};

struct KeyAnswer {
    protocols::Bytes answer; // the `key` of Semkey
    SessionKeys keys;
};

// The client's side; nothing when the offer is not signed by the pinned gate.
std::optional<KeyAnswer> answerOffer(const protocols::Bytes& signedKey, const Key& pinned);

} // namespace wire
