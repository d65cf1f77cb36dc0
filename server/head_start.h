#pragma once

#include "server/game.h"

namespace server {

// Puts a new role where the arena, its boost, the camp and the third chapter are open, with the
// diamonds to try them.
void giveHeadStart(Game& game, Role& role);

} // namespace server
