/*
 * Reads a share, a category and a switch on apply, then enlarges each damage that passes the
 * category test.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder takes more damage of one category; category 0 means all damage.
class AddDamage : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToNormal(holder, cfg().param0);
        mCategory = parseFormulaToInt(holder, cfg().param1, 0, 8);
        mAddEffectDamage = parseFormulaToInt(holder, cfg().param2, 0, 1) == 1;
        return true;
    }

    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        // A share of 0.25 turns 10 into 10 + floor(2.5) = 12; a damage of 3 gains 0 and uses
        // nothing up.
        const double addition = std::floor(damage.value * mPercent);
        if (damage.isMissOrBlock() || !isOfCategory(damage) || addition <= 0)
            return std::nullopt;
        deCount();
        return damage.value + addition;
    }

    bool isOfCategory(const Damage& damage) const
    {
        if (mCategory == 0)
            return true;
        if (damage.bySkill()) {
            const CSkill* cskill = rules().cskill(damage.skillId);
            // A skill without a row matches no category.
            return cskill && cskill->category == mCategory;
        }
        const CEffect* source = rules().ceffect(damage.effectId);
        // The switch matters only for a category other than 0, because category 0 has already
        // returned true.
        return mAddEffectDamage && source && source->category == mCategory;
    }

    double mPercent = 0;
    double mCategory = 0;
    bool mAddEffectDamage = false;
};

} // namespace battle
