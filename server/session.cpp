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
    if (stage != Stage::Ended)
        mChannel.feed(bytes);
}

void Session::proceed()
{
    transact([this] {
        while (stage != Stage::Ended && mOutput.empty() && !mPutOff) {
            const auto packet = mChannel.next();
            if (!packet)
                break;
            if (!mRouter.dispatch(mGame, *this, *packet))
                end(gate::Broken_ProtocolError);
        }
    });
    if (mChannel.fault() != wire::Channel::Fault::None)
        end(gate::Broken_ProtocolError);
}

void Session::takeHashTurn()
{
    if (isWaitingForHash())
        transact(std::exchange(mPutOff, nullptr));
}

void Session::transact(const std::function<void()>& work)
{
    if (mGame.database.transact(work))
        return;
    // The line just drops; the client comes back to what the store holds.
    mOutput.clear();
    stage = Stage::Ended;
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
