#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Heals a share of the target's maximum hp.
class AddHpOnce : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        const double percent = parseFormulaToNormal(target, cfg().param0);
        if (percent > 0)
            fight().effectChangeHp(cfgId(), target, std::floor(target.hpMax * percent));
    }
};

} // namespace battle
