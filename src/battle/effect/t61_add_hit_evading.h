#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The releaser's hit rating grows with each evasion of the holder, until the holder is hit.
// A bonus that has grown when the effect ends stays for the duel.
class AddHitFiring : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mValue = parseFormulaToInt(holder, cfg().param0, 0, 10000);
        mHit = 0;
        return true;
    }

    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        if (!damage.bySkill())
            return std::nullopt;
        const double change = damage.skillId == Evade_Skill_Id ? mValue : -mHit;
        mHit += change;
        releaser().hitModifier.changeAddValue(change);
        deCount();
        return std::nullopt;
    }

    double mValue = 0;
    double mHit = 0;
};

} // namespace battle
