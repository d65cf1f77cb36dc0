#pragma once

#include "server/session.h"

#include <map>

namespace server {

// Which handler takes which message, and in which phases of a session.
class Router {
public:
    template <protocols::Message M>
    void add(Phase first, Phase last, void (*handler)(Game&, Session&, const M&))
    {
        const auto handle = [handler](Game& game, Session& session, std::string_view body) {
            const auto message = protocols::decode<M>(body);
            if (message)
                handler(game, session, *message);
            return message.has_value();
        };
        mRoutes[M::getType()] = {first, last, handle};
    }

    template <protocols::Message M>
    void add(Phase phase, void (*handler)(Game&, Session&, const M&))
    {
        add(phase, phase, handler);
    }

    // False for a packet that is malformed or out of turn.
    bool dispatch(Game& game, Session& session, const protocols::Packet& packet) const;

private:
    struct Route {
        Phase first;
        Phase last;
        std::function<bool(Game&, Session&, std::string_view)> handle;
    };

    std::map<protocols::TypeId, Route> mRoutes;
};

// One file of handlers/ for each namespace.
void addAchievementRoutes(Router& router);
void addGateRoutes(Router& router);
void addLoginRoutes(Router& router);
void addFightRoutes(Router& router);
void addFubenRoutes(Router& router);
void addJjcRoutes(Router& router);
void addRanklistRoutes(Router& router);
void addCampRoutes(Router& router);
void addFriendRoutes(Router& router);

} // namespace server
