#pragma once

#include "battle/effect/ban_effect.h"

namespace battle {

// Bans the holder's attack, append and beat-back skills.
class BanAutoSkill : public BanEffect {
public:
    using BanEffect::BanEffect;

private:
    bool apply(Fighter& holder) override
    {
        banSkills(holder, [](const CSkill& cskill) { return cskill.isAutomatic(); });
        return true;
    }
};

} // namespace battle
