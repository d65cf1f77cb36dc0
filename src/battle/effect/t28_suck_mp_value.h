#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Each automatic skill that hits the holder moves some of its mana to the releaser.
class SuckMpValue : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mSuckMpValue = parseFormulaToInt(holder, cfg().param0, 0, 10000);
        return mSuckMpValue > 0;
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        const CSkill* cskill = damage.bySkill() ? rules().cskill(damage.skillId) : nullptr;
        if (!cskill || !cskill->isAutomatic() || holder.mp <= 0)
            return std::nullopt;
        const double drained = std::min(holder.mp, mSuckMpValue);
        changeMp(holder, -drained);
        changeMp(releaser(), drained);
        deCount();
        return std::nullopt;
    }

    double mSuckMpValue = 0;
};

} // namespace battle
