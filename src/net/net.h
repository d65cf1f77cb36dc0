#pragma once

#include "net/dispatcher.h"
#include "protocols/codec.h"

#include <optional>

namespace native {
class GateConnection;
}

namespace net {

// Why a session ended without the client's wish.
enum class Failure {
    Dropped,   // the socket closed, or the gate turned the client away before the key exchange
    TimedOut,  // a reply or the keep-alives stayed out
    Untrusted, // the peer is not the true gate, or its bytes were changed on the way
};

// The game's side of the gate connection: typed messages in and out, the reply time-out and the
// keep-alive. Until the cipher is on, only the key exchange passes in either direction, and until
// the role has logged in, only the login is sent.
class Net : public Dispatcher {
public:
    static constexpr double kReplySeconds = 15;
    static constexpr double kKeepAliveSeconds = 10;
    static constexpr int kMostUnansweredKeepAlives = 2;
    // Less than a live fight waits at double speed, and twice what a slow connection needs.
    static constexpr double kProbeSeconds = 4;

    // What the login hangs on the network layer. Any of them may be empty.
    struct Hooks {
        std::function<void(Failure)> failed; // once; the connection is closed by then
        std::function<void()> waitEnded;     // by `endTimeOut` or by the awaited reply
        std::function<bool()> holdsTimeOut;  // true while a fight lies between request and reply
    };

    explicit Net(native::GateConnection& connection) : mConnection(connection) {}

    void setHooks(Hooks hooks) { mHooks = std::move(hooks); }

    // Sends at once. Without a session the message is dropped, never kept for the next one. With
    // a `replyType` the time-out runs until a message of that type arrives.
    template <class M>
    void sendProtocol(const M& message, protocols::TypeId replyType = 0)
    {
        sendPacket(protocols::encode(message), replyType);
    }

    void sendPacket(const protocols::Packet& packet, protocols::TypeId replyType = 0);

    // One timer for all waits; every message but a keep-alive starts it anew.
    void startTimeOut();
    void awaitReply(protocols::TypeId replyType);
    // Also ends the wait for a reply: a refusal comes in its place.
    void endTimeOut();

    // For a caller that cannot wait for the keep-alives to stay out: sends one now, and takes the
    // connection for lost unless something arrives within `kProbeSeconds`. False, with nothing
    // sent, while the last probe is unanswered or there is no role.
    bool probe();

    // The keep-alive outlives a session, and rests while there is none.
    void startKeepAlive() { mKeepAliveOn = true; }
    void removeKeepAlive() { mKeepAliveOn = false; }
    bool isKeepAliveOn() const { return mKeepAliveOn; }

    // The present connection has logged a role in.
    bool hasRole() const { return mSession.hasRole; }

    // Ends the session with all its waits; `fail` also reports it.
    void close();
    void fail(Failure failure);

    // Once a frame, with the seconds of the wall clock: neither a fast fight nor a paused one may
    // change the network's timers.
    void update(double seconds);

private:
    // All that must not reach the next connection.
    struct Session {
        std::size_t plainMessages = 0;
        bool hasRole = false;
        bool timeOutOn = false;
        protocols::TypeId replyType = 0;
        double sinceProgress = 0;
        double sinceKeepAlive = 0;
        int unansweredKeepAlives = 0;
        std::optional<double> sinceProbe; // none once anything has arrived
    };

    bool maySend(protocols::TypeId type) const;
    void receive(const protocols::Packet& packet);
    void checkTimeOut();
    void checkKeepAlive();
    void checkProbe();

    native::GateConnection& mConnection;
    Hooks mHooks;
    Session mSession;
    bool mKeepAliveOn = false;
};

} // namespace net
