#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder's next damaging hit is critical; the following ones, as its price, cannot be.
class SureCritical : public Effect {
public:
    using Effect::Effect;

    bool attach(Fighter& target) override
    {
        mInvalidCount = parseFormulaToInt(target, cfg().param0, 1, 10);
        mProcessCount = 0;
        setHolder(target);
        target.addStatus(FST_Critical, cfgId());
        return true;
    }

private:
    void undo(Fighter& holder) override { holder.removeStatus(FST_Critical, cfgId()); }

    Id onProcess(Fighter&, Id) override
    {
        if (++mProcessCount == 1)
            return 1;
        if (mProcessCount >= mInvalidCount)
            detachSelf();
        return 0;
    }

    double mInvalidCount = 0;
    double mProcessCount = 0;
};

} // namespace battle
