#pragma once

#include "cfg/config.h"
#include "protocols/login/messages.h"
#include "server/store/roles.h"

// How a role starts and how it grows.
namespace server {

Role newRole(const std::string& name, int playerId);
void giveHero(const cfg::Config& config, Role& role, int coatId);

const role::Item& addItem(role::RoleInfo& info, int itemId);

// Raises the level as far as the experience reaches, and the hero with it.
void addExp(const cfg::Config& config, role::RoleInfo& info, int exp);

login::RoleEntry entryOf(const Role& role);

// The record as the client gets it: with the energy that has grown back, and the server's clock.
const role::RoleInfo& currentInfo(Role& role);

} // namespace server
