#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Removes effects of the listed kinds, oldest first.
class EffectTypeCleaner : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        const double cleanCount = parseFormulaToInt(target, cfg().param0, 0, 100);
        if (cleanCount > 0)
            target.detachEffectWithType(cfg().param3List, cleanCount);
    }
};

} // namespace battle
