// The opening of a duel, its rounds, and the end of the fight.
#include "battle/playback/player.h"
#include <fmt/core.h>

namespace battle {
namespace {

constexpr std::string_view kHelpPage = "battlehelp2";

bool isWin(fight::FightResult result)
{
    return result == fight::FIGHT_RESULT_ACTIVE_WIN;
}

} // namespace

void Player::clearStage()
{
    takeOver();
    mStage.clearCA();
    mStage.clearCameraCA();
    mStage.clearDelayCall();
}

// Makes the duel the current one. False, after the alert, when it cannot be shown.
bool Player::enterBureau(EventEntry& entry)
{
    const auto& start = *entry.as<fight::SStartBureau>();
    Battler* active = mData.getFighter(start.activeFighterInfo.fighterId);
    Battler* passive = mData.getFighter(start.passiveFighterInfo.fighterId);
    if (!entry.isReady || !active || !passive || !active->active || passive->active) {
        fail(fmt::format("playStartBureau[{}]: ", entry.index));
        return false;
    }
    entry.played = true;
    mPosition = entry.index;
    mCurrentBureau = &entry;
    mBureauTime = 0;
    mShown.startBureau(entry, *active, *passive);
    return true;
}

void Player::playStartBureau(EventEntry& entry)
{
    const int bureauNum = entry.as<fight::SStartBureau>()->bureauNum;
    const bool first = bureauNum == 0 || !mCurrentBureau;
    const int lastActive = mShown.fighter(true)->index;
    const int lastPassive = mShown.fighter(false)->index;
    clearStage();
    if (!enterBureau(entry))
        return;

    mHud.enableClickSkill(false);
    mHud.updateBureauTime(MAX_BUREAU_TIME(mData.fightType));
    mHud.updateBureauScore(bureauNum);
    // A newcomer stays hidden until its entrance shows it.
    const bool activeChanged = first || mShown.fighter(true)->index != lastActive;
    const bool passiveChanged = first || mShown.fighter(false)->index != lastPassive;
    mStage.setFighter(*mShown.fighter(true), !activeChanged);
    mStage.setFighter(*mShown.fighter(false), !passiveChanged);
    updateSkillInfo();

    const auto open = [=, this, &entry] { playOpening(entry, activeChanged, passiveChanged); };
    if (bureauNum == 0 && mData.isBoss)
        animate(Cue::createBossBureauCA, true, 0, open);
    else
        open();
}

void Player::playOpening(EventEntry& entry, bool activeChanged, bool passiveChanged)
{
    const auto& start = *entry.as<fight::SStartBureau>();
    if (mData.isGuide && start.bureauNum == 1)
        mStage.changeMap(kSecondGuideMap);

    const Done opened = afterAll(1 + activeChanged + passiveChanged,
                                 [this, &entry] { playLessonsOfBureau(entry); });
    const bool win = mData.isBlood ? isWin(start.lastBureauResult) : passiveChanged;
    if (start.bureauNum > 0)
        animate(Cue::createBureauResultCA, win, 0, opened);
    else
        animate(Cue::createFightCA, true, 0, opened);

    for (const bool left : {true, false}) {
        if (!(left ? activeChanged : passiveChanged))
            continue;
        const Battler& fighter = *mShown.fighter(left);
        mStage.playWeaponCA(fighter.pubInfo.modelInfo, left);
        animate(Cue::createBureauCA, left, fighter.pubInfo.monsterIdOrType, opened);
        mStage.updateWeaponEffect(fighter);
    }
}

void Player::playLessonsOfBureau(EventEntry& entry)
{
    const Done begin = onThisWalk([this, &entry] { playBureauSkillEach(entry); });
    if (mData.isGuide && currentBureauNum() == 0)
        mHud.showGuideTip(FGS_HELP,
                          onThisWalk([=, this] { mHud.showBattleHelp(kHelpPage, begin); }));
    else if (mData.isGuide && currentBureauNum() == 1)
        mHud.showGuideTip(FGS_FREE, begin);
    else
        begin();
}

// The two sides' skills run side by side, each side's one after another.
void Player::playBureauSkillEach(EventEntry& entry)
{
    if (entry.activeSkillEach.empty() && entry.passiveSkillEach.empty())
        return playNext(&entry);
    const Done sideDone = afterAll(2, [this, &entry] { playNext(entry.endSkill); });
    playSkillEachList(entry.activeSkillEach, 0, sideDone);
    playSkillEachList(entry.passiveSkillEach, 0, sideDone);
}

void Player::playSkillEachList(const EventEntry::List& skills, std::size_t next, Done done)
{
    if (next == skills.size())
        return done();
    playSkillEach(*skills[next], [=, this, &skills] { playSkillEachList(skills, next + 1, done); });
}

void Player::playSkillEach(EventEntry& entry, Done done)
{
    const bool left = mShown.isLeft(entry.releaserId());
    mShown.process(&entry);
    countSkill(entry);
    mShown.showValues(entry.display, left, entry.index);
    mStage.playHpCA(entry.as<fight::SkillEach>()->result.hpChange, left);

    const AnimationPtr animation = add(Cue::createSkillAttackCA, left, entry.skillId());
    animation->activeSession(Animation::kHitSession, true);
    animation->play({.onEnd = onThisWalk([this, &entry, done = std::move(done)] {
                         advanceSkill(entry.skillId());
                         done();
                     })});
}

void Player::playBeginRound(EventEntry& entry)
{
    mHud.enableClickSkill(true);
    scheduleAll(entry.manualSkills, entry);
    if (entry.as<fight::BeginRound>()->attackerId == 0)
        advanceFight(kIdleRoundTime);
    playNext(&entry);
}

// Also after a skip, the fight ends on its last two fighters and what they have left.
void Player::closeStage(const EventEntry& end)
{
    clearStage();
    int last = end.index - 1;
    while (!mData.fightProto[last - 1].as<fight::SStartBureau>())
        --last;
    if (last != mCurrentBureau->index) {
        if (!enterBureau(mData.fightProto[last - 1]))
            return;
        for (const Battler* fighter : {mShown.fighter(true), mShown.fighter(false)}) {
            mStage.setFighter(*fighter, true);
            mStage.playWeaponCA(fighter->pubInfo.modelInfo, fighter->active);
            mStage.updateWeaponEffect(*fighter);
        }
        updateSkillInfo();
    }
    mPosition = end.index;
    mShown.showValuesAt(mPosition);
    mShown.showFallenAt(mPosition);
    mHud.updateBureauScore();
    mHud.accelerateBattle(false, 1);
}

void Player::playEndFight(EventEntry& entry)
{
    entry.played = true;
    closeStage(entry);
    if (mStopped)
        return;
    const auto& end = *entry.as<fight::SEndFight>();
    const bool win = isWin(mData.isBlood ? end.lastBureauResult : end.result);
    animate(Cue::createBureauResultCA, win, 0, [this] {
        mStage.hideFighters();
        showResult();
    });
}

void Player::showResult()
{
    mHud.showBattleResult(mData);
}

} // namespace battle
