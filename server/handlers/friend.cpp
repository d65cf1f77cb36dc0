#include "protocols/chatproto/messages.h"
#include "protocols/friend/messages.h"
#include "server/features.h"
#include "server/progress.h"
#include "server/router.h"

#include <algorithm>

namespace server {
namespace {

constexpr std::size_t kMostFriends = 100;

void addFriend(Game& game, Role& role, const Role& other)
{
    role.info.friends.push_back({other.id, other.info.name});
    noteDeed(game, role, {Deed::FriendMade});
    saveAndTell(game, role);
}

// No screen lets a player answer a request, so it makes both friends at once.
void onRequest(Game& game, Session& session, const friendproto::CRequest& request)
{
    Role& role = session.role();
    Role* other = game.roles.find(request.roleId);
    if (!other || other == &role || other->zoneId != role.zoneId ||
        std::ranges::count(role.info.friends, other->id, &role::Friend::roleId) > 0 ||
        std::max(role.info.friends.size(), other->info.friends.size()) >= kMostFriends)
        return;
    addFriend(game, role, *other);
    addFriend(game, *other, role);
}

// No screen shows a chat.
void onChatMsg(Game&, Session&, const chatproto::CChatMsg&) {}

} // namespace

void addFriendRoutes(Router& router)
{
    router.add(Phase::InWorld, onRequest);
    router.add(Phase::InWorld, onChatMsg);
}

} // namespace server
