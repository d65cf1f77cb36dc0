#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Hands the target's newest harmful effects to its opponent. One that cannot move counts too.
class TransferDebuf : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        double count = parseFormulaToInt(target, cfg().param0, 0, 10);
        const std::vector<Effect*> held = target.attachedEffects();
        for (auto effect = held.rbegin(); effect != held.rend() && count > 0; ++effect) {
            if ((*effect)->cfg().isDeBuff) {
                target.transferEffect((*effect)->cfgId());
                --count;
            }
        }
    }
};

} // namespace battle
