#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Heals the releaser by a share of the holder's skill damage, before any shield lowers it.
class SuckHpPercent : public Effect {
public:
    using Effect::Effect;

    Priority priority() const override { return EFFECT_HighPriority; }

private:
    bool apply(Fighter& holder) override
    {
        mSuckHpPercent = parseFormulaToLimit(holder, cfg().param0, 0, 10000);
        return mSuckHpPercent > 0;
    }

    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        if (!damage.bySkill())
            return std::nullopt;
        const double hp = std::floor(damage.value * mSuckHpPercent / 10000);
        if (hp > 0)
            fight().effectChangeHp(cfgId(), releaser(), hp);
        deCount();
        return std::nullopt;
    }

    double mSuckHpPercent = 0;
};

} // namespace battle
