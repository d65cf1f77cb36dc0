// The course of a duel. What skills and effects ask of the fight is in fight_services.cpp.
#include "battle/logic/fight.h"

#include "base/log.h"
#include "battle/effect/effect.h"
#include "battle/logic/skill_to.h"

namespace battle {

Fight::Fight(const Rulebook& rules, FightHost& host, const fight::SStartFight& start)
    : mRules(rules), mHost(host), mFightId(start.fightId),
      mMaxBureauTime(MAX_BUREAU_TIME(start.fightType)), mActiveFighters(start.activeFighters),
      mPassiveFighters(start.passiveFighters)
{
}

Fight::~Fight() = default;

void Fight::addInitRandNum(fight::SInitRandNum numbers)
{
    mSrandNumList.push_back(std::move(numbers));
}

void Fight::addRandNum(const fight::SRandNum& refill)
{
    if (Fighter* fighter = getFighter(refill.fighter))
        fighter->numbers().addRandNum(refill.randType, refill.nums);
}

void Fight::startBureau(const fight::SStartBureau& start)
{
    mEffects.clear();
    mActiveFighter = buildFighter(mActiveFighters, start.activeFighterInfo);
    mPassiveFighter = buildFighter(mPassiveFighters, start.passiveFighterInfo);
    mBureauNum = start.bureauNum;
    mAttacker = mDefender = nullptr;
    mCurAutoSkill = nullptr;
    mBureauLoser = nullptr;
    mCurLogicPoint = 0;
    mBureauTime = 0;
    mRoundNum = -1;
    mBureauOver = false;

    for (fight::SInitRandNum& numbers : mSrandNumList) {
        if (Fighter* fighter = getFighter(numbers.fighter))
            fighter->numbers().addRandNum(numbers.randType, std::move(numbers.nums));
    }
    mSrandNumList.clear();
}

std::unique_ptr<Fighter> Fight::buildFighter(const std::vector<fight::FighterPublic>& side,
                                             const fight::FighterDetail& detailInfo)
{
    auto fighter = std::make_unique<Fighter>(*this);
    const auto pubInfo =
        std::ranges::find(side, detailInfo.fighterId, &fight::FighterPublic::fighterId);
    if (pubInfo != side.end())
        fighter->initInfo(*pubInfo, detailInfo);
    else
        reportError(fmt::format("a duel names the unknown fighter {}", detailInfo.fighterId));
    return fighter;
}

void Fight::nextTo()
{
    if (mBureauOver)
        return;
    switch (mCurLogicPoint) {
    case 0:
        skillEach(*mActiveFighter);
        skillEach(*mPassiveFighter);
        if (mHost.notifyDisplay())
            mCurLogicPoint = TP_Skill_BureauStart;
        else
            beginRound();
        break;
    case TP_Effect_RoundStart:
        runRoundStartEffects();
        break;
    case TP_Skill_Attack:
    case TP_Skill_Append:
        if (!startSkillOf(*mAttacker, TP_Skill_Append) &&
            !startSkillOf(*mDefender, TP_Skill_Beatback))
            beginRound();
        break;
    default:
        beginRound();
    }
}

// Duel-start skills cost nothing, and all of them run even when one decides the duel.
void Fight::skillEach(Fighter& fighter)
{
    for (Skill& skill : fighter.skills()) {
        if (skill.cskill().triggerPoint != TP_Skill_BureauStart || !skill.canPerform())
            continue;
        auto& record =
            sendProto(fight::SkillEach{.releaserId = fighter.id(), .skillId = skill.id()});
        SkillTo writer(record.result);
        skill.playEffects(skill.cskill().aimsAtSelf() ? fighter : fighter.counter(),
                          Defender_Injured, writer);
        sendProto(fight::EndSkill{.releaserId = fighter.id(), .skillId = skill.id()});
    }
}

void Fight::beginRound()
{
    ++mRoundNum;
    mCurLogicPoint = TP_Effect_RoundStart;
    while (mBureauTime < mMaxBureauTime) {
        if (pickAttacker()) {
            sendProto(fight::BeginRound{.attackerId = mAttacker->id()});
            mAttacker->collectEffect();
            mDefender->collectEffect();
            mHost.notifyDisplay();
            return;
        }
        sendProto(fight::BeginRound{.attackerId = 0});
        addBureauTime(kIdleRoundTime);
    }
}

// The faster fighter keeps attacking until its growing penalty has made it the slower one.
bool Fight::pickAttacker()
{
    const bool activeDizzy = mActiveFighter->inStatus(FST_Dizzy);
    const bool passiveDizzy = mPassiveFighter->inStatus(FST_Dizzy);
    if (activeDizzy && passiveDizzy)
        return false;

    bool activeAttacks = passiveDizzy;
    double delta = 0;
    if (!activeDizzy && !passiveDizzy) {
        const double lead = mActiveFighter->getVelocity() - mPassiveFighter->getVelocity();
        activeAttacks = lead >= 0;
        delta = mRules.getVelocityDelta(std::abs(lead));
    }
    mAttacker = activeAttacks ? mActiveFighter.get() : mPassiveFighter.get();
    mDefender = &mAttacker->counter();

    if (mAttacker->getBaseVelocity() >= mDefender->getBaseVelocity())
        mAttacker->velocityDescendByAttack += delta;
    else
        mAttacker->velocityDescendByAttack = 0;
    mDefender->velocityDescendByAttack = 0;
    return true;
}

// Each effect that leaves a record is a step of its own.
void Fight::runRoundStartEffects()
{
    while (mAttacker->nextBoundStartEffect() || mDefender->nextBoundStartEffect()) {
        if (mHost.notifyDisplay())
            return;
    }
    startAttack();
}

void Fight::startAttack()
{
    if (startSkillOf(*mAttacker, TP_Skill_Attack))
        return;
    if (Skill* normalAttack = mAttacker->normalAttackSkill()) {
        startAutoSkill(*normalAttack);
        return;
    }
    mBureauOver = true;
    alertBattle(fmt::format("fighter {} has no skill to attack with", mAttacker->id()));
}

bool Fight::startSkillOf(Fighter& fighter, int triggerPoint)
{
    mCurLogicPoint = triggerPoint;
    Skill* skill = fighter.pickSkill(triggerPoint);
    if (skill)
        startAutoSkill(*skill);
    return skill != nullptr;
}

// A skill that cannot be paid for goes on all the same, for nothing.
void Fight::startAutoSkill(Skill& skill)
{
    if (startedSkill() == &skill)
        logPrintf("waring: skill {} is started", skill.id());
    const Skill::Costs paid = skill.start().value_or(Skill::Costs{});
    mCurAutoSkill = &skill;
    mIsStarted = true;
    sendProto(fight::StartSkill{.releaserId = skill.fighter().id(),
                                .skillId = skill.id(),
                                .mpChange = toAmount(-paid.mp),
                                .spChange = toAmount(-paid.sp)});
    mHost.notifyDisplay();
}

Skill* Fight::currentAutoSkill(Id fighterId, Id skillId) const
{
    const bool current = !mBureauOver && mCurAutoSkill && mCurAutoSkill->id() == skillId &&
                         mCurAutoSkill->fighter().id() == fighterId;
    return current ? mCurAutoSkill : nullptr;
}

void Fight::autoSkillValide(Id fighterId, Id skillId)
{
    if (Skill* skill = currentAutoSkill(fighterId, skillId)) {
        mIsStarted = false;
        _performSkill(*skill, 0);
    }
}

void Fight::autoSkillTriggleAi(Id fighterId, Id skillId, int timePoint, bool beforeSrc)
{
    const Skill* skill = currentAutoSkill(fighterId, skillId);
    if (!skill)
        return;
    trySkillAi({fighterId, skill->cskill().triggerPoint, skillId, beforeSrc}, nullptr, timePoint);
    if (!mBureauOver && mCurLogicPoint == TP_Skill_BureauStart)
        beginRound();
}

void Fight::playManualSkill(Id fighterId, Id skillId, int timePoint)
{
    fireManualSkill(getFighter(fighterId), skillId, timePoint);
}

void Fight::playUniqueSkill(Id fighterId, Id skillId, int timePoint)
{
    fireUniqueSkill(getFighter(fighterId), skillId, timePoint);
}

Skill* Fight::readySkill(Fighter* fighter, Id skillId, int triggerPoint) const
{
    Skill* skill = fighter && !mBureauOver ? fighter->getSkill(skillId) : nullptr;
    const bool ready = skill && skill->cskill().triggerPoint == triggerPoint && skill->canPerform();
    return ready ? skill : nullptr;
}

void Fight::fireManualSkill(Fighter* fighter, Id skillId, int timePoint)
{
    Skill* skill = readySkill(fighter, skillId, TP_Skill_Manual);
    if (!skill)
        return;
    _performSkill(*skill, timePoint);
    trySkillAi({fighter->id(), TP_Skill_Manual, skillId, false}, &fighter->counter(), timePoint);
}

// An ultimate skill cancels the automatic skill under way, and a new round follows it.
void Fight::fireUniqueSkill(Fighter* fighter, Id skillId, int timePoint)
{
    Skill* skill = readySkill(fighter, skillId, TP_Skill_Unique);
    if (!skill)
        return;
    mCurAutoSkill = nullptr;
    _performSkill(*skill, timePoint);
    mCurLogicPoint = TP_Skill_BureauStart;
}

void Fight::trySkillAi(const AiSource& source, const Fighter* onlySide, int timePoint)
{
    if (mBureauOver || mCurLogicPoint < TP_Effect_RoundStart)
        return;
    const auto choice = [&](Fighter& fighter) {
        return !onlySide || onlySide == &fighter ? fighter.trySkillAi(source) : nullptr;
    };
    // Both sides choose before either fires, the active one first.
    const std::array choices{mAutoMode ? choice(*mActiveFighter) : nullptr,
                             choice(*mPassiveFighter)};

    for (const Skill* skill : choices) {
        if (skill && skill->cskill().triggerPoint == TP_Skill_Unique) {
            fireUniqueSkill(&skill->fighter(), skill->id(), timePoint);
            return;
        }
    }
    for (const Skill* skill : choices) {
        if (skill)
            fireManualSkill(&skill->fighter(), skill->id(), timePoint);
    }
}

void Fight::_performSkill(Skill& skill, int timePoint)
{
    Fighter& fighter = skill.fighter();
    if (skill.cskill().aimsAtSelf()) {
        auto& record = sendProto(fight::SkillToSelf{
            .timePoint = timePoint, .releaserId = fighter.id(), .skillId = skill.id()});
        SkillTo writer(record.result);
        skill.perform(fighter, writer);
    } else {
        SkillTo writer(sendProto(fight::SkillToTarget{.timePoint = timePoint,
                                                      .releaserId = fighter.id(),
                                                      .skillId = skill.id(),
                                                      .targetId = fighter.counter().id()}));
        skill.perform(fighter.counter(), writer);
    }
    sendProto(fight::EndSkill{.releaserId = fighter.id(), .skillId = skill.id()});
    mHost.notifyDisplay();

    if (skill.cskill().duration > 0 && !mBureauOver)
        addBureauTime(skill.cskill().duration);
}

void Fight::addBureauTime(int delta)
{
    mBureauTime += delta;
    mActiveFighter->effectOnTime(delta);
    mPassiveFighter->effectOnTime(delta);
    mHost.notifyDisplay();

    mActiveFighter->deSkillCd(delta);
    mPassiveFighter->deSkillCd(delta);
    if (mBureauTime >= mMaxBureauTime) {
        mBureauOver = true;
        sendProto(fight::TimeOver{});
        mHost.notifyDisplay();
    }
}

} // namespace battle
