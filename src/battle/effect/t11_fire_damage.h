#pragma once

#include "battle/effect/effect.h"

namespace battle {

// A burn: a share of the holder's maximum hp at every round start.
class FireDamage : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = std::max(parseFormulaToNormal(holder, cfg().param0), 0.01);
        holder.addStatus(FST_Firing, cfgId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_Firing, cfgId()); }

    Id onProcess(Fighter& holder, Id) override
    {
        fight().effectDamage(cfg(), holder, std::floor(holder.hpMax * mPercent));
        return 0;
    }

    double mPercent = 0;
};

} // namespace battle
