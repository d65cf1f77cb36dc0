#pragma once

#include "battle/data/shown_values.h"

namespace battle {

// Links one duel of a computed fight and works out the values to show. The stretch runs from the
// duel's start to the next duel's start or the end of the fight, both included. No link leaves it,
// and in whatever order the entries come, one that finds no head merely stays unlinked.
void processFightProto(const Rulebook& rules, FightData& data, Entries stretch);

} // namespace battle
