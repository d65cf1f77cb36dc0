#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Adds a share of the last skill damage that the holder took to its attack.
class ReboundLastDamage : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        const double percent = parseFormulaToNormal(holder, cfg().param0);
        mAttedAttack = std::floor(holder.lastSkillDamage * percent);
        holder.attackModifier.changeAddValue(mAttedAttack);
        return mAttedAttack > 0;
    }

    void undo(Fighter& holder) override { holder.attackModifier.changeAddValue(-mAttedAttack); }

    double mAttedAttack = 0;
};

} // namespace battle
