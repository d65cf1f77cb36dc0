#pragma once

#include "server/game.h"
#include "wire/channel.h"

namespace server {

class LiveFight;
class Router;

// How far a session has come. A message is only taken in the phases that its route names.
enum class Phase { Greeted, KeyOffered, Encrypted, LoggedIn, Playing, InWorld, Ended };

// One client at the gate, without the socket: bytes in, bytes out.
class Session {
public:
    // `onOutput` is called when there is something to take.
    Session(Game& game, const Router& router, std::function<void()> onOutput);
    ~Session();
    Session(const Session&) = delete;
    Session& operator=(const Session&) = delete;

    void receive(std::string_view bytes);
    // Handles what has been received, up to the first message that is answered or put off.
    void proceed();
    // Only between steps.
    std::string takeOutput();

    // For `Game::step`, which takes back what a failed step has sent.
    void markOutput() { mMark = mUnpacked.size(); }
    void dropOutputSinceMark() { mUnpacked.resize(mMark); }

    // For a handler that checks a password: the rest of it runs when the hash has its turn, and no
    // other message of this session before.
    void putOff(std::function<void()> rest) { mPutOff = std::move(rest); }
    bool isWaitingForHash() const { return mPutOff && phase != Phase::Ended; }
    void takeHashTurn();

    template <class Message>
    void send(const Message& message)
    {
        send(protocols::encode(message));
    }
    void send(const protocols::Packet& packet);
    void send(const Stream& stream);

    void startCrypto(const wire::SessionKeys& keys);
    // A peer's mistake leaves one line in the log.
    void end(gate::BrokenReason reason);

    bool hasRole() const { return phase == Phase::Playing || phase == Phase::InWorld; }
    // Valid until the step ends.
    Role& role() { return mGame.roles[roleId]; }

    Phase phase = Phase::Greeted;
    int zoneId = 0;
    std::optional<wire::KeyOffer> keyOffer;
    std::int64_t accountId = 0;
    protocols::RoleId roleId = 0; // from Phase::Playing on
    std::shared_ptr<LiveFight> fight;
    bool knowsHero = false; // has been told of its hero's choice

private:
    // As one step, so that no answer tells of what is not stored.
    void transact(const std::function<void()>& work);
    void packOutput();

    Game& mGame;
    const Router& mRouter;
    std::function<void()> mOnOutput;
    wire::Channel mChannel;
    // The cipher cannot take a message back, so none goes through it before its step is stored.
    std::vector<protocols::Packet> mUnpacked;
    std::size_t mMark = 0;
    std::string mOutput;
    std::function<void()> mPutOff;
    std::optional<protocols::TypeId> mInHand; // the message that is being handled
};

} // namespace server
