#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The target pays a share of its hp for mana.
class RecoverMpByHp : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        const double hp = std::floor(target.hp * parseFormulaToNormal(target, cfg().param0));
        const double addingMp = parseFormulaToInt(target, cfg().param1, 0, 10000);
        if (hp <= 0)
            return;
        fight().effectChangeHp(cfgId(), target, -hp);
        changeMp(target, addingMp);
    }
};

} // namespace battle
