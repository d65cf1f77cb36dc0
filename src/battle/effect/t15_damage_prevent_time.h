#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Cancels skill damage. A miss uses it up like a hit.
class DamagePreventTime : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        holder.addStatus(FST_PreventDamage, cfgId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_PreventDamage, cfgId()); }

    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        if (!damage.bySkill())
            return std::nullopt;
        deCount();
        return 0;
    }
};

} // namespace battle
