#include "server/router.h"

#include "base/log.h"

namespace server {

bool Router::dispatch(Game& game, Session& session, const protocols::Packet& packet) const
{
    const auto found = mRoutes.find(packet.type);
    if (found == mRoutes.end()) {
        // A player may ask for what this server does not offer; a stranger may not.
        logPrintf("no handler for message {}", packet.type);
        return session.phase >= Phase::LoggedIn;
    }
    const Route& route = found->second;
    return session.phase >= route.first && session.phase <= route.last &&
           route.handle(game, session, packet.body);
}

} // namespace server
