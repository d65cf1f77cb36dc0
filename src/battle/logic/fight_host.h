#pragma once

#include "battle/data/constants.h"

namespace battle {

inline constexpr int kHighestOwnNumber = 10000;

// All that the rules know of the world around a fight. None of these may call back into the
// fight, except to hand it numbers.
class FightHost {
public:
    virtual ~FightHost() = default;

    // Queues an event. The rules may go on filling it until the next flush.
    virtual void sendProto(EventPtr event) = 0;
    // Flushes the queued events as one batch; false when there were none.
    virtual bool notifyDisplay() = 0;

    // A fighter's queue of random numbers runs low.
    virtual void requestNumbers(const fight::CRandNum& request) = 0;
    // A number from 0 to kHighestOwnNumber for the skill AI, from the host's own generator.
    virtual int drawOwnNumber() = 0;

    // The fight cannot go on. Raised once a fight.
    virtual void alertBattle() = 0;
};

} // namespace battle
