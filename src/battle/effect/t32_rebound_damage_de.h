#pragma once

#include "battle/effect/effect.h"

namespace battle {

// By chance turns a share of a skill damage away from the holder and onto the opponent.
class ReboundDamageDe : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mReboundPercent = std::max(parseFormulaToNormal(holder, cfg().param0), 0.3);
        mProb = parseFormulaToInt(holder, cfg().param1, 0, 10000);
        return mProb > 0;
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        if (!damage.bySkill() || holder.getRandNum(fight::RandEffect32) >= mProb)
            return std::nullopt;
        const double rebound = std::floor(damage.value * mReboundPercent);
        if (rebound <= 0)
            return std::nullopt;
        fight().effectDamage(cfg(), holder.counter(), rebound);
        deCount();
        return damage.value - rebound;
    }

    double mReboundPercent = 0;
    double mProb = 0;
};

} // namespace battle
