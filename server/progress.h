#pragma once

#include "protocols/login/messages.h"
#include "server/game.h"

// How a role starts and how it grows. What changes a role's record leaves it to the handler to
// call `saveAndTell` once, before its answer.
namespace server {

// Stores the role with its hero rated anew. Its client, if it is connected, gets the record, and
// after it `SYuanbao` and `SLevelUp` where these have changed.
void saveAndTell(Game& game, Role& role);

// At the server's start: a save may be from a time when other tables or rules rated its heroes.
void rateSavedRoles(Game& game);

// Not stored yet.
Role newRole(const Game& game, std::int64_t accountId, int zoneId, const std::string& name);
void giveHero(Game& game, Role& role, int coatId);

// Raises the level as far as the experience reaches.
void addExp(const cfg::Config& config, role::RoleInfo& info, int exp);

// False, with nothing changed, when the role has too few.
[[nodiscard]] bool spendYuanbao(Game& game, Role& role, int price);

login::RoleEntry entryOf(const Role& role);

// Brings the record up to now: the energy that has grown back, and the server's clock. Whoever
// reads or changes the energy does so through this.
role::RoleInfo& currentInfo(const Game& game, Role& role);

} // namespace server
