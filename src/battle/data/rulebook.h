#pragma once

#include <span>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "battle/data/records.h"

namespace cfg {
class Config;
class Row;
} // namespace cfg

namespace battle {

// Everything that fights need of the tables, read once and then shared by all of them. A table
// that the configuration lacks counts as empty. The configuration must outlive the rulebook.
class Rulebook {
public:
    explicit Rulebook(const cfg::Config& config);
    Rulebook(const Rulebook&) = delete;
    Rulebook& operator=(const Rulebook&) = delete;

    const cfg::Config& config() const { return mConfig; }
    const CSkill* cskill(Id id) const;
    const CEffect* ceffect(Id id) const;
    // 0 for an unknown skill.
    int triggerPointOf(Id skillId) const;

    // The AI record of a monster's skill, or of a hero's for monster 0. Never fails: a skill
    // without a record gets the default one.
    const CSkillAi& getCSkillAi(Id monsterId, Id skillId) const;
    bool hasMonster(Id monsterId) const;

    // How much attacking slows the faster fighter down, by the difference of the two velocities.
    int getVelocityDelta(double diffence) const;

    // One number for each hit of the skill's animation, summing to the change; none for 0.
    std::vector<Amount> splitHpChange(Id skillId, Amount hpChange) const;

private:
    struct VelocityDelta {
        int diffence;
        int delta;
    };

    CEffect readEffect(const cfg::Row& row);
    CSkill readSkill(const cfg::Row& row);
    std::vector<const CEffect*> readEffectList(const cfg::Row& skill,
                                               std::span<const int> ids) const;

    const cfg::Config& mConfig;
    FormulaCache mFormulaCache;
    // Only ever looked up, never walked, so their order decides nothing.
    std::unordered_map<Id, CEffect> mEffects;
    std::unordered_map<Id, CSkill> mSkills;
    std::unordered_map<Id, CSkillAi> mSkillAis;
    std::unordered_map<Id, const CSkillAi*> mRoleAiMap;
    CSkillAi mInnerCSkillAi;
    std::vector<VelocityDelta> mVelocityDeltas;
};

// Every run of decimal digits in the text; all other characters only separate.
std::vector<int> splitStringToNumbers(std::string_view text);

} // namespace battle
