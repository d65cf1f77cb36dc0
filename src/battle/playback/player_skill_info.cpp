// The skill buttons and the duel's clock, as the playback follows them without the rules.
#include "battle/playback/player.h"

namespace battle {
namespace {

SkillUse usageOf(const SkillState& state)
{
    const int limit = state.cskill->bureauUpperLimit;
    if (limit > 0 && state.bureauTimes >= limit)
        return SU_OverBureauNum;
    if (state.banned)
        return SU_Ban;
    if (state.lessMpSp)
        return SU_LessMpSp;
    return state.remainCd > 0 ? SU_CD : SU_Ok;
}

// Whatever has run out counts as 0.
int timeLeft(std::int64_t milliseconds)
{
    return static_cast<int>(std::max<std::int64_t>(milliseconds, 0));
}

} // namespace

void Player::updateSkillInfo()
{
    for (Battler* fighter : {mShown.fighter(true), mShown.fighter(false)}) {
        fighter->updateSkillInfo();
        SkillInfo info{.manualGlobalCd = timeLeft(fighter->manualGlobalCd)};
        for (const auto& [id, state] : fighter->skillInfo) {
            info.skillsCd[id] = timeLeft(state.remainCd);
            info.skillsTimes[id] = state.bureauTimes;
            info.skillsUsage[id] = usageOf(state);
        }
        mHud.updateSkillInfo(*fighter, info);
    }
}

void Player::countSkill(const EventEntry& skill)
{
    mShown.fighter(mShown.isLeft(skill.releaserId()))->countSkill(skill.skillId());
    updateSkillInfo();
}

void Player::advanceSkill(Id skillId)
{
    if (const CSkill* cskill = mRules.cskill(skillId); cskill && cskill->duration > 0)
        advanceFight(cskill->duration);
}

void Player::advanceFight(int time)
{
    mBureauTime += time;
    mHud.updateBureauTime(timeLeft(MAX_BUREAU_TIME(mData.fightType) - mBureauTime));
    for (const bool left : {true, false})
        mShown.fighter(left)->advanceSkill(time);
    updateSkillInfo();
}

} // namespace battle
