#pragma once

#include "battle/effect/effect.h"

namespace battle {

// Adds up the damage that its holder takes, and deals a share of it again when its time is up.
class DamageAggregate : public Effect {
public:
    using Effect::Effect;

    bool attach(Fighter& target) override
    {
        mTime = target.parseFormulaForTime(*cfg().durationParam, cfg().isDeBuff, 20000000);
        if (mTime <= 0)
            return false;
        mAggregate = 0;
        mDamagePercent = parseFormulaToNormal(target, cfg().param0);
        setHolder(target);
        return true;
    }

private:
    std::optional<double> onDamageTaken(Fighter&, const Damage& damage) override
    {
        mAggregate += damage.value;
        return std::nullopt;
    }

    void onTimePassed(Fighter& holder, int milliseconds) override
    {
        mTime -= milliseconds;
        if (mTime > 0)
            return;
        const double burst = std::floor(mAggregate * mDamagePercent);
        const bool dealt = burst > 0 && fight().effectDamage(cfg(), holder, burst) > 0;
        // The scene shows the burst even when nothing came of it.
        if (!dealt)
            sendEffectProto(holder, 0, 0);
        detachSelf();
    }

    double mTime = 0;
    double mAggregate = 0;
    double mDamagePercent = 0;
};

} // namespace battle
