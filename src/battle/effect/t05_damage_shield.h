/*
 * Works out a pool of hp once, on attaching, and lets each damage draw on it until it is empty.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Absorbs a share of the holder's maximum hp, then breaks.
class DamageShield : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        const double percent = parseFormulaToNormal(holder, cfg().param0);
        mAbsorb = std::floor(holder.hpMax * percent);
        return percent > 0;
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        // A small share of a small maximum can round down to 0; such a shield leaves at the first
        // damage.
        if (mAbsorb <= 0) {
            detachSelf();
            return std::nullopt;
        }
        if (holder.inStatus(FST_PreventDamage) || holder.inStatus(FST_PreventDamageWithCount))
            return std::nullopt;
        // With 300 left, a damage of 200 leaves 100, and a following 250 passes on 150.
        if (damage.value < mAbsorb) {
            mAbsorb -= damage.value;
            return 0;
        }
        const double rest = damage.value - mAbsorb;
        mAbsorb = 0;
        detachSelf();
        return rest;
    }

    double mAbsorb = 0;
};

} // namespace battle
