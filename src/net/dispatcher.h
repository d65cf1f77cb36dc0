#pragma once

#include "protocols/packet.h"

#include <deque>
#include <functional>
#include <unordered_map>

namespace net {

// Hands each received message to the one handler of its type and then to the type's observers,
// in the order in which they were added. A listener takes `const M&`, or `std::shared_ptr<M>` to
// keep the message, and may register others while it runs.
class Dispatcher {
public:
    void addProtocolFactory(protocols::Factory factory);

    // Replaces the type's earlier handler.
    template <protocols::Message M, class Function>
    void registerProtoHandler(Function handler)
    {
        mRoutes[M::getType()].handler = listenerOf<M>(std::move(handler));
    }

    template <class Owner, protocols::Message M>
    void registerProtoHandler(Owner* owner, void (Owner::*handler)(const M&))
    {
        registerProtoHandler<M>([=](const M& message) { (owner->*handler)(message); });
    }

    template <protocols::Message M, class Function>
    void addObserver(Function observer)
    {
        mRoutes[M::getType()].observers.push_back(listenerOf<M>(std::move(observer)));
    }

    // False, with one log line, for a packet that no factory can decode.
    bool dispatch(const protocols::Packet& packet);

private:
    using Listener = std::function<void(const std::shared_ptr<void>&)>;

    struct Route {
        const protocols::Decoder* decoder = nullptr;
        Listener handler;
        std::deque<Listener> observers; // a running one stays in place when another is added
    };

    template <class M, class Function>
    static Listener listenerOf(Function function)
    {
        return [function = std::move(function)](const std::shared_ptr<void>& message) {
            if constexpr (std::is_invocable_v<const Function&, const M&>)
                function(*static_cast<const M*>(message.get()));
            else
                function(std::static_pointer_cast<M>(message));
        };
    }

    std::unordered_map<protocols::TypeId, Route> mRoutes;
};

} // namespace net
