#pragma once

#include <map>

#include "battle/data/constants.h"

namespace battle {

// What the skill buttons of one side show. Skills of earlier duels stay in the maps.
struct SkillInfo {
    int manualGlobalCd = 0;
    std::map<Id, int> skillsCd;
    std::map<Id, SkillUse> skillsUsage;
    std::map<Id, int> skillsTimes;
};

} // namespace battle
