/*
 * Adds a percentage to the holder's mana cost rate on apply and takes the same amount back on
 * undo.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder's skills cost more mana.
class MpCostRate : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToInt(holder, cfg().param0, 0, 30000);
        if (mPercent == 0)
            return false;
        holder.changeMpCostRate(mPercent);
        return true;
    }

    void undo(Fighter& holder) override { holder.changeMpCostRate(-mPercent); }

    // Kept so that undo reverses exactly what was added.
    double mPercent = 0;
};

} // namespace battle
