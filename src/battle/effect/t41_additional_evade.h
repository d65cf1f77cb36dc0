#pragma once

#include "battle/effect/effect.h"

namespace battle {

// A chance to turn aside a hit that has landed. Each such hit is a use, evaded or not.
class AdditionalEvade : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mProb = parseFormulaToInt(holder, cfg().param0, 0, 10000);
        holder.addStatus(FST_AdditionalEvade, cfgId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_AdditionalEvade, cfgId()); }

    Id onProcess(Fighter& holder, Id) override
    {
        const bool evades = holder.getRandNum(fight::RandEffect41) < mProb;
        deCount();
        return evades ? 1 : 0;
    }

    double mProb = 0;
};

} // namespace battle
