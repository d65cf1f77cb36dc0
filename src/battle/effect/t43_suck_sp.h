#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Moves an amount of rage from the target to the releaser.
class SuckSpPercent : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        const double wanted = makeInt(parseFormulaToLimit(target, cfg().param0, 0, 10000));
        if (wanted == 0)
            return;
        const double amount = std::min(wanted, target.sp);
        changeSp(target, -amount);
        changeSp(releaser(), amount);
    }
};

} // namespace battle
