/*
 * Marks the holder with a status on apply and, when processed, hands out the id of the effect to
 * append.
 */
#pragma once

#include "battle/effect/effect.h"

namespace battle {

// The holder's automatic skills put one more effect on their target.
class SetAutoSkillAppendEffect : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mAppendEffectId = parseFormulaToInt(holder, cfg().param0, 0, 100000000);
        // Id 0 means nothing to append, so the effect fails before any status is set.
        if (mAppendEffectId == 0)
            return false;
        holder.addStatus(FST_AutoSkillAppendEffet, cfgId());
        return true;
    }

    void undo(Fighter& holder) override { holder.removeStatus(FST_AutoSkillAppendEffet, cfgId()); }

    Id onProcess(Fighter&, Id) override
    {
        deCount();
        return static_cast<Id>(mAppendEffectId);
    }

    double mAppendEffectId = 0;
};

} // namespace battle
