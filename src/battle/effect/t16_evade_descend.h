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
        mEvadeDescendPercent = parseFormulaToInt(holder, cfg().param0, 1000, 10000);
        holder.evadeModifier.changeAddPercent(-mEvadeDescendPercent);
        return true;
    }

    void undo(Fighter& holder) override
    {
        holder.evadeModifier.changeAddPercent(mEvadeDescendPercent);
    }

    double mEvadeDescendPercent = 0;
};

} // namespace battle
