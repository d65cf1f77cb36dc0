#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Lowers the holder's evasion by a tenth or more.
class EvadeDescend : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToInt(holder, cfg().param0, 1000, 10000);
        holder.evadeModifier.changeAddPercent(-mPercent);
        return true;
    }

    void undo(Fighter& holder) override { holder.evadeModifier.changeAddPercent(mPercent); }

    double mPercent = 0;
};

} // namespace battle
