#pragma once

#include "balance/journey.h"

namespace balance {

// By stage, the percent of `cfubenstrength` with which the five starting heroes win it about as
// often as its place in the story asks. The first two chapters keep what was set by hand.
std::map<int, int> tunedStrengths(const Game& game);

} // namespace balance
