#pragma once

#include "server/arena/state.h"

namespace server {

// Fills all three sections anew, until the next full hour: with weaker, equal and stronger roles.
void drawOpponents(Game& game, const Role& role, ArenaState& state);

// One section as the client gets it.
jjc::SJJCFighterInfo fighterInfoOf(Game& game, const ArenaState& state, int section);
std::vector<jjc::Opponent> listOf(Game& game, const ArenaState& state, int section);

// Sends each section that lists one of the changed roles to the player who has it.
void tellOfChanged(Game& game, const std::vector<protocols::RoleId>& changed);

// A computer-made role two levels above this one, or as near to that as there is.
Role* drawAttacker(Game& game, const Role& role);

} // namespace server
