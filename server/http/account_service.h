#pragma once

#include "server/game.h"
#include "server/http/request.h"

namespace server {

// Registers, binds and looks up accounts: the two POST requests below "/account/".
HttpReply serveAccount(Game& game, const HttpRequest& request);

// Whether serving it may hash a password.
bool setsPassword(const HttpRequest& request);

} // namespace server
