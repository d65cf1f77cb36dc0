#pragma once

#include "cfg/config.h"
#include "protocols/login/messages.h"
#include "server/store/roles.h"

// How a role starts and how it grows.
namespace server {

Role newRole(const std::string& name, int playerId);
void giveHero(const cfg::Config& config, Role& role, int coatId);

login::RoleEntry entryOf(const Role& role);

// The record as the client gets it: with the energy that has grown back, and the server's clock.
const role::RoleInfo& currentInfo(Role& role);

} // namespace server
