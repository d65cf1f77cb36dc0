#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Drains a share of the holder's maximum mana at every round start.
class DescendMp : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mPercent = parseFormulaToNormal(holder, cfg().param0);
        holder.addStatus(FST_MpCostDetach, cfgId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_MpCostDetach, cfgId()); }

    Id onProcess(Fighter& holder, Id) override
    {
        changeMp(holder, -std::floor(holder.mpMax * mPercent));
        deCount();
        return 0;
    }

    double mPercent = 0;
};

} // namespace battle
