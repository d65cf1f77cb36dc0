// Manual and ultimate skills, which are fired in the middle of something else.
#include "battle/playback/player.h"

namespace battle {

// Each for the moment after the start of its round or skill at which it was fired. A tap just
// before that start is timed from the skill before; it still precedes the hit and every later tap.
void Player::scheduleAll(EventEntry::List fired, const EventEntry& last)
{
    if (last.superSkill)
        fired.push_back(last.superSkill);
    std::ranges::sort(fired, {}, &EventEntry::index);
    // One of time point 0, and all later ones, were fired after the skill: the walk comes to them.
    if (last.as<fight::StartSkill>()) {
        const auto atTheEnd = [](const EventEntry* skill) { return skill->timePoint <= 0; };
        fired.erase(std::ranges::find_if(fired, atTheEnd), fired.end());
    }

    const CSkill* interrupted = mRules.cskill(last.skillId());
    for (auto skill = fired.begin(); skill != fired.end(); ++skill) {
        int timePoint =
            (*std::ranges::min_element(skill, fired.end(), {}, &EventEntry::timePoint))->timePoint;
        if (interrupted && last.attackerSkill && (*skill)->index < last.attackerSkill->index)
            timePoint = std::min(timePoint, interrupted->validTimeMS);
        schedule(*skill, std::max(timePoint, 0));
    }
}

void Player::schedule(EventEntry* fired, int timePoint)
{
    mStage.delayCall(timePoint / 1000.0, [this, fired] {
        if (fired->played || fired->index < mPosition)
            return;
        if (mRules.triggerPointOf(fired->skillId()) == TP_Skill_Manual)
            playManualSkill(*fired);
        else if (fired->as<fight::SkillToTarget>())
            playSuperSkill(*fired);
    });
}

void Player::playManualSkill(EventEntry& entry)
{
    if (mStopped)
        return;
    entry.played = true;
    if (hasManualSkill() && mManualProto.back()->timePoint == 0)
        entry.timePoint = 0;
    mManualProto.push_back(&entry);
    if (mManualProto.size() > 1)
        return;
    mStage.pauseCA();
    mStage.pauseDelayCall();
    showManualSkill(entry);
}

// All at once: no miss, no blow by blow, no rebound and no death animation.
void Player::showManualSkill(EventEntry& entry)
{
    const bool left = mShown.isLeft(entry.releaserId());
    mShown.showValues(entry.display, left, entry.index);
    if (const auto* toTarget = entry.as<fight::SkillToTarget>()) {
        mStage.playHpCA(toTarget->releaserResult.hpChange, left);
        mShown.showValues(entry.targetDisplay, !left, entry.index);
        mStage.playHpCA(toTarget->targetResult.hpChange, !left);
    } else {
        mStage.playHpCA(entry.as<fight::SkillToSelf>()->result.hpChange, left);
    }

    const AnimationPtr animation = add(Cue::createSkillAttackCA, left, entry.skillId());
    animation->activeSession(Animation::kHitSession, true);
    animation->play({
        .onEvent = onThisWalk([this, &entry](std::string_view event) {
            if (event == "death" && entry.endSkill)
                mShown.showFallenAt(entry.endSkill->index);
        }),
        .onEnd = onThisWalk([this] { playNextManualSkill(); }),
    });

    mShown.process(&entry);
    countSkill(entry);
    mShown.processEffects(entry.effects);
    for (const auto* list :
         {&entry.addEffects, &entry.removeEffects, &entry.banSkills, &entry.resetSkillCds})
        mShown.process(*list);
    mShown.process(entry.mpCostRate);
}

void Player::playNextManualSkill()
{
    const EventEntry& finished = *mManualProto.front();
    mManualProto.pop_front();
    if (finished.endSkill) {
        skipBetween(finished.index, finished.endSkill->index);
        mShown.showValuesAt(finished.endSkill->index);
    }
    advanceSkill(finished.skillId());
    if (hasManualSkill())
        return showManualSkill(*mManualProto.front());

    updateSkillInfo();
    mStage.resumeDelayCall();
    mStage.resumeCA();
    resumeWalk();
}

// Those that still wait are left to be passed over like any skill that was never shown.
void Player::clearManualSkill()
{
    if (!hasManualSkill())
        return;
    for (EventEntry* entry : mManualProto)
        entry->played = entry == mManualProto.front();
    advanceSkill(mManualProto.front()->skillId());
    mManualProto.clear();
    mStage.resumeDelayCall();
    mStage.resumeCA();
}

void Player::playSuperSkill(EventEntry& entry)
{
    if (mStopped)
        return;
    takeOver();
    passUpTo(entry.index - 1);
    mPosition = entry.index;
    mStage.resetCamera();
    mStage.resetArmature(true);
    mHud.enableClickSkill(false);
    mStage.removeSkillAttackCA(entry.skillId(), false);

    playSkillToTarget(entry, nullptr);
    mHud.showSkip(onThisWalk([this, &entry] {
        if (mSkill.hit == &entry && mSkill.animation && mSkill.hitsShown == 0)
            playSkipSuperSkill();
    }));
}

void Player::playSkipSuperSkill()
{
    takeOver();
    mStage.resetCamera();
    mStage.resetArmature(true, true);
    mStage.removeSuperSkillCA(mSkill.skillId, mSkill.left);

    mSkill.waitedFor = 1;
    animate(Cue::playSuperSkipCA, true, 0, [this] {
        const EventEntry& hit = *mSkill.hit;
        const auto& record = *hit.as<fight::SkillToTarget>();
        mStage.hpChange(hit.targetDisplay.hp, !mSkill.left, hit.index);
        mStage.playHpCA(record.targetResult.hpChange, !mSkill.left,
                        record.targetAction == Defender_Critical);
        showDeath(true);
        showDeath(false);
        onSkillAnimationEnd();
    });
}

} // namespace battle
