#pragma once

#include "battle/data/constants.h"

namespace battle {

// Writes what a skill does into the record that describes it, while the record waits in the queue.
class SkillTo {
public:
    // Every change goes into this one result, whichever fighter it touches.
    explicit SkillTo(fight::Change& result) : mOwn(&result), mOther(&result) {}

    explicit SkillTo(fight::SkillToTarget& record)
        : mOwn(&record.releaserResult), mOther(&record.targetResult), mToTarget(&record)
    {
    }

    void setTargetAction(fight::TargetAction action)
    {
        if (mToTarget)
            mToTarget->targetAction = action;
    }

    void hpChange(Id fighterId, double value) { resultOf(fighterId).hpChange += toAmount(value); }
    void mpChange(Id fighterId, double value) { resultOf(fighterId).mpChange += toAmount(value); }
    void spChange(Id fighterId, double value) { resultOf(fighterId).spChange += toAmount(value); }
    void addEffect(Id fighterId, Id effectId)
    {
        resultOf(fighterId).addedEffects.push_back(effectId);
    }

private:
    fight::Change& resultOf(Id fighterId)
    {
        return mToTarget && fighterId != mToTarget->releaserId ? *mOther : *mOwn;
    }

    fight::Change* mOwn;
    fight::Change* mOther;
    fight::SkillToTarget* mToTarget = nullptr;
};

} // namespace battle
