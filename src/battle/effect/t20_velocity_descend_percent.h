#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Slows the holder down by a tenth or more.
class VelocityDescendPercent : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToInt(holder, cfg().param0, 1000, 10000);
        holder.velocityModifier.changeAddPercent(-mPercent);
        return true;
    }

    void undo(Fighter& holder) override { holder.velocityModifier.changeAddPercent(mPercent); }

    double mPercent = 0;
};

} // namespace battle
