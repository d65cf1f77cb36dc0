/*
 * Exercises the native network layer against peers on the loopback interface: a scripted gate, a
 * port that takes no calls and a listener whose queue is full. Each test drives its objects
 * through pumpUntil, with a step that polls and a goal that ends the wait. Callbacks note their
 * results in locals captured by reference, which are compared once the pumping is over.
 */
#include "base/log.h"
#include "native/native.h"
#include "protocols/gate/messages.h"
#include "support/peers/scripted_gate.h"

#include <gmock/gmock.h>
#include <sys/socket.h>

namespace {

using native::GateConnection;

TEST(Digest, IsLowerCaseHexadecimal)
{
    EXPECT_EQ(native::md5sum("a"), "0cc175b9c0f1b6a831c399e269772661");
}

TEST(GateConnection, AnswersInALaterFrameAndOnlyForTheLastDialling)
{
    ScriptedGate gate;
    const Socket dead = Socket::dead();
    GateConnection connection(gate.pinnedKey());
    std::vector<std::string> answers;
    const auto dial = [&](const char* name, const char* host, std::uint16_t port) {
        connection.reconnectToGate(host, port, [&answers, name](bool connected) {
            answers.push_back(name + std::string(connected ? " yes" : " no"));
        });
    };
    const auto await = [&](std::size_t count) {
        return pumpUntil([&] { connection.poll(); }, [&] { return answers.size() == count; });
    };

    // No poll comes between these two calls, so the second takes the place of the first before
    // that can answer; "replaced" must never turn up among the answers.
    dial("replaced", "127.0.0.1", gate.port());
    dial("dead", "127.0.0.1", dead.port());
    // Even a refusal must wait for a poll and not call back from inside reconnectToGate.
    EXPECT_TRUE(answers.empty());
    ASSERT_TRUE(await(1));
    dial("by name", "localhost", gate.port());
    ASSERT_TRUE(await(2));
    EXPECT_THAT(answers, testing::ElementsAre("dead no", "by name yes"));
    // Neither a failed attempt nor a replaced one counts as a loss.
    EXPECT_FALSE(connection.takeLoss());
}

TEST(TcpStream, GivesUpOnAHostThatNeverAnswers)
{
    // With its one waiting place taken, a listener lets further callers ring.
    const Socket busy = Socket::dead();
    listen(busy.descriptor(), 0);
    const Socket waiting = Socket::connect(busy.port());

    const LogCapture log;
    native::TcpStream stream;
    stream.open("127.0.0.1", busy.port(), std::chrono::milliseconds(50));
    ASSERT_TRUE(pumpUntil([&] { stream.poll(); },
                          [&] { return stream.status() == native::TcpStream::Status::Closed; }));
    EXPECT_TRUE(log.contains("timed out"));
}

TEST(GateConnection, DeliversTheGatesLastWordsBeforeTheLoss)
{
    ScriptedGate gate;
    gate.isSilent = true;
    GateConnection connection(gate.pinnedKey());
    connection.reconnectToGate("127.0.0.1", gate.port(), [](bool) {});
    // Both ends share this thread, so each step has to move both of them on.
    ASSERT_TRUE(pumpUntil([&] { connection.poll(), gate.poll(); },
                          [&] { return connection.isConnected() && gate.isConnected(); }));
    gate.send(gate::Challenge{});
    gate.send(gate::Broken{});
    gate.hangUp();

    std::vector<protocols::TypeId> types;
    // Takes at most one packet a step, and the wait ends as soon as isConnected turns false. The
    // connection must therefore count as connected until both packets have been handed out, or the
    // list would be short.
    const auto read = [&] {
        if (const auto packet = connection.receive())
            types.push_back(packet->type);
    };
    ASSERT_TRUE(pumpUntil(read, [&] { return !connection.isConnected(); }));
    EXPECT_THAT(types, testing::ElementsAre(gate::ChallengeType, gate::BrokenType));
    EXPECT_EQ(connection.takeLoss(), GateConnection::Loss::Dropped);
    // The first call took the loss, so it is told only once.
    EXPECT_FALSE(connection.takeLoss());
}

} // namespace
