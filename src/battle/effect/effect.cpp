/*
 * Carries an effect from attaching to detaching and turns config formulas into bounded numbers.
 * Attaching reads the duration, takes the holder and then lets the kind make its changes;
 * detaching takes them back and removes the linked effect. Time and uses run down the same
 * counter, and at zero the effect asks its holder to remove it by id.
 */
#include "battle/effect/effect.h"

#include <algorithm>

namespace battle {

namespace Duration = cfg::CEffectDurationType;

bool Effect::attach(Fighter& target)
{
    if (beginAttach(target) && apply(target))
        return cfg().durationType != Duration::INSTANT;
    // A transfer puts even a refused effect into the list; without a holder it does nothing there.
    mTargetFighter = nullptr;
    return false;
}

bool Effect::beginAttach(Fighter& target)
{
    mCounted = cfg().durationType;
    if (mCounted == Duration::TIME || mCounted == Duration::NUM) {
        const double longest = mCounted == Duration::TIME ? 200000000 : 2000;
        // A failed formula gives 0 and so refuses the effect, while 0.2 rounds up to 1 and lets it
        // stay.
        mDurationParam = parseFormulaToInt(target, cfg().durationParam, 0, longest);
        if (mDurationParam <= 0)
            return false;
    }
    mTargetFighter = &target;
    return true;
}

void Effect::detach()
{
    // Makes a second call harmless, since the first one clears the holder.
    if (!mTargetFighter)
        return;
    // Stays set through both the undoing and the linked removal, so `isDetaching` answers true for
    // calls made from within them.
    mDetaching = true;
    undo(*mTargetFighter);
    if (cfg().removeIdDetached > 0)
        mTargetFighter->detachEffectWithId(cfg().removeIdDetached);
    mTargetFighter = nullptr;
    mDetaching = false;
}

void Effect::detachSelf()
{
    if (mTargetFighter)
        mTargetFighter->detachEffectWithId(cfgId());
}

Id Effect::onProcess(Fighter&, Id)
{
    deCount();
    return 0;
}

void Effect::onTime(int milliseconds)
{
    if (mTargetFighter)
        onTimePassed(*mTargetFighter, milliseconds);
}

void Effect::onTimePassed(Fighter&, int milliseconds)
{
    if (mCounted != Duration::TIME)
        return;
    mDurationParam -= milliseconds;
    if (mDurationParam <= 0)
        detachSelf();
}

void Effect::deCount()
{
    // The kind is tested first, so a use never shortens a timed effect. With 2 uses, the second
    // one ends it.
    if (mCounted == Duration::NUM && --mDurationParam <= 0)
        detachSelf();
}

bool Effect::isDamagingHit(const Damage& damage) const
{
    if (!damage.bySkill() || damage.isMissOrBlock())
        return false;
    const CSkill* cskill = rules().cskill(damage.skillId);
    return cskill && cskill->dealsDamage();
}

void Effect::changeMp(Fighter& fighter, double amount) const
{
    fighter.changeMp(amount);
    sendEffectProto(fighter, amount, 0);
}

void Effect::changeSp(Fighter& fighter, double amount) const
{
    fighter.changeSp(amount);
    sendEffectProto(fighter, 0, amount);
}

void Effect::sendEffectProto(const Fighter& fighter, double mp, double sp) const
{
    fight().sendProto(fight::Effect{.fighterId = fighter.id(),
                                    .effectId = cfgId(),
                                    .mpChange = toAmount(mp),
                                    .spChange = toAmount(sp)});
}

double parseFormulaToLimit(const Fighter& holder, const Formula* formula, double low, double high)
{
    return std::clamp(holder.parseFormula(*formula).value_or(low), low, high);
}

double parseFormulaToInt(const Fighter& holder, const Formula* formula, double low, double high)
{
    return std::ceil(parseFormulaToLimit(holder, formula, low, high));
}

double parseFormulaToNormal(const Fighter& holder, const Formula* formula)
{
    // Not rounded to whole parts: 2500 gives 0.25 and 12.5 gives 0.00125.
    return parseFormulaToLimit(holder, formula, 0, 10000) / 10000;
}

} // namespace battle
