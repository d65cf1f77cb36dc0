#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Raises or lowers the holder's attack by a share. It stays even when its row says instant.
class AttackChange : public Effect {
public:
    using Effect::Effect;

    bool attach(Fighter& target) override { return beginAttach(target) && apply(target); }

private:
    bool apply(Fighter& holder) override
    {
        mChangePercent = parseFormulaToInt(holder, cfg().param0, -10000, 10000);
        holder.attackModifier.changeAddPercent(mChangePercent);
        return true;
    }

    void undo(Fighter& holder) override { holder.attackModifier.changeAddPercent(-mChangePercent); }

    double mChangePercent = 0;
};

} // namespace battle
