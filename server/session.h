#pragma once

#include "protocols/codec.h"
#include "server/game.h"
#include "wire/channel.h"

namespace server {

class LiveFight;
class Router;

// How far a session has come. A message is only taken at the stages that its route names.
enum class Stage { Greeted, KeyOffered, Encrypted, LoggedIn, Playing, InWorld, Ended };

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
    std::string takeOutput() { return std::exchange(mOutput, {}); }

    // For a handler that checks a password: the rest of it runs when the hash has its turn, and no
    // other message of this session before.
    void putOff(std::function<void()> rest) { mPutOff = std::move(rest); }
    bool isWaitingForHash() const { return mPutOff && stage != Stage::Ended; }
    void takeHashTurn();

    template <class Message>
    void send(const Message& message)
    {
        send(protocols::encode(message));
    }
    void send(const protocols::Packet& packet);

    void startCrypto(const wire::SessionKeys& keys) { mChannel.startCrypto(keys); }
    void end(gate::BrokenReason reason);

    Stage stage = Stage::Greeted;
    int zoneId = 0;
    std::optional<wire::KeyOffer> keyOffer;
    std::int64_t accountId = 0;
    Role role; // from Stage::Playing on
    std::shared_ptr<LiveFight> fight;

private:
    // In one transaction, so that no answer tells of a step that is not stored.
    void transact(const std::function<void()>& work);

    Game& mGame;
    const Router& mRouter;
    std::function<void()> mOnOutput;
    wire::Channel mChannel;
    std::string mOutput;
    std::function<void()> mPutOff;
};

} // namespace server
