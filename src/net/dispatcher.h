#pragma once

#include "protocols/packet.h"

#include <functional>
#include <unordered_map>
#include <vector>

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

    // Once `isOver` says so, the observer hears nothing more, and goes when another is added.
    template <protocols::Message M, class Function>
    void addObserver(Function observer, std::function<bool()> isOver = {})
    {
        std::vector<Observer>& observers = mRoutes[M::getType()].observers;
        std::erase_if(observers, [](const Observer& earlier) { return earlier.hasLeft(); });
        observers.push_back({listenerOf<M>(std::move(observer)), std::move(isOver)});
    }

    // False, with one log line, for a packet that no factory can decode.
    bool dispatch(const protocols::Packet& packet);

private:
    using Listener = std::function<void(const std::shared_ptr<void>&)>;

    struct Observer {
        bool hasLeft() const { return isOver && isOver(); }

        Listener listener;
        std::function<bool()> isOver;
    };

    struct Route {
        const protocols::Decoder* decoder = nullptr;
        Listener handler;
        std::vector<Observer> observers;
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
