#pragma once

#include "battle/effect/effect.h"

namespace battle {

// A stun. A counted one ends with the damaging hits that its holder takes.
class Dizzy : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        holder.addStatus(FST_Dizzy, skillId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_Dizzy, skillId()); }

    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        if (isDamagingHit(damage))
            deCount();
        return std::nullopt;
    }
};

} // namespace battle
