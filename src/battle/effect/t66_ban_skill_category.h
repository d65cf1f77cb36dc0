#pragma once

#include "battle/effect/ban_effect.h"

namespace battle {

// Bans the holder's skills of one category.
class BanSkillByCategory : public BanEffect {
public:
    using BanEffect::BanEffect;

private:
    bool apply(Fighter& holder) override
    {
        const double category = parseFormulaToInt(holder, cfg().param0, 0, 8);
        banSkills(holder, [=](const CSkill& cskill) { return cskill.category == category; });
        return true;
    }
};

} // namespace battle
