#pragma once

#include "server/game.h"

namespace server {

constexpr int kTopComputerLevel = 100;

// Stores the roles that give a lone player a full ladder: three of each level, ranked by level, and
// the same on every machine. They have an account id below 0, so nobody can log in to them.
void makeComputerRoles(Game& game, int zoneId);

} // namespace server
