#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder regains mana with each damaging hit that it takes, up to a total.
class RecoverMp : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mValue = parseFormulaToInt(holder, cfg().param0, 0, 10000);
        mUpper = parseFormulaToInt(holder, cfg().param1, 0, 10000);
        mCurTotal = 0;
        return true;
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        if (!isDamagingHit(damage))
            return std::nullopt;
        const double gain = std::min(mValue, mUpper - mCurTotal);
        if (gain > 0) {
            changeMp(holder, gain);
            mCurTotal += gain;
        }
        deCount();
        return std::nullopt;
    }

    double mValue = 0;
    double mUpper = 0;
    double mCurTotal = 0;
};

} // namespace battle
