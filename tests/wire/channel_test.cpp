/*
 * Connects two channels by a signed key offer and its answer, and checks what passes between them.
 * The gate signs the offer with its identity, the client answers only if the signature fits the
 * public key it knows, and both then start with the keys they derived. After that pack() seals a
 * packet, feed() takes bytes in pieces of any size, and next() gives a packet, or nothing when the
 * bytes are incomplete or refused; fault() tells a refusal apart.
 */
#include "wire/channel.h"

#include <gtest/gtest.h>

using protocols::Packet;
using wire::Channel;

namespace {

const Packet kLogin{105, "a secret token"};

struct Connection {
    explicit Connection(const wire::Key& identity = wire::randomKey())
    {
        const wire::KeyOffer offer(identity);
        const auto answered = wire::answerOffer(offer.signedKey(), wire::publicKeyOf(identity));
        answer = answered.value().answer;
        client.startCrypto(answered->keys);
        gate.startCrypto(offer.accept(answer).value());
    }

    // Kept so that a test can present the same answer to a later offer.
    protocols::Bytes answer;
    Channel client;
    Channel gate;
};

TEST(Channel, CarriesPacketsBothWaysHoweverTheBytesAreCut)
{
    Connection line;
    const std::string sent = line.client.pack(kLogin);
    EXPECT_EQ(sent.find("secret"), sent.npos);

    std::vector<Packet> received;
    // One byte can complete at most one packet, so a single call of next() after each is enough.
    // The second packet has an empty body.
    for (char byte : sent + line.client.pack({109, ""})) {
        line.gate.feed({&byte, 1});
        if (auto packet = line.gate.next())
            received.push_back(*packet);
    }
    EXPECT_EQ(received, (std::vector<Packet>{kLogin, {109, ""}}));

    line.client.feed(line.gate.pack({107, "welcome"}));
    EXPECT_EQ(line.client.next(), (Packet{107, "welcome"}));
}

TEST(Channel, NoChangedByteGetsThrough)
{
    const std::size_t size = Connection().client.pack(kLogin).size();
    for (std::size_t place = 0; place < size; ++place) {
        // A new connection for each place keeps one fault from hiding the next.
        Connection line;
        std::string sent = line.client.pack(kLogin);
        sent[place] ^= 1;
        // A changed byte may make the record look longer; the filler supplies what it would wait
        // for, so next() has to decide.
        line.gate.feed(sent + std::string(70000, 'x'));
        EXPECT_EQ(line.gate.next(), std::nullopt) << place;
        EXPECT_EQ(line.gate.fault(), Channel::Fault::Forged) << place;
    }
}

TEST(Channel, ARecordingWorksNeitherTwiceNorOnAnotherConnection)
{
    const wire::Key identity = wire::randomKey();
    Connection line(identity);
    const std::string first = line.client.pack(kLogin);
    const std::string second = line.client.pack(kLogin);
    // Equal packets packed one after the other are both accepted, but the repeated copy of the
    // second is not.
    line.gate.feed(first + second + second);
    EXPECT_TRUE(line.gate.next() && line.gate.next());
    EXPECT_FALSE(line.gate.next());

    Channel later;
    // The new offer accepts the old answer, yet the keys that come of it do not open the old
    // record.
    later.startCrypto(wire::KeyOffer(identity).accept(line.answer).value());
    later.feed(first);
    EXPECT_FALSE(later.next());
    EXPECT_EQ(later.fault(), Channel::Fault::Forged);
}

TEST(Keys, OnlyThePinnedGateGetsAnAnswer)
{
    const wire::Key identity = wire::randomKey();
    // The key goes to hex and back, so the test also covers that conversion.
    const wire::Key pinned = wire::keyFromHex(wire::toHex(wire::publicKeyOf(identity))).value();
    protocols::Bytes changed = wire::KeyOffer(identity).signedKey();
    EXPECT_TRUE(wire::answerOffer(changed, pinned));
    changed.back() ^= 1;

    EXPECT_FALSE(wire::answerOffer(changed, pinned));
    EXPECT_FALSE(wire::answerOffer({}, pinned));
    EXPECT_FALSE(wire::answerOffer(wire::KeyOffer(wire::randomKey()).signedKey(), pinned));
    // The right length alone does not make an answer acceptable.
    EXPECT_FALSE(wire::KeyOffer(identity).accept(protocols::Bytes(wire::kAnswerLength)));
}

} // namespace
