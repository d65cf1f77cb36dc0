#include "battle/playback/battle.h"

#include <utility>

#include "base/log.h"
#include "battle/logic/pacer.h"

namespace battle {
namespace {

// In seconds of the fight's speed.
constexpr double kLongestWait = 10;
constexpr double kWaitStep = 0.5;
constexpr int kStepsBetweenHints = 10;
constexpr double kLessonDelay = 0.2;

} // namespace

Battle::Battle(FightData& data, const Rulebook& rules, Stage& stage, Hud& hud, PlaybackHost& host,
               Driver& driver, std::uint64_t seed)
    : Player(data, rules, stage, hud, host), mDriver(driver), mDice(seed)
{
}

void Battle::updateSkillInfo()
{
    // The simulation may be in the next duel while the last one is still being shown.
    const Fight* fight = mDriver.fightLogic();
    if (!hasDriver() || (fight && fight->bureauNum() != currentBureauNum()))
        return;
    mDriver.updateSkillInfo();
    mHud.updateSkillInfo(*mShown.fighter(true), mDriver.activeSkillInfo());
    mHud.updateSkillInfo(*mShown.fighter(false), mDriver.passiveSkillInfo());
}

void Battle::playNext(const EventEntry* entry, const EventEntry* lastStartSkill)
{
    // An ultimate skill with which the AI answers takes the walk over.
    const auto goOn = onThisWalk([=, this] { Player::playNext(entry); });
    if (lastStartSkill && entry == &mData.fightProto.back() && hasDriver())
        mDriver.beforeSkillEnd(lastStartSkill->releaserId(), lastStartSkill->skillId(), 0);
    goOn();
}

void Battle::extendList()
{
    // The connection may have fallen silent, and a queue that ran dry would end the fight.
    if (hasDriver() && mDriver.shortQueues().empty())
        mDriver.nextTo();
    if (hasNext() || std::exchange(mWaitingProto, mPosition) == mPosition)
        return;
    logPrintf("driver nextTo receive no protocal, waiting......");
    keepWaiting(mPosition, 0, 0);
}

void Battle::keepWaiting(int position, double waited, int stepsOffline)
{
    mHost.delayCall(kWaitStep, [=, this] {
        if (!mStopped && mPosition == position)
            resumeWalk();
        if (mStopped || mPosition != position || !hasDriver())
            return;
        // While the connection is being restored, the login decides how long to try.
        if (mDriver.awaitsConnection()) {
            // The fight went on for a while, and the hint of the loss is long gone.
            if (stepsOffline % kStepsBetweenHints == 0)
                mHost.showFlowHint("strReconnecting");
            return keepWaiting(position, 0, stepsOffline + 1);
        }
        // Only a server that still answers has left the fight hanging; a silent one will be
        // taken for lost, and the fight resumed.
        const bool isSilent = !mDriver.probeConnection();
        const double total = waited + kWaitStep;
        if (total < kLongestWait || isSilent)
            keepWaiting(position, total, 1); // the login itself tells of a loss that comes now
        else
            fail(fmt::format("driver nextTo: prev = {}, ", describe(position)));
    });
}

// The duel's first step comes first, so that its opening skills are linked when they are wanted.
void Battle::playStartBureau(EventEntry& entry)
{
    if (hasDriver())
        mDriver.nextTo();
    if (!mStopped)
        Player::playStartBureau(entry);
}

void Battle::playBeginRound(EventEntry& entry)
{
    mStage.resetTimer();
    Player::playBeginRound(entry);
}

void Battle::playStartSkill(EventEntry& entry)
{
    const bool left = mShown.isLeft(entry.releaserId());
    countSkill(entry);
    showCosts(entry);
    if (mData.isGuide && !left && mShown.fighter(false)->index == 1)
        scheduleLesson(kLessonDelay);

    mPendingSkill = &entry;
    startSkillShow({entry.skillId(), left, &entry});
    mStage.resetTimer();
    scheduleAiChance(entry);
}

void Battle::scheduleAiChance(const EventEntry& start)
{
    const CSkill* cskill = mRules.cskill(start.skillId());
    const int delay = aiChanceDelay(mDice.between(30, 70), cskill ? cskill->validTimeMS : 0);
    mStage.delayCall(delay / 1000.0, onThisWalk([this, &start, delay] {
                         if (mPendingSkill == &start && !mInLesson && hasDriver())
                             mDriver.beforeSkillToValid(start.releaserId(), start.skillId(), delay);
                     }));
}

void Battle::onSkillEvent(std::string_view event)
{
    // An ultimate skill has taken effect before its animation starts.
    const bool automatic = mSkill.start;
    if (automatic && event == "effect")
        takeEffect();
    else if (!automatic || event != "miss")
        Player::onSkillEvent(event);
}

void Battle::takeEffect()
{
    const EventEntry* start = std::exchange(mPendingSkill, nullptr);
    if (!start || !hasDriver())
        return;
    mDriver.onPlaySkillToValid(start->releaserId(), start->skillId());
    if (!start->attackerSkill || mStopped)
        return;

    showHit(*start->attackerSkill);
    updateSkillInfo();
    mShown.process(mSkill.hit->removeEffects);
    showMiss([this] {
        if (mData.isGuide && currentBureauNum() == 0)
            mHud.showGuideTip(FGS_EVADE, onThisWalk([this] { countOff(); }));
        else
            countOff();
    });
}

void Battle::playEndFight(EventEntry& entry)
{
    if (!mData.isGuide)
        return Player::playEndFight(entry);
    closeStage(entry);
    mHost.closeBattle();
}

void Battle::showResult()
{
    if (mData.fightAward && !mData.fightAward->cardItemIds.empty())
        mHud.showAward(mData.fightAward->cardItemIds, onThisWalk([this] { Player::showResult(); }));
    else
        Player::showResult();
}

} // namespace battle
