#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Lowers the holder's hit rating by a fixed amount.
class DescendHit : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mValue = parseFormulaToInt(holder, cfg().param0, 0, 100000);
        holder.hitModifier.changeAddValue(-mValue);
        return mValue > 0;
    }

    void undo(Fighter& holder) override { holder.hitModifier.changeAddValue(mValue); }

    double mValue = 0;
};

} // namespace battle
