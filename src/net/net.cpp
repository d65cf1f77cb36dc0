#include "net/net.h"

#include "base/log.h"
#include "native/gate_connection.h"
#include "protocols/gate/messages.h"
#include "protocols/login/messages.h"

#include <algorithm>

namespace net {
namespace {

// A long fight report is spread over a few frames, and a flood cannot freeze the screen.
constexpr int kMostMessagesAFrame = 2000;

// A longer frame is a stall of the client or its machine, and says nothing about the connection.
constexpr double kLongestFrame = 0.25;

// All that a gate says in the plain, in this order.
constexpr protocols::TypeId kGreeting[] = {gate::ChallengeType, gate::PubkeyType,
                                           gate::SemkeyOkType};

bool isLogin(protocols::TypeId type)
{
    const int space = type / 100;
    return space == gate::ChallengeType / 100 || space == login::SRoleListType / 100;
}

} // namespace

void Net::sendPacket(const protocols::Packet& packet, protocols::TypeId replyType)
{
    if (!maySend(packet.type))
        return;
    mConnection.send(packet);
    if (replyType != 0)
        awaitReply(replyType);
}

void Net::startTimeOut()
{
    mSession.timeOutOn = true;
    mSession.sinceProgress = 0;
}

void Net::awaitReply(protocols::TypeId replyType)
{
    mSession.replyType = replyType;
    mSession.sinceProgress = 0;
}

void Net::endTimeOut()
{
    mSession.timeOutOn = false;
    mSession.replyType = 0;
    if (mHooks.waitEnded)
        mHooks.waitEnded();
}

bool Net::probe()
{
    if (!mSession.hasRole || mSession.sinceProbe)
        return false;
    mSession.sinceProbe = 0;
    sendProtocol(gate::KeepLive{});
    return true;
}

void Net::close()
{
    mConnection.closeSocket();
    mSession = {};
}

void Net::fail(Failure failure)
{
    close();
    if (mHooks.failed)
        mHooks.failed(failure);
}

void Net::update(double seconds)
{
    if (!mConnection.isConnected())
        mSession = {};
    mSession.sinceProgress += seconds;
    mSession.sinceKeepAlive += seconds;
    if (mSession.sinceProbe)
        *mSession.sinceProbe += std::min(seconds, kLongestFrame);

    // Timers are judged after the reading, so that a long frame takes no reply for lost.
    mConnection.poll();
    for (int count = 0; count < kMostMessagesAFrame; ++count) {
        const auto packet = mConnection.receive();
        if (!packet)
            break;
        receive(*packet);
    }

    using Loss = native::GateConnection::Loss;
    if (const auto loss = mConnection.takeLoss())
        fail(*loss == Loss::Untrusted ? Failure::Untrusted : Failure::Dropped);
    checkTimeOut();
    checkKeepAlive();
    checkProbe();
}

bool Net::maySend(protocols::TypeId type) const
{
    if (!mConnection.isEncrypted())
        return mConnection.isConnected() &&
               (type == gate::ChallengeType || type == gate::SemkeyType);
    // A fight plays on during a new login, and the gate would take its requests for an attack.
    return mSession.hasRole || isLogin(type);
}

void Net::receive(const protocols::Packet& packet)
{
    // Anyone on the way can write plain messages. Believed, a forged `Broken` would wipe the token
    // that is a guest's only key to the account; repeated, they would hold off the time-out.
    if (!mConnection.isEncrypted()) {
        const std::size_t place = mSession.plainMessages++;
        if (place >= std::size(kGreeting) || packet.type != kGreeting[place]) {
            logWarning("plain message of type {} out of turn ends the session", packet.type);
            fail(packet.type == gate::BrokenType ? Failure::Dropped : Failure::Untrusted);
            return;
        }
    }

    mSession.hasRole |= packet.type == login::SRoleDataType;
    mSession.unansweredKeepAlives = 0;
    mSession.sinceProbe.reset();
    if (packet.type != gate::KeepLiveType)
        mSession.sinceProgress = 0;
    if (mSession.replyType != 0 && packet.type == mSession.replyType)
        endTimeOut();
    dispatch(packet);
}

void Net::checkTimeOut()
{
    const bool isWaiting = mSession.timeOutOn || mSession.replyType != 0;
    // A key exchange waits for no fight, even when it runs behind one.
    const bool isHeld = mConnection.isEncrypted() && mHooks.holdsTimeOut && mHooks.holdsTimeOut();
    if (!isWaiting || isHeld) {
        mSession.sinceProgress = 0;
    } else if (mSession.sinceProgress >= kReplySeconds) {
        logWarning("no reply from the gate within {} s", kReplySeconds);
        fail(Failure::TimedOut);
    }
}

void Net::checkKeepAlive()
{
    if (!mKeepAliveOn || !mConnection.isEncrypted()) {
        mSession.sinceKeepAlive = 0;
        return;
    }
    if (mSession.sinceKeepAlive < kKeepAliveSeconds)
        return;
    mSession.sinceKeepAlive = 0;
    if (mSession.unansweredKeepAlives++ < kMostUnansweredKeepAlives) {
        sendProtocol(gate::KeepLive{});
        return;
    }
    logWarning("the gate left {} keep-alives unanswered", kMostUnansweredKeepAlives);
    fail(Failure::TimedOut);
}

void Net::checkProbe()
{
    if (mSession.sinceProbe.value_or(0) < kProbeSeconds)
        return;
    logWarning("the gate has been silent for {} s", kProbeSeconds);
    fail(Failure::TimedOut);
}

} // namespace net
