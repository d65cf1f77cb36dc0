#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Brings the holder back at each death, for mana, with a chance that fades round by round.
class Revive : public Effect {
public:
    using Effect::Effect;

private:
    bool apply(Fighter& holder) override
    {
        mHpPercent = parseFormulaToLimit(holder, cfg().param0, 0, 5000);
        mReviveProb = parseFormulaToInt(holder, cfg().param1, 0, 10000);
        mProbDecPerRound = parseFormulaToInt(holder, cfg().param2, 0, 10000);
        mMpCost = parseFormulaToInt(holder, cfg().param3, 0, 100);
        return true;
    }

    Id onProcess(Fighter& holder, Id) override
    {
        if (holder.hp > 0)
            return 0;
        if (mMpCost > 0) {
            if (holder.mp < mMpCost)
                return 0;
            holder.changeMp(-mMpCost);
        }
        const double prob = mReviveProb - mProbDecPerRound * fight().getRoundNum();
        if (prob <= 0 || prob <= holder.getRandNum(fight::RandEffect37))
            return 0;
        // The record of the death tells of the revival.
        const double hp = std::floor(holder.hpMax * mHpPercent / 10000);
        if (hp > 0)
            fight().effectChangeHp(0, holder, hp);
        return 0;
    }

    double mHpPercent = 0;
    double mReviveProb = 0;
    double mProbDecPerRound = 0;
    double mMpCost = 0;
};

} // namespace battle
