#pragma once

#include <memory>
#include <optional>

#include "battle/logic/fight.h"

namespace battle {

// A damage on its way through the hooks of a fighter's effects. It comes from a skill or from an
// effect; the other id is 0.
struct Damage {
    double value = 0;
    Id skillId = 0;
    Id effectId = 0;

    bool bySkill() const { return skillId != 0; }
    bool isMissOrBlock() const { return skillId == Evade_Skill_Id || skillId == Block_Skill_Id; }
};

// What is released, by whom, and with which skill.
struct Release {
    const CEffect& ceffect;
    Fighter& releaser;
    const CSkill& cskill;
};

enum Priority { EFFECT_HighPriority, EFFECT_LowPriority };

// Something that a skill leaves on a fighter, its holder. This base keeps the duration and the
// link to another effect; the kinds fill in the protected hooks, which run only while the effect
// has a holder.
class Effect {
public:
    explicit Effect(const Release& release) : mRelease(release) {}
    virtual ~Effect() = default;
    Effect(const Effect&) = delete;
    Effect& operator=(const Effect&) = delete;

    const CEffect& cfg() const { return mRelease.ceffect; }
    Id cfgId() const { return cfg().id; }
    int type() const { return cfg().type; }
    bool isDetaching() const { return mDetaching; }
    virtual Priority priority() const { return EFFECT_LowPriority; }
    // The share of its time, in parts per 10000, that a harmful effect keeps beside this one.
    virtual double progArg() const { return 10000; }

    // What the releasing hit did to its target; none for a skill on the releaser itself.
    fight::TargetAction skillAction() const { return mSkillAction; } // no kind asks for it
    void setSkillAction(fight::TargetAction action) { mSkillAction = action; }

    // Whether the effect stays. What it has changed stays changed either way.
    virtual bool attach(Fighter& target);
    // Before this effect takes the place of an older one of its id.
    virtual void overlay(Effect&) {}
    void detach();
    // Runs at the row's process point, or when a status asks its adders; the asker gives the
    // argument and the answer their meaning.
    Id process(Id argument) { return mTargetFighter ? onProcess(*mTargetFighter, argument) : 0; }
    void onTime(int milliseconds);
    // The value that the damage goes on with, when the effect changes it.
    std::optional<double> onDamage(const Damage& damage)
    {
        return mTargetFighter ? onDamageTaken(*mTargetFighter, damage) : std::nullopt;
    }

protected:
    // Reads the parameters and makes the kind's changes; false refuses the effect.
    virtual bool apply(Fighter&) { return true; }
    // Takes back what `apply` did.
    virtual void undo(Fighter&) {}
    virtual Id onProcess(Fighter& holder, Id argument);
    virtual void onTimePassed(Fighter& holder, int milliseconds);
    virtual std::optional<double> onDamageTaken(Fighter&, const Damage&) { return std::nullopt; }

    Fighter& releaser() const { return mRelease.releaser; }
    Id skillId() const { return mRelease.cskill.id; }
    Fight& fight() const { return releaser().fight(); }
    const Rulebook& rules() const { return fight().rules(); }

    // Reads the duration and takes the holder; false when the duration comes to nothing.
    bool beginAttach(Fighter& target);
    // For the kinds that have no use for the common duration.
    void setHolder(Fighter& target) { mTargetFighter = &target; }
    // Uses up one of the uses of a counted effect.
    void deCount();
    void detachSelf();

    // Whether the damage is the hit of a skill with an attack formula.
    bool isDamagingHit(const Damage& damage) const;
    // Changes a fighter's mana or rage and reports the amount, whether all of it fits or not.
    void changeMp(Fighter& fighter, double amount) const;
    void changeSp(Fighter& fighter, double amount) const;
    void sendEffectProto(const Fighter& fighter, double mp, double sp) const;

private:
    Release mRelease;
    fight::TargetAction mSkillAction{};
    Fighter* mTargetFighter = nullptr;
    int mCounted = 0;          // the duration kind, once `beginAttach` has read it
    double mDurationParam = 0; // milliseconds or uses left
    bool mDetaching = false;
};

// An effect that acts while it is being attached and never stays.
class InstantEffect : public Effect {
public:
    using Effect::Effect;

    bool attach(Fighter& target) final
    {
        act(target);
        return false;
    }

protected:
    virtual void act(Fighter& target) = 0;
};

// A formula that fails gives the lower bound.
double parseFormulaToLimit(const Fighter& holder, const Formula* formula, double low, double high);
// The same, rounded up.
double parseFormulaToInt(const Fighter& holder, const Formula* formula, double low, double high);
// Parts per 10000 as a share from 0 to 1.
double parseFormulaToNormal(const Fighter& holder, const Formula* formula);

// Null for a row whose type names no kind.
std::unique_ptr<Effect> newEffect(const Release& release);

} // namespace battle
