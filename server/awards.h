#pragma once

#include "server/game.h"

namespace server {

// Takes the rest of a won stage's energy and gives what it brings. Stores and tells the role, and
// leaves in the fight's record what is to be sent after the fight's end.
void awardStage(Game& game, Role& role, const cfg::Row& stage, int starNum, FightRecord& fight);

} // namespace server
