/*
 * Raises the holder's damage percentage on attaching and keeps the amount, so that undoing takes
 * back exactly what was added; the damage hook just counts uses.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder takes more damage from skills.
class DamageAddPercent : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mAddPercent = parseFormulaToInt(holder, cfg().param0, 0, 10000);
        holder.changeDamageAddPercent(mAddPercent);
        return true;
    }

    void undo(Fighter& holder) override { holder.changeDamageAddPercent(-mAddPercent); }

    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        // Damage from another effect uses it up too.
        if (!damage.isMissOrBlock())
            deCount();
        return std::nullopt;
    }

    double mAddPercent = 0;
};

} // namespace battle
