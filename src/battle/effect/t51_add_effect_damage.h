#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Effects of the listed kinds hurt the holder more. Every effect damage is a use.
class AddEffectDamage : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = std::max(parseFormulaToNormal(holder, cfg().param0), 0.1);
        return !cfg().param3List.empty();
    }

    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        const CEffect* source = damage.bySkill() ? nullptr : rules().ceffect(damage.effectId);
        if (!source)
            return std::nullopt;
        deCount();
        if (std::ranges::count(cfg().param3List, source->type) == 0)
            return std::nullopt;
        return damage.value + std::floor(damage.value * mPercent);
    }

    double mPercent = 0;
};

} // namespace battle
