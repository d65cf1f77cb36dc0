#include "battle/exchange/outgoing_queue.h"

#include <utility>

#include "base/log.h"

namespace battle {

void OutgoingQueue::resetSendList()
{
    mSendingProto.clear();
    mAllSendProtos.clear();
    mAllSendIndex = 0;
    mHolding = false;
}

void OutgoingQueue::sendProto(EventPtr event)
{
    mSendingProto.push_back(std::move(event));
}

std::vector<EventPtr> OutgoingQueue::flush()
{
    for (const EventPtr& event : mSendingProto) {
        mAllSendProtos.push_back(event);
        if (!mHolding)
            mConnection.sendEvent(*event);
    }
    return std::exchange(mSendingProto, {});
}

bool OutgoingQueue::popSendedProto(int sn)
{
    if (sn <= mAllSendIndex)
        return true;
    const int confirmed = sn - mAllSendIndex;
    if (confirmed > std::ssize(mAllSendProtos))
        return false;
    logPrintf("pop sended proto, cur index = {}, new index = {}", mAllSendIndex, sn);
    mAllSendProtos.erase(mAllSendProtos.begin(), mAllSendProtos.begin() + confirmed);
    mAllSendIndex = sn;
    return true;
}

void OutgoingQueue::resendProto()
{
    mHolding = false;
    for (const EventPtr& event : mAllSendProtos) {
        // The connection may be lost again in the middle of this.
        if (!mHolding)
            mConnection.sendEvent(*event);
    }
}

} // namespace battle
