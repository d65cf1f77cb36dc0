#pragma once

#include "balance/journey.h"

namespace balance {

// By stage, the percent of `cfubenstrength` with which the five starting heroes win it about as
// often as its place in the story or the power on its card asks, and none of them needs too many
// tries. What is set by hand is only lowered.
std::map<int, int> tunedStrengths(const Game& game);

} // namespace balance
