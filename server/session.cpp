#include "server/session.h"

#include "server/router.h"

namespace server {

Session::Session(Game& game, const Router& router, std::function<void()> onOutput)
    : mGame(game), mRouter(router), mOnOutput(std::move(onOutput))
{
    mGame.sessions.insert(this);
}

Session::~Session()
{
    mGame.sessions.erase(this);
}

void Session::receive(std::string_view bytes)
{
    if (stage == Stage::Ended)
        return;
    mChannel.feed(bytes);
    const bool isStored = mGame.database.transact([this] {
        while (const auto packet = stage != Stage::Ended ? mChannel.next() : std::nullopt)
            if (!mRouter.dispatch(mGame, *this, *packet))
                end(gate::Broken_ProtocolError);
    });

    if (!isStored) {
        // The line just drops; the client comes back to what the store holds.
        mOutput.clear();
        stage = Stage::Ended;
        mOnOutput();
    } else if (mChannel.fault() != wire::Channel::Fault::None) {
        end(gate::Broken_ProtocolError);
    }
}

void Session::send(const protocols::Packet& packet)
{
    if (stage == Stage::Ended)
        return;
    const bool isFirst = mOutput.empty();
    mOutput += mChannel.pack(packet);
    if (isFirst)
        mOnOutput();
}

void Session::end(gate::BrokenReason reason)
{
    send(gate::Broken{.reason = reason});
    stage = Stage::Ended;
}

} // namespace server
