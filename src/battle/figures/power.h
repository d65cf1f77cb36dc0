#pragma once

#include "battle/referee/contender.h"

namespace cfg {
class Config;
}

namespace battle {

// The fight power of a hero with all that it wears and all its bonuses, on the scale of the stages'
// `fighting`. 0 when its card has no row.
int fightPowerOf(const cfg::Config& config, const Contender& hero);

} // namespace battle
