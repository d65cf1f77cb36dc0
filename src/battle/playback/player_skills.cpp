// Automatic and ultimate skills keyframe by keyframe, effects that act, deaths and revivals.
#include "battle/playback/player.h"

#include <utility>

namespace battle {
namespace {

using Slot = Animation::Slot;

// By the skill's own blow or its rebound, or else by one of the effects that acted during it.
EventEntry* deathDuring(const EventEntry& hit, bool ofTarget)
{
    if (EventEntry* linked = ofTarget ? hit.targetDead : hit.releaserDead)
        return linked;
    const Id fighterId = ofTarget ? hit.as<fight::SkillToTarget>()->targetId : hit.releaserId();
    EventEntry* death = nullptr;
    for (const EventEntry* effect : hit.effects) {
        if (effect->fighterDead && effect->fighterId() == fighterId)
            death = effect->fighterDead;
    }
    return death;
}

bool isForGood(const EventEntry* death)
{
    return death && death->display.hp <= 0;
}

} // namespace

void Player::showCosts(EventEntry& start)
{
    mShown.showValues(start.display, mShown.isLeft(start.releaserId()), start.index);
    mHud.enableClickSkill(true);
    mShown.processEffects(start.effects);
    mShown.process(start.removeEffects);
}

void Player::playStartSkill(EventEntry& entry)
{
    showCosts(entry);
    if (entry.attackerSkill) {
        playSkillToTarget(*entry.attackerSkill, &entry);
    } else {
        // An ultimate skill or the end of the duel came before it took effect.
        countSkill(entry);
        startSkillShow({entry.skillId(), mShown.isLeft(entry.releaserId()), &entry});
    }

    EventEntry::List fired = entry.attackerManual;
    fired.insert(fired.end(), entry.defenderManual.begin(), entry.defenderManual.end());
    scheduleAll(std::move(fired), entry);
}

void Player::playSkillToTarget(EventEntry& hit, EventEntry* start)
{
    mShown.updateFighter(hit);
    countSkill(hit);
    startSkillShow({hit.skillId(), mShown.isLeft(hit.releaserId()), start});
    showHit(hit);
}

void Player::startSkillShow(SkillShow show)
{
    mSkill = std::move(show);
    mSkill.animation = add(Cue::createSkillAttackCA, mSkill.left, mSkill.skillId);
    mSkill.animation->play({
        .onEvent = onThisWalk([this](std::string_view event) { onSkillEvent(event); }),
        .onEnd = onThisWalk([this] { onSkillAnimationEnd(); }),
    });
}

// The target's hp waits for the first blow.
void Player::showHit(EventEntry& hit)
{
    const auto& record = *hit.as<fight::SkillToTarget>();
    mSkill.hit = &hit;
    hit.played = true;
    mShown.updateFighter(hit);
    mShown.showValues(hit.display, mSkill.left, hit.index);
    mStage.playHpCA(record.releaserResult.hpChange, mSkill.left);
    mStage.mpChange(hit.targetDisplay.mp, !mSkill.left, hit.index);
    mStage.spChange(hit.targetDisplay.sp, !mSkill.left, hit.index);
    mShown.process(hit.banSkills);
    const auto action = record.targetAction;
    mSkill.animation->activeSession(Animation::kHitSession,
                                    action == Defender_Injured || action == Defender_Critical);
}

void Player::onSkillEvent(std::string_view event)
{
    if (!mSkill.hit)
        return;
    if (event == "miss") {
        mShown.process(mSkill.hit->removeEffects);
        showMiss([this] { countOff(); });
    } else if (event == "buff") {
        showBuffs();
    } else if (event == "boss") {
        if (mSkill.left && mData.isBoss && isForGood(deathDuring(*mSkill.hit, true)))
            add(Cue::createBloodCA)->play({});
    } else if (event == "attacked") {
        showNextHit();
    } else if (event == "attacked1") {
        showRebounds();
    } else if (event == "death" || event == "death1") {
        showDeath(event == "death");
    }
}

void Player::showMiss(Done done)
{
    const auto action = mSkill.hit->as<fight::SkillToTarget>()->targetAction;
    if (action != Defender_Evade && action != Defender_SkillEvade)
        return;
    mStage.playEvadeCA(!mSkill.left);
    mSkill.animation->release(Slot::Defender);
    ++mSkill.waitedFor;
    animate(action == Defender_Evade ? Cue::createMissCA : Cue::createSkillMissCA, !mSkill.left, 0,
            std::move(done));
}

void Player::showBuffs()
{
    const EventEntry& hit = *mSkill.hit;
    mShown.processAddedEffects(hit);
    mShown.process(hit.addEffects);
    mShown.processEffects(hit.effects);
    mShown.process(hit.mpCostRate);
}

void Player::showNextHit()
{
    const EventEntry& hit = *mSkill.hit;
    const std::size_t blow = mSkill.hitsShown++;
    if (blow == 0) {
        if (!mSkill.start)
            mHud.hideSkip();
        mStage.hpChange(hit.targetDisplay.hp, !mSkill.left, hit.index);
    }
    if (blow < hit.targetHpChanges.size())
        mStage.playHpCA(hit.targetHpChanges[blow], !mSkill.left,
                        hit.as<fight::SkillToTarget>()->targetAction == Defender_Critical);
}

void Player::showRebounds()
{
    if (std::exchange(mSkill.reboundShown, true))
        return;
    const bool left = mSkill.left;
    if (const EventEntry* rebound = mSkill.hit->reboundEffect22) {
        mStage.hpChange(rebound->display.hp, left, rebound->index);
        mStage.playReboundHpCA(rebound->as<fight::Effect>()->hpChange, left);
    }
    if (const EventEntry* rebound = mSkill.hit->reboundEffect32) {
        mStage.hpChange(rebound->display.hp, left, rebound->index);
        const Amount change = rebound->as<fight::Effect>()->hpChange;
        add(Cue::createReboundCA, !left)->play({.onEvent = [=, this](std::string_view event) {
            if (event == "attacked")
                mStage.playReboundHpCA(change, left);
        }});
    }
}

void Player::showDeath(bool ofTarget)
{
    EventEntry* death = deathDuring(*mSkill.hit, ofTarget);
    if (!death || !(ofTarget ? mSkill.targetStands : mSkill.releaserStands))
        return;
    (ofTarget ? mSkill.targetStands : mSkill.releaserStands) = false;
    skipBetween(mSkill.hit->index, death->index);
    ++mSkill.waitedFor;
    // Without its animation the skill was skipped, and the knock-out with it.
    if (mSkill.animation)
        mSkill.animation->release(ofTarget ? Slot::Defender : Slot::Attacker);
    playFighterDead(*death, [this] { countOff(); });
    if (mSkill.animation && ofTarget && !mSkill.start && isForGood(death)) {
        ++mSkill.waitedFor;
        animate(Cue::createKOCA, true, 0, [this] { countOff(); });
    }
}

void Player::onSkillAnimationEnd()
{
    if (mSkill.hit && mSkill.hit->endSkill)
        skipBetween(mSkill.hit->index, mSkill.hit->endSkill->index);
    leaveSkillShow();
    countOff();
}

// The skill's animation has ended or is being taken away.
void Player::leaveSkillShow()
{
    if (!std::exchange(mSkill.animation, nullptr))
        return;
    if (!mSkill.start)
        mHud.hideSkip();
    advanceSkill(mSkill.skillId);
}

void Player::countOff()
{
    if (--mSkill.waitedFor == 0)
        playNext(mSkill.hit ? mSkill.hit->endSkill : mSkill.start, mSkill.start);
}

void Player::playEffect(EventEntry& entry)
{
    const fight::Effect& effect = *entry.as<fight::Effect>();
    const bool left = mShown.isLeft(effect.fighterId);
    mShown.showValues(entry.display, left, entry.index);

    const AnimationPtr trigger = mStage.add(Cue::createEffectTriggerCA, left, effect.effectId);
    if (!trigger) {
        mShown.floatNumbers(effect);
        return playNext(&entry);
    }
    // A death that the animation does not announce is shown when the walk comes to it.
    const auto dying = std::make_shared<bool>();
    const auto onEvent = [=, this, &entry, &effect](std::string_view event) {
        EventEntry* death = entry.fighterDead;
        if (event == "attacked") {
            mShown.floatNumbers(effect);
        } else if (event == "death" && death && !std::exchange(*dying, true)) {
            skipBetween(entry.index, death->index);
            trigger->release(Slot::Role);
            playFighterDead(*death, [=, this] { playNext(death); });
        }
    };
    const auto onEnd = [=, this, &entry] {
        if (!*dying)
            playNext(&entry);
    };
    trigger->play({.onEvent = onThisWalk(onEvent), .onEnd = onThisWalk(onEnd)});
}

void Player::playFighterDead(EventEntry& entry, Done done)
{
    const auto& death = *entry.as<fight::FighterDead>();
    const bool left = mShown.isLeft(death.fighterId);
    mStage.hpChange(0, left, entry.index);

    AnimationPtr animation = mRules.cskill(death.reason)
                                 ? mStage.add(Cue::createSkillDeathCA, left, death.reason)
                                 : nullptr;
    if (!animation)
        animation = add(Cue::createDeathCA, left);
    animation->play({.onEnd = onThisWalk([this, &entry, done = std::move(done)] {
                         if (!isForGood(&entry))
                             playFighterRevive(entry, done);
                         else if (mData.isGuide && currentBureauNum() == 0)
                             mHud.showGuideTip(FGS_DEAD, onThisWalk(done));
                         else
                             done();
                     })});
}

void Player::playFighterRevive(EventEntry& entry, Done done)
{
    const bool left = mShown.isLeft(entry.fighterId());
    mShown.showValues(entry.display, left, entry.index);
    animate(Cue::createReviveCA, left, 0, std::move(done));
}

} // namespace battle
