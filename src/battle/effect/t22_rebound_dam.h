/*
 * Answers skill damage with effect damage to the opponent, and leaves the holder's own damage as
 * it is.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Thorns: the opponent takes a share of the skill damage too.
class ReboundDamage : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mReboundPercent = parseFormulaToNormal(holder, cfg().param0);
        return true;
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        // Rounding down can leave nothing: 9 at a share of 0.1 gives 0, which neither rebounds nor
        // costs a use.
        const double rebound = std::floor(damage.value * mReboundPercent);
        if (damage.bySkill() && rebound > 0) {
            fight().effectDamage(cfg(), holder.counter(), rebound);
            deCount();
        }
        return std::nullopt;
    }

    double mReboundPercent = 0;
};

} // namespace battle
