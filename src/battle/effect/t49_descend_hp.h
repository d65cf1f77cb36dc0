/*
 * Works out an amount between 0 and 1000000 for the target and deals it as effect damage if it is
 * above zero.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Deals a fixed damage.
class DescendHpValue : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        const double value = parseFormulaToInt(target, cfg().param0, 0, 1000000);
        if (value > 0)
            fight().effectDamage(cfg(), target, value);
    }
};

} // namespace battle
