#pragma once

#include <variant>
#include <vector>

#include "battle/data/vitals.h"

namespace battle {

// One entry of the list that the scene plays: an event, the start of a duel or the end of the
// fight, with the entries that follow from it and the values to show. The record itself is never
// changed. Links point into the same list and are null or empty where there is nothing to link.
struct EventEntry {
    using List = std::vector<EventEntry*>;
    using Record = std::variant<EventPtr, std::shared_ptr<const fight::SStartBureau>,
                                std::shared_ptr<const fight::SEndFight>>;

    // The record when it is of this type, else null.
    template <typename Type>
    const Type* as() const
    {
        if constexpr (std::is_constructible_v<fight::Event, Type>) {
            const EventPtr* event = std::get_if<EventPtr>(&record);
            return event ? std::get_if<Type>(event->get()) : nullptr;
        } else {
            const auto* message = std::get_if<std::shared_ptr<const Type>>(&record);
            return message ? message->get() : nullptr;
        }
    }

    bool isSkillTo() const { return as<fight::SkillToSelf>() || as<fight::SkillToTarget>(); }

    // 0 where the record has no such field.
    Id skillId() const;
    Id releaserId() const;
    Id fighterId() const;

    std::string_view getName() const
    {
        if (const EventPtr* event = std::get_if<EventPtr>(&record))
            return std::visit([](const auto& held) { return held.getName(); }, **event);
        return as<fight::SEndFight>() ? fight::SEndFight::getName()
                                      : fight::SStartBureau::getName();
    }

    Record record;
    int index = 0; // from 1
    bool played = false;

    // SStartBureau
    bool isReady = false;
    List activeSkillEach;
    List passiveSkillEach;

    // SkillEach
    bool active = false;
    bool passive = false;

    // BeginRound and StartSkill: what was fired after them
    EventEntry* superSkill = nullptr;
    List manualSkills; // of a round, before its skill starts
    List attackerManual;
    List defenderManual;
    EventEntry* attackerSkill = nullptr;

    // SkillToSelf and SkillToTarget; SStartBureau and SkillEach have an `endSkill` too
    int timePoint = 0; // the record's, until the playback moves it
    EventEntry* endSkill = nullptr;
    List effects;
    List addEffects;
    List removeEffects;
    List banSkills;
    List resetSkillCds;
    EventEntry* mpCostRate = nullptr;
    EventEntry* reboundEffect22 = nullptr;
    EventEntry* reboundEffect32 = nullptr;
    EventEntry* releaserDead = nullptr;
    EventEntry* targetDead = nullptr;
    std::vector<Amount> targetHpChanges;

    // Effect
    EventEntry* fighterDead = nullptr;

    // FighterDead
    EventEntry* fighterRevive = nullptr;

    // What the entry's fighter, or its releaser, shows after it. On a FighterDead these are the
    // values with which the fighter rises again, or no hp and no mana.
    Vitals display;
    // SkillToTarget: what the target shows after it.
    Vitals targetDisplay;
};

} // namespace battle
