#pragma once

#include "server/arena/state.h"

namespace server {

// Fills all three sections anew, until the next full hour: with weaker, equal and stronger roles.
void drawOpponents(Game& game, const Role& role, ArenaState& state);

// One section as the client gets it.
std::vector<jjc::Opponent> listOf(Game& game, const ArenaState& state, int section);

// A computer-made role two levels above this one, or as near to that as there is.
Role* drawAttacker(Game& game, const Role& role);

} // namespace server
