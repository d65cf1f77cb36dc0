/*
 * Picks the holder's skills whose trigger point is the manual one and has the base class ban them
 * on apply.
 */
#pragma once

#include "battle/effect/ban_effect.h"

namespace battle {

// Bans the holder's manual skills.
class BanManualSkill : public BanEffect {
public:
    using BanEffect::BanEffect;

private:
    bool apply(Fighter& holder) override
    {
        banSkills(holder,
                  [](const CSkill& cskill) { return cskill.triggerPoint == TP_Skill_Manual; });
        return true;
    }
};

} // namespace battle
