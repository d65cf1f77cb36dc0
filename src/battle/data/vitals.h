#pragma once

#include <algorithm>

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
    const Vitals& changeValue(const Source& source, const fight::FighterDetail& caps)
    {
        if constexpr (requires { source.hpChange; })
            hp = changed(hp, source.hpChange, caps.hpMax);
        mp = changed(mp, source.mpChange, caps.mpMax);
        sp = changed(sp, source.spChange, caps.spMax);
        return *this;
    }

    // Messages may bring any figures, also such whose sum does not fit.
    static Amount changed(Amount value, Amount change, Amount maximum)
    {
        Amount sum = 0;
        if (__builtin_add_overflow(value, change, &sum))
            sum = change;
        return std::max<Amount>(std::min(sum, maximum), 0);
    }

    bool operator==(const Vitals&) const = default;
};

} // namespace battle
