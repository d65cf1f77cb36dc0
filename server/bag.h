#pragma once

#include "server/game.h"

// A role's items: one entry for each kind.
namespace server {

constexpr std::size_t kMostItemKinds = 800;

// A gift pack is opened on receipt, and so is every pack inside it. What has no row in the tables
// is left out. False, with nothing changed, when the bag has no room for all that is new to it.
[[nodiscard]] bool addItem(Game& game, Role& role, int itemId, int count = 1);

// Null when the bag holds none.
const role::Item* findItem(const role::RoleInfo& info, int itemId);

} // namespace server
