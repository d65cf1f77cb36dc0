#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Removes effects by id, in the order of its list.
class EffectIdCleaner : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        double cleanCount = parseFormulaToInt(target, cfg().param0, 0, 100);
        for (const Id effectId : cfg().param3List) {
            if (cleanCount <= 0)
                return;
            if (target.detachEffectWithId(effectId))
                --cleanCount;
        }
    }
};

} // namespace battle
