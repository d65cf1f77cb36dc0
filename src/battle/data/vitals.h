#pragma once

#include "battle/data/constants.h"

namespace battle {

// A fighter's hit points, mana and rage, as followed from the events by whoever does not run the
// rules: the scene and the referee.
struct Vitals {
    Amount hp = 0;
    Amount mp = 0;
    Amount sp = 0;

    static Vitals of(const fight::FighterDetail& detail)
    {
        return {detail.hp, detail.mp, detail.sp};
    }

    // Adds the changes that the source has fields for, each held within 0 and the fighter's
    // maximum.
    template <typename Source>
    const Vitals& apply(const Source& source, const fight::FighterDetail& caps)
    {
        if constexpr (requires { source.hpChange; })
            hp = changed(hp, source.hpChange, caps.hpMax);
        mp = changed(mp, source.mpChange, caps.mpMax);
        sp = changed(sp, source.spChange, caps.spMax);
        return *this;
    }

    static Amount changed(Amount value, Amount change, Amount maximum)
    {
        return toAmount(holdWithin(static_cast<double>(value) + change, maximum));
    }

    bool operator==(const Vitals&) const = default;
};

} // namespace battle
