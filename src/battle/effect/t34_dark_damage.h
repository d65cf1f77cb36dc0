#pragma once

#include "battle/effect/effect.h"

namespace battle {

// A poison: a share of the holder's maximum hp at every round start, weaker each time.
class DarkDamage : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToInt(holder, cfg().param0, 100, 2000) / 10000;
        mPercentDelta = parseFormulaToNormal(holder, cfg().param1);
        return true;
    }

    Id onProcess(Fighter& holder, Id) override
    {
        const double value = std::floor(holder.hpMax * mPercent);
        if (value > 0)
            fight().effectDamage(cfg(), holder, value);
        mPercent -= mPercentDelta;
        deCount();
        return 0;
    }

    double mPercent = 0;
    double mPercentDelta = 0;
};

} // namespace battle
