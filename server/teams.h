#pragma once

#include "battle/referee/contender.h"
#include "cfg/config.h"
#include "protocols/role/messages.h"

// Who fights.
namespace server {

class Game;
struct Role;

// The hero of a record, with its equipment and its military rank; empty when its card has no row.
battle::Team playerTeam(const cfg::Config& config, const role::RoleInfo& info);
// The same with the bonuses of the features: what the role sends into a fight.
battle::Team teamOf(Game& game, const Role& role);

// The two sides of the show fight, which teaches a manual and an ultimate skill.
battle::Team showTeam(const cfg::Config& config, const role::RoleInfo& info);
battle::Team showEnemies(const cfg::Config& config);

battle::Team teamForStage(const battle::Team& team, const cfg::Row& stage);

} // namespace server
