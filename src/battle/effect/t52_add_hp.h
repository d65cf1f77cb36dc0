#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Heals a share of the holder's maximum hp at every round start.
class AddHp : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToNormal(holder, cfg().param0);
        return true;
    }

    Id onProcess(Fighter& holder, Id) override
    {
        fight().effectChangeHp(cfgId(), holder, std::floor(holder.hpMax * mPercent));
        deCount();
        return 0;
    }

    double mPercent = 0;
};

} // namespace battle
