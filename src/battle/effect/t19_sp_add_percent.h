/*
 * Adds a share to the holder's rage rate and later subtracts the same share.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder gains rage faster.
class SpAddPercent : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        // A result of 2500 gives 0.25.
        mRate = parseFormulaToInt(holder, cfg().param0, 0, 10000) / 10000;
        holder.spAddRate += mRate;
        return true;
    }

    void undo(Fighter& holder) override { holder.spAddRate -= mRate; }

    double mRate = 0;
};

} // namespace battle
