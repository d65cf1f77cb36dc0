// The linking that live fights and computed ones have in common.
#pragma once

#include <span>

#include "battle/data/fight_data.h"

namespace battle {

// A run of the event list, in order.
using Entries = std::span<EventEntry* const>;

// Ties each death to the skill or effect that caused it, and each revival to its death.
void processFighterDead(Entries entries);

// Gives the effect to the skill during which it acted: as a rebound, or as one of its `effects`.
// The deaths must have been linked.
void processEffect(const Rulebook& rules, EventEntry& head, EventEntry& effect);

// Records carry only changes. This follows both sides through them, and writes on each entry what
// the bars show after it.
class ShownValues {
public:
    explicit ShownValues(FightData& data) : mData(data) {}

    // Entry by entry, in list order, after the deaths have been linked.
    void processFighterHpMpSp(EventEntry& entry);

private:
    template <typename Source>
    Vitals show(Id fighterId, const Source& source);
    Vitals& valuesOf(Id fighterId);

    FightData& mData;
    Vitals mActiveValue;
    Vitals mPassiveValue;
};

} // namespace battle
