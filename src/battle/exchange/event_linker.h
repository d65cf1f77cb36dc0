#pragma once

#include "battle/data/shown_values.h"
#include "battle/exchange/ports.h"

namespace battle {

// Appends each batch of a live fight to the event list, ties the entries to the one that caused
// them, so that the scene can show a skill as one piece, and works out the values to show.
class EventLinker {
public:
    EventLinker(const Rulebook& rules, FightData& data, LiveScene& scene);

    // The first record of a batch is the cause of all the others.
    void displayProtoCallback(std::span<const EventEntry::Record> records);

private:
    void processSkillEach(Entries batch);
    void processSkillTo(Entries batch);
    void announce(EventEntry& head);
    void linkManualSkill(EventEntry& entry, Id releaserId);

    const Rulebook& mRules;
    FightData& mData;
    LiveScene& mScene;
    ShownValues mValues;
    EventEntry* mLastStartBureau = nullptr;
    EventEntry* mLastBeginRound = nullptr;
    EventEntry* mLastStartSkill = nullptr; // of the current round
};

} // namespace battle
