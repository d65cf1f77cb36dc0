/*
 * Recomputes an attack bonus from the holder's missing hp at each skill damage, and remembers the
 * bonus in force so that it can be adjusted or removed.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder's attack grows with the hp that it had lost before each skill damage.
class AttackAdd : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mAddUint = parseFormulaToLimit(holder, cfg().param0, 1, 10000);
        mAddedPercent = 0;
        return true;
    }

    void undo(Fighter& holder) override
    {
        if (mAddedPercent > 0)
            holder.attackModifier.changeAddPercent(-mAddedPercent);
    }

    std::optional<double> onDamageTaken(Fighter& holder, const Damage& damage) override
    {
        if (!damage.bySkill() || holder.hpMax == 0)
            return std::nullopt;
        const double lost = holder.hpMax - holder.hp;
        // With 750 of 1000 hp and a unit of 20, 25 percent is lost and the bonus is 500.
        const double percent = std::floor(lost / holder.hpMax * 100 * mAddUint);
        // Applies just the difference, so bonuses do not pile up and healing lowers them.
        holder.attackModifier.changeAddPercent(percent - mAddedPercent);
        mAddedPercent = percent;
        return std::nullopt;
    }

    double mAddUint = 0;
    double mAddedPercent = 0;
};

} // namespace battle
