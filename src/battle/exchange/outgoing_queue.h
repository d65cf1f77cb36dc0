#pragma once

#include <deque>
#include <vector>

#include "battle/exchange/ports.h"

namespace battle {

// The events of a live fight on their way to the server. They carry no serial number: the server
// counts them, so each must arrive exactly once and in order, whatever happens to the connection.
class OutgoingQueue {
public:
    explicit OutgoingQueue(ServerConnection& connection) : mConnection(connection) {}

    void resetSendList();
    void sendProto(EventPtr event);
    bool hasBatch() const { return !mSendingProto.empty(); }
    // Takes the events queued since the last flush, and sends them unless they are held back.
    std::vector<EventPtr> flush();

    // Nothing goes out from now until `resendProto`; a later event must not overtake a held one.
    void holdBack() { mHolding = true; }
    bool isHolding() const { return mHolding; }

    // The server holds `sn` events. False, and no change, when that is more than were ever built.
    bool popSendedProto(int sn);
    // Sends all that is not confirmed, oldest first, and ends the holding back.
    void resendProto();

private:
    ServerConnection& mConnection;
    std::vector<EventPtr> mSendingProto;
    std::deque<EventPtr> mAllSendProtos; // flushed and not yet confirmed
    int mAllSendIndex = 0;               // the serial of the first of them
    bool mHolding = false;
};

} // namespace battle
