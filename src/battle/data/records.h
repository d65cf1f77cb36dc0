// The rows of the skill, skill AI and effect tables in the form in which a fight reads them.
#pragma once

#include <string>
#include <vector>

#include "battle/data/constants.h"
#include "battle/data/formula.h"

namespace battle {

struct CEffect {
    Id id = 0;
    int type = 0;
    int category = 0;
    bool isDeBuff = false;
    int processPoint = 0;
    Id triggerParam = 0;     // an effect that the releaser must hold
    Id removeIdDetached = 0; // an effect that leaves the holder together with this one
    int spGet = 0;
    int durationType = 0;
    // Never null; the rulebook owns them.
    const Formula* durationParam = nullptr;
    const Formula* param0 = nullptr;
    const Formula* param1 = nullptr;
    const Formula* param2 = nullptr;
    const Formula* param3 = nullptr; // a formula for the revival only
    std::vector<int> param3List;     // effect kinds or effect ids for the others
};

struct CSegmentAttack {
    int injurePercent = 0;
    int attackCount = 0;
};

struct CSkill {
    Id id = 0;
    int tag = 0;
    int triggerPoint = 0;
    int target = 0;
    int category = 0;
    int triggerCondition = 0;
    int triggerParam = 0;
    int bureauUpperLimit = 0;
    int cdTime = 0;
    int mpCost = 0;
    int spCost = 0;
    int spAttackerGet = 0;
    int spDefenderGet = 0;
    bool canUseOnForbidden = false;
    bool cannotEvade = false;
    // Never null; the rulebook owns them.
    const Formula* hitFormula = nullptr;
    const Formula* attackFormula = nullptr;
    std::vector<const CEffect*> listReleaserEffect;
    std::vector<const CEffect*> listTargetEffect;
    int duration = 0;
    int validTimeMS = 0;
    std::vector<CSegmentAttack> listSegmentAttack; // the first `segmentCount` of the row

    bool aimsAtSelf() const { return target == cfg::CSkillTarget::SELF; }
    bool dealsDamage() const { return !attackFormula->empty(); }
    // Started by the course of a round.
    bool isAutomatic() const
    {
        return triggerPoint == TP_Skill_Attack || triggerPoint == TP_Skill_Append ||
               triggerPoint == TP_Skill_Beatback;
    }
    // Fired by the player or by the skill AI.
    bool isCommanded() const
    {
        return triggerPoint == TP_Skill_Manual || triggerPoint == TP_Skill_Unique;
    }
    double mpCostAt(double mpCostRate) const { return std::floor(mpCost * mpCostRate); }
};

// When the AI may fire a manual or ultimate skill. The defaults are those of a skill without a
// record: at any opportunity.
struct CSkillAi {
    Id id = 0;
    bool isAny = true;
    int prob = 10000;
    int hpLow = 0;
    int hpUpper = 10000;
    int mpLow = 0;
    int mpUpper = 10000;
    int point = 0;
    int beforeAfter = 0;
    std::vector<Id> skills;
    int target = 0;
};

} // namespace battle
