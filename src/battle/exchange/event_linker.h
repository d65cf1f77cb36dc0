#pragma once

#include <span>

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
    using Batch = std::span<EventEntry* const>;

    void processSkillEach(Batch batch);
    void processSkillTo(Batch batch);
    void processEffect(EventEntry& head, EventEntry& effect) const;
    void processFighterHpMpSp(EventEntry& entry);
    void announce(EventEntry& head);
    void linkManualSkill(EventEntry& entry, Id releaserId);
    int triggerPointOf(Id skillId) const;

    template <typename Source>
    Vitals show(Id fighterId, const Source& source);
    Vitals& valuesOf(Id fighterId);

    const Rulebook& mRules;
    FightData& mData;
    LiveScene& mScene;
    EventEntry* mLastStartBureau = nullptr;
    EventEntry* mLastBeginRound = nullptr;
    EventEntry* mLastStartSkill = nullptr; // of the current round
    Vitals mActiveValue;
    Vitals mPassiveValue;
};

} // namespace battle
