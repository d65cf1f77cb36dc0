#pragma once

#include <map>
#include <optional>
#include <vector>

#include "battle/data/rulebook.h"
#include "battle/data/vitals.h"

namespace battle {

// What a skill's button shows during playback.
struct SkillState {
    const CSkill* cskill = nullptr;
    bool banned = false;
    int bureauTimes = 0;
    bool lessMpSp = false;
    std::int64_t remainCd = 0; // running only while above 0
};

// One fighter as the scene and the screens see it. The rules never read it.
struct Battler {
    // Takes the record of a duel and lists the skills that get a button.
    void initDetailInfo(const fight::FighterDetail& detail, const Rulebook& rules);
    // What the bars show: the duel's starting values until the playback has set `shown`.
    Vitals vitals() const;

    void setMpCostRate(std::int64_t rate) { mpCostRate = rate / 10000.0; }
    void updateSkillInfo();
    void setSkillBanned(Id skillId, bool banned);
    void resetSkillCd(Id skillId);
    void countSkill(Id skillId);
    void resetSkillInfo();
    void advanceSkill(int time);

    fight::FighterPublic pubInfo;
    int index = 0; // in its side's list, from 1
    bool active = false;
    std::optional<fight::FighterDetail> detailInfo; // of its latest duel
    std::optional<Vitals> shown;
    std::vector<const CSkill*> carriedSkill;
    std::map<Id, SkillState> skillInfo;
    std::int64_t manualGlobalCd = 0;
    double mpCostRate = 1;
};

// One trace line for each. Not called: it is there for whoever debugs a fight.
void printFighters(const std::vector<Battler>& list);

} // namespace battle
