#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Burns the target's mana, by a share of the releaser's maximum.
class DescendMpOnce : public InstantEffect {
public:
    using InstantEffect::InstantEffect;

private:
    void act(Fighter& target) override
    {
        const double percent = parseFormulaToNormal(target, cfg().param0);
        if (percent > 0)
            changeMp(target, -std::floor(releaser().mpMax * percent));
    }
};

} // namespace battle
