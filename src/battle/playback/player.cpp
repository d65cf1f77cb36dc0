// The walk through the list, and the skips. The handlers are in the other player_*.cpp files.
#include "battle/playback/player.h"

#include <utility>

#include "base/log.h"
#include "battle/playback/missing_animation.h"

namespace battle {
namespace {

bool isBoundary(const EventEntry& entry)
{
    return entry.as<fight::SStartBureau>() || entry.as<fight::SEndFight>();
}

// The fighters must stand at home before these are shown.
bool isActedOut(const EventEntry& entry)
{
    return entry.as<fight::SkillEach>() || entry.as<fight::BeginRound>() ||
           entry.as<fight::StartSkill>() || entry.as<fight::Effect>() ||
           entry.as<fight::FighterDead>();
}

} // namespace

Player::Player(FightData& data, const Rulebook& rules, Stage& stage, Hud& hud, PlaybackHost& host)
    : mData(data), mRules(rules), mStage(stage), mHud(hud), mHost(host), mShown(data, rules, stage)
{
}

void Player::play()
{
    takeOver();
    mStopped = false;
    mPosition = 0;
    mCurrentBureau = nullptr;
    for (EventEntry& entry : mData.fightProto)
        entry.played = false;

    mStage.resetIndex();
    mStage.resetCamera();
    mHud.setAutoMode(isAutoMode());
    mHost.playMusic(mData.fightMusic);
    if (hasNext() && mData.fightProto.front().as<fight::SStartBureau>())
        playStartBureau(mData.fightProto.front());
    else
        fail("play: ");
}

void Player::stop()
{
    ++mWalk;
    mStopped = true;
}

int Player::currentBureauNum() const
{
    return mCurrentBureau ? mCurrentBureau->as<fight::SStartBureau>()->bureauNum : -1;
}

std::string Player::describe(int index) const
{
    return fmt::format("{}[{}]", index > 0 ? mData.fightProto[index - 1].getName() : "", index);
}

void Player::fail(std::string_view where)
{
    stop();
    const int last = static_cast<int>(mData.fightProto.size());
    mHost.sendError(fmt::format("{}last = {}, fightId = {}", where, describe(last), mData.fightId));
    mHost.alertBattle();
}

void Player::extendList()
{
    fail(fmt::format("playNext: prev = {}, ", describe(mPosition)));
}

void Player::playNext(const EventEntry* entry, const EventEntry*)
{
    if (!entry)
        return fail("playNext: ");
    passUpTo(entry->index);
    walk();
}

// Many entries take no time, so their handlers go on at once. The loop keeps the stack flat.
void Player::walk()
{
    mHalted = false;
    mStepDue = true;
    if (std::exchange(mWalking, true))
        return;
    while (std::exchange(mStepDue, false) && !mStopped)
        step();
    mWalking = false;
}

void Player::resumeWalk()
{
    if (mHalted)
        walk();
}

void Player::step()
{
    if (!hasManualSkill() && !hasNext())
        extendList();
    if (hasManualSkill() || !hasNext() || mStopped) {
        mHalted = true;
        return;
    }

    EventEntry& next = mData.fightProto[mPosition];
    logPrintf("play {}", describe(next.index));
    if (next.isSkillTo())
        return playFiredSkill(next);
    if (next.played || !(isActedOut(next) || isBoundary(next))) {
        mShown.process(&next);
        mPosition = next.index;
        return walk();
    }

    mStage.resetCamera();
    mStage.resetArmature();
    if (!std::exchange(mWalkedBack, false) && !isBoundary(next) && waitingForBack())
        return;
    if (next.as<fight::SStartBureau>())
        return playStartBureau(next);
    if (next.as<fight::SEndFight>())
        return playEndFight(next);

    mPosition = next.index;
    next.played = true;
    mShown.updateFighter(next);
    if (next.as<fight::BeginRound>())
        playBeginRound(next);
    else if (next.as<fight::StartSkill>())
        playStartSkill(next);
    else if (next.as<fight::Effect>())
        playEffect(next);
    else if (next.as<fight::SkillEach>())
        playSkillEach(next, [this, &next] { playNext(&next); });
    else
        playFighterDead(next, [this, &next] { playNext(&next); });
}

// A skill that was fired at the end of another is shown when the walk comes to it, and so is one
// whose time point lies later than that. Any other has been shown, or cannot be.
void Player::playFiredSkill(EventEntry& entry)
{
    const int point = entry.played ? 0 : mRules.triggerPointOf(entry.skillId());
    if (point == TP_Skill_Manual) {
        mStage.resetCamera();
        mStage.resetArmature();
        playManualSkill(entry);
        walk();
    } else if (point == TP_Skill_Unique && entry.as<fight::SkillToTarget>()) {
        playSuperSkill(entry);
    } else {
        playNext(entry.endSkill ? entry.endSkill : &entry);
    }
}

bool Player::waitingForBack()
{
    const bool left = mStage.leftFighterMoved();
    const bool right = mStage.rightFighterMoved();
    const Done back = afterAll(left + right, [this] {
        mWalkedBack = true;
        walk();
    });
    if (left)
        animate(Cue::createBackCA, true, 0, back);
    if (right)
        animate(Cue::createBackCA, false, 0, back);
    return left || right;
}

void Player::takeOver()
{
    ++mWalk;
    mHalted = mStepDue = mWalkedBack = false;
    leaveSkillShow();
    clearManualSkill();
}

// Brings all that lasts on screen to where it stands after that entry.
void Player::passUpTo(int index)
{
    skipBetween(mPosition, index);
    mPosition = std::max(mPosition, index);
    mShown.showValuesAt(mPosition);
    updateSkillInfo();
}

void Player::skipBetween(int from, int to)
{
    for (int index = from; index <= to; ++index) {
        EventEntry& entry = mData.fightProto[index - 1];
        if (entry.isSkillTo() && !entry.played) {
            countSkill(entry);
            advanceSkill(entry.skillId());
        }
        mShown.process(&entry);
    }
}

void Player::skipBureau()
{
    if (mStopped || !mCurrentBureau)
        return;
    const auto end = mData.fightProto.end();
    const auto next =
        std::find_if(mData.fightProto.begin() + mCurrentBureau->index, end, isBoundary);
    if (next == end || (next->as<fight::SStartBureau>() && !next->isReady))
        mHost.showFlowHint("strCannotSkipYet");
    else
        skipTo(*next);
}

void Player::skipBattle()
{
    if (!mStopped && mData.fightProto.back().as<fight::SEndFight>())
        skipTo(mData.fightProto.back());
}

void Player::skipTo(EventEntry& entry)
{
    if (entry.played)
        return;
    mStage.resetCamera();
    mStage.resetArmature(true, true);
    if (entry.as<fight::SEndFight>())
        playEndFight(entry);
    else
        playStartBureau(entry);
}

// Never null.
AnimationPtr Player::add(Cue cue, bool left, Id id)
{
    if (AnimationPtr animation = mStage.add(cue, left, id))
        return animation;
    const std::size_t hits =
        cue == Cue::createSkillAttackCA ? mRules.splitHpChange(id, -1).size() : 1;
    return std::make_shared<MissingAnimation>(mHost, hits);
}

void Player::animate(Cue cue, bool left, Id id, Done done)
{
    add(cue, left, id)->play({.onEnd = onThisWalk(std::move(done))});
}

Player::Done Player::afterAll(int count, Done done)
{
    return [left = std::make_shared<int>(count), done = std::move(done)] {
        if (--*left == 0)
            done();
    };
}

} // namespace battle
