#pragma once

#include "battle/referee/contender.h"
#include "cfg/config.h"
#include "protocols/role/messages.h"

// Who fights.
namespace server {

// The role's hero as it has grown; empty when its card has no row.
battle::Team playerTeam(const cfg::Config& config, const role::RoleInfo& info);

// The two sides of the show fight, which teaches a manual and an ultimate skill.
battle::Team showTeam(const cfg::Config& config, const role::RoleInfo& info);
battle::Team showEnemies(const cfg::Config& config);

battle::Team teamForStage(const cfg::Config& config, const role::RoleInfo& info,
                          const cfg::Row& stage);

int fightPowerOf(const battle::Team& team);

} // namespace server
