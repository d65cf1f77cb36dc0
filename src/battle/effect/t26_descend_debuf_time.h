/*
 * Changes no duration itself: it marks the holder and offers its percentage to whoever asks.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Shortens the harmful effects that keep their own time.
class DescendDebufTime : public Effect {
public:
    using Effect::Effect;

    double progArg() const override { return mDescendPercent; }

private:
    bool apply(Fighter& holder) override
    {
        // The part that is kept, not the cut: 4000 leaves 40 percent, and a failed formula leaves
        // nothing.
        mDescendPercent = parseFormulaToInt(holder, cfg().param0, 0, 10000);
        holder.addStatus(FST_DescendDebufTime, cfgId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_DescendDebufTime, cfgId()); }

    double mDescendPercent = 0;
};

} // namespace battle
