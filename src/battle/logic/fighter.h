#pragma once

#include <array>
#include <optional>
#include <span>
#include <vector>

#include "battle/logic/fighter_property.h"
#include "battle/logic/number_queues.h"
#include "battle/logic/skill.h"

namespace battle {

class Effect;
class Fight;
class Rulebook;

// One side of one duel: its numbers, skills, statuses, effects and random numbers. Nothing carries
// over to the next duel.
class Fighter : public FighterProperty {
public:
    explicit Fighter(Fight& fight) : mFight(fight) {}
    Fighter(const Fighter&) = delete;
    Fighter& operator=(const Fighter&) = delete;

    void initInfo(const fight::FighterPublic& pubInfo, const fight::FighterDetail& detailInfo);

    Id id() const { return fighterId; }
    Fight& fight() const { return mFight; }
    const Rulebook& rules() const;
    Fighter& counter() const;

    // Random numbers.
    NumberQueues& numbers() { return mRandNumMap; }
    const NumberQueues& numbers() const { return mRandNumMap; }
    // An empty queue raises the battle alert and gives 0.
    double getRandNum(fight::RandType type);

    // Formulas, as this fighter sees the duel.
    double getAttack();
    FormulaParams getAttackParam() const;
    std::optional<double> parseFormula(const Formula& formula) const;
    std::optional<double> parseDamageFormula(const Formula& formula);
    double parseFormulaForTime(const Formula& formula, bool isDebuf, double high) const;

    // Damage passes the hooks of the fighter's effects first.
    void skillDamage(double value, Id skillId, SkillTo& writer);
    // Answers the damage taken; the record and the death are the fight's business.
    double effectDamage(double value, Id effectId);
    void changeMpCostRate(double partsPer10000);

    // Skills.
    std::span<const Skill> skills() const { return mSkills; }
    std::span<Skill> skills() { return mSkills; }
    Skill* getSkill(Id skillId);
    Skill* normalAttackSkill() { return mSkills.empty() ? nullptr : &mSkills.back(); }
    // The first ready skill of this trigger point.
    Skill* pickSkill(int triggerPoint);
    // The manual or ultimate skill with which the AI wants to answer.
    Skill* trySkillAi(const AiSource& source);
    void banSkill(Id skillId);
    void unbanSkill(Id skillId);
    // Category 0 resets every category.
    void resetSkillCd(int category, Id exceptSkill);
    void deSkillCd(int delta);

    // Statuses: a fighter is in one as long as any adder is listed for it.
    void addStatus(Status kind, Id adderId) { mStatuses[kind].push_back(adderId); }
    void removeStatus(Status kind, Id adderId);
    bool inStatus(Status kind) const { return !mStatuses[kind].empty(); }
    // A copy, since asking an adder may detach it.
    std::vector<Id> getStatusAdders(Status kind) const { return mStatuses[kind]; }
    // The first adder that is an attached effect; null when none is.
    Effect* statusFirstAdder(Status kind) const; // not called: every status asks all its adders

    // Effects.
    Effect* attachedEffect(Id effectId) const;
    std::vector<Effect*> attachedEffects() const;
    bool hasEffectByType(int type) const;
    bool hasDeBuff() const;
    // False only when an immunity refused the effect.
    bool attachEffect(Effect& effect);
    bool detachEffectWithId(Id effectId);
    void detachEffectWithType(std::span<const int> types, double count);
    // Moves an effect to the opponent, past its immunities, unless it holds one of that id.
    void transferEffect(Id effectId);
    void effectOnTime(int delta);
    void processEffect(int point);

    // Notes the effects that act at the start of this round; each call then runs the next one
    // that is still attached, and answers false when none is left.
    void collectEffect();
    bool nextBoundStartEffect();

private:
    double runDamageHooks(double value, Id skillId, Id effectId);
    bool isImmuneTo(Id effectId);
    // Its position in the list of effects.
    std::optional<std::size_t> hasEffect(Id effectId) const;
    void insertEffect(Effect& effect);
    void detachSlot(std::size_t slot);

    Fight& mFight;
    NumberQueues mRandNumMap;
    std::vector<Skill> mSkills;
    std::vector<Skill*> mAiSkills; // the ultimate skills, then the manual ones
    std::array<std::vector<Id>, kStatusCount> mStatuses;
    // Hooks attach and detach effects while this list is walked. So it is walked by position, and
    // a removed effect leaves NULL_EFFECT in its slot until the next round.
    std::vector<Effect*> mEffects;
    std::vector<Id> mBoundStartEffects;
    std::size_t mBoundStartEffectIndex = 0;
};

} // namespace battle
