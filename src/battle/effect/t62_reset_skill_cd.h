#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Ends the cool-downs of one category of skills, except that of the skill that released it.
class ResetSkillCd : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        target.resetSkillCd(static_cast<int>(parseFormulaToInt(target, cfg().param0, 0, 8)),
                            skillId());
    }
};

} // namespace battle
