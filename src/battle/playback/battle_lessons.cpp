// The guide fight's lessons on manual and ultimate skills, given while the first enemy attacks.
#include "battle/playback/battle.h"

namespace battle {
namespace {

constexpr double kBetweenLessons = 0.1; // seconds

} // namespace

// On the stage's clock, so that a lesson never comes in the middle of a manual skill.
void Battle::scheduleLesson(double seconds)
{
    mStage.delayCall(seconds, onThisWalk([this] {
                         if (hasManualSkill())
                             scheduleLesson(kBetweenLessons);
                         else
                             giveLesson();
                     }));
}

// One at a time: there is only one hand to point with.
void Battle::giveLesson()
{
    const Fight* fight = mDriver.fightLogic();
    if (mInLesson || !hasDriver() || !fight || fight->bureauOver() ||
        fight->bureauNum() != currentBureauNum())
        return;
    const Skill* manual = mDriver.getFighterSkill(true, TP_Skill_Manual);
    const Skill* ultimate = mDriver.getFighterSkill(true, TP_Skill_Unique);
    if (!mData.manualGuideDone) {
        mData.manualGuideDone = true;
        if (manual)
            return holdForLesson(FGS_MANUAL, manual->id());
    }
    if (!mData.superGuideDone && ultimate && ultimate->canPerform()) {
        mData.superGuideDone = true;
        holdForLesson(FGS_SUPER, ultimate->id());
    }
}

// The clock holds too: an ultimate skill of the enemy would lock the button that the hand is on.
void Battle::holdForLesson(int tipId, Id skillId)
{
    mInLesson = true;
    mStage.pause();
    mStage.pauseDelayCall();
    const Done pressed = [this] {
        mInLesson = false;
        mStage.resume();
        if (!hasManualSkill())
            mStage.resumeDelayCall();
        scheduleLesson(kBetweenLessons);
    };
    mHud.showGuideTip(tipId, [=, this] {
        if (tipId == FGS_MANUAL)
            mHud.showManualGuide(skillId, pressed);
        else
            mHud.showSuperGuide(skillId, pressed);
    });
}

} // namespace battle
