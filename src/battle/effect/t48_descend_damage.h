/*
 * Rolls for each skill damage the holder takes and, on success, returns it lowered by the share
 * worked out on apply.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// By chance takes a share off a skill damage.
class DescendDamage : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        // Even a formula result of 0.1 gives a share of 0.3.
        mDescendPercent = std::max(parseFormulaToNormal(holder, cfg().param0), 0.3);
        mProb = parseFormulaToInt(holder, cfg().param1, 0, 10000);
        return mProb > 0;
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        if (!damage.bySkill() || holder.getRandNum(fight::RandEffect48) >= mProb)
            return std::nullopt;
        // At 0.3 a damage of 3 gives floor(0.9) = 0, so it stays whole and no use is counted.
        const double reduction = std::floor(damage.value * mDescendPercent);
        if (reduction <= 0)
            return std::nullopt;
        deCount();
        return damage.value - reduction;
    }

    double mDescendPercent = 0;
    double mProb = 0;
};

} // namespace battle
