/*
 * Fixes a share on apply and adds it, rounded down, to damage that arrives while the holder has
 * the burning status.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder takes more damage while it burns.
class AddDamageFiring : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToNormal(holder, cfg().param0);
        return true;
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        const double addition = std::floor(damage.value * mPercent);
        // A miss, a block or an addition rounded to 0 leaves the count of uses untouched.
        if (damage.isMissOrBlock() || !holder.inStatus(FST_Firing) || addition <= 0)
            return std::nullopt;
        deCount();
        return damage.value + addition;
    }

    double mPercent = 0;
};

} // namespace battle
