#pragma once

#include <map>
#include <tuple>

#include "battle/data/fight_data.h"
#include "battle/playback/stage.h"

namespace battle {

// What lasts on screen from one entry to the next: the bars, the effects' loops, bans and mana
// costs. Entries are shown out of their order and some more than once, so for each of these the
// entry that stands latest in the list decides.
class ShownState {
public:
    ShownState(FightData& data, const Rulebook& rules, Stage& stage);

    // Both fighters start afresh, from the record of that duel. They are copies: the fight's own
    // battlers follow the duel that arrived last, which may be far ahead.
    void startBureau(const EventEntry& bureau, const Battler& active, const Battler& passive);
    // Blank before the first duel.
    Battler* fighter(bool left) { return left ? &mActiveFighter : &mPassiveFighter; }
    bool isLeft(Id fighterId) const;

    // Copies the entry's values onto the battlers, which the skill buttons read.
    void updateFighter(const EventEntry& entry);
    void showValues(const Vitals& values, bool left, int index);
    // The bars of both sides as they stand after that entry.
    void showValuesAt(int index);
    // Whoever has no hit points left after that entry lies, also when no death has been shown.
    void showFallenAt(int index);
    // The last values known at or before that entry.
    Vitals getHpMpSp(Id fighterId, int index) const;

    // Applies what lasts of the entry, silently, and marks it played. Null does nothing.
    void process(EventEntry* entry);
    void process(const EventEntry::List& entries);
    // The effects that a skill's own record names.
    void processAddedEffects(const EventEntry& skill);
    // Bars and floating numbers of effects that act during a skill.
    void processEffects(const EventEntry::List& effects);
    void floatNumbers(const fight::Effect& effect);

private:
    enum class Aspect { Values, Effect, Ban, MpCostRate };

    // True, and remembered, unless that entry or a later one has had its say.
    bool isNews(Aspect aspect, bool left, Id id, int index);
    void setEffect(Id effectId, bool left, bool held, int index);
    void setBan(const EventEntry& entry, bool banned);
    void processDuelStartEffects(const fight::SkillEach& skill, int index);

    FightData& mData;
    const Rulebook& mRules;
    Stage& mStage;
    Battler mActiveFighter;
    Battler mPassiveFighter;
    std::map<std::tuple<Aspect, bool, Id>, int> mLatest;
};

} // namespace battle
