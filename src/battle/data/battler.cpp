#include "battle/data/battler.h"

#include "base/log.h"

namespace battle {

void Battler::initDetailInfo(const fight::FighterDetail& detail, const Rulebook& rules)
{
    detailInfo = detail;
    manualGlobalCd = 0;
    carriedSkill.clear();
    for (const Id skillId : detail.carriedSkill) {
        const CSkill* cskill = rules.cskill(skillId);
        if (!cskill || skillId <= kLastNormalAttack || cskill->tag == cfg::CSkillTag::TITLE_SKILL)
            continue;
        carriedSkill.push_back(cskill);
        skillInfo[skillId] = {.cskill = cskill};
    }
}

Vitals Battler::vitals() const
{
    return shown.value_or(detailInfo ? Vitals::of(*detailInfo) : Vitals{});
}

void Battler::updateSkillInfo()
{
    const Vitals now = vitals();
    for (auto& [id, state] : skillInfo)
        state.lessMpSp =
            now.mp < state.cskill->mpCostAt(mpCostRate) || now.sp < state.cskill->spCost;
}

void Battler::setSkillBanned(Id skillId, bool banned)
{
    if (const auto found = skillInfo.find(skillId); found != skillInfo.end())
        found->second.banned = banned;
}

void Battler::resetSkillCd(Id skillId)
{
    if (const auto found = skillInfo.find(skillId); found != skillInfo.end())
        found->second.remainCd = 0;
}

void Battler::countSkill(Id skillId)
{
    const auto found = skillInfo.find(skillId);
    if (found == skillInfo.end())
        return;
    SkillState& state = found->second;
    ++state.bureauTimes;
    state.remainCd = state.cskill->cdTime;
    if (state.cskill->triggerPoint == TP_Skill_Manual)
        manualGlobalCd = kManualGlobalCd;
}

void Battler::resetSkillInfo()
{
    manualGlobalCd = 0;
    for (auto& [id, state] : skillInfo)
        state = {.cskill = state.cskill};
}

void Battler::advanceSkill(int time)
{
    manualGlobalCd -= time;
    for (auto& [id, state] : skillInfo)
        state.remainCd -= time;
}

void printFighters(const std::vector<Battler>& list)
{
    for (const Battler& battler : list)
        logPrintf("fighter {} name {}", battler.pubInfo.fighterId, battler.pubInfo.name);
}

} // namespace battle
