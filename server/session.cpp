#include "server/session.h"

#include "base/log.h"
#include "server/features.h"
#include "server/router.h"

namespace server {
namespace {

constexpr std::string_view kPhaseNames[] = {"Greeted",  "KeyOffered", "Encrypted",
                                            "LoggedIn", "Playing",    "InWorld"};
static_assert(std::size(kPhaseNames) == std::size_t(Phase::Ended));

} // namespace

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
    if (phase != Phase::Ended)
        mChannel.feed(bytes);
}

void Session::proceed()
{
    transact([this] {
        while (phase != Phase::Ended && mUnpacked.empty() && !mPutOff) {
            const auto packet = mChannel.next();
            if (!packet)
                break;
            if (hasRole())
                settle(mGame, role());
            mInHand = packet->type;
            if (!mRouter.dispatch(mGame, *this, *packet))
                end(gate::Broken_ProtocolError);
            mInHand.reset();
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
    // On failure the connection just drops; the client comes back to what the store holds.
    if (!mGame.step(work))
        phase = Phase::Ended;
}

void Session::send(const protocols::Packet& packet)
{
    if (phase == Phase::Ended)
        return;
    mUnpacked.push_back(packet);
    if (mUnpacked.size() == 1)
        mOnOutput();
}

void Session::send(const Stream& stream)
{
    for (const Stream::Entry& entry : stream.entries)
        send(entry.packet());
}

void Session::packOutput()
{
    for (const protocols::Packet& packet : std::exchange(mUnpacked, {}))
        mOutput += mChannel.pack(packet);
    mMark = 0;
}

std::string Session::takeOutput()
{
    packOutput();
    return std::exchange(mOutput, {});
}

void Session::startCrypto(const wire::SessionKeys& keys)
{
    packOutput();
    mChannel.startCrypto(keys);
}

void Session::end(gate::BrokenReason reason)
{
    if (reason == gate::Broken_ProtocolError && phase != Phase::Ended)
        logWarning("account {} in phase {}: {} ends the session", accountId,
                   kPhaseNames[std::size_t(phase)],
                   mInHand ? fmt::format("message {}", *mInHand) : "a damaged frame");
    send(gate::Broken{.reason = reason});
    phase = Phase::Ended;
}

} // namespace server
