#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Raises or lowers the holder's defence by a share.
class DefenceChange : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mChangePercent = parseFormulaToInt(holder, cfg().param0, -10000, 10000);
        holder.defenceModifier.changeAddPercent(mChangePercent);
        return true;
    }

    void undo(Fighter& holder) override
    {
        holder.defenceModifier.changeAddPercent(-mChangePercent);
    }

    double mChangePercent = 0;
};

} // namespace battle
