#pragma once

#include "server/session.h"

// What a stage costs and what it gives. Both store the role and tell the client its new record.
namespace server {

// Entering costs what a lost fight does, so that leaving a fight saves nothing; a win costs the
// rest. False when the role has not the energy for a win.
bool payForStage(Game& game, Session& session, const cfg::Row& stage);

fight::SFightAward awardStage(Game& game, Session& session, const cfg::Row& stage, int starNum);

} // namespace server
