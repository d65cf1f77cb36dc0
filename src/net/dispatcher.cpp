#include "net/dispatcher.h"

#include "base/log.h"

namespace net {

void Dispatcher::addProtocolFactory(protocols::Factory factory)
{
    for (const protocols::Decoder& decoder : factory)
        mRoutes[decoder.type].decoder = &decoder;
}

bool Dispatcher::dispatch(const protocols::Packet& packet)
{
    const auto found = mRoutes.find(packet.type);
    if (found == mRoutes.end() || !found->second.decoder) {
        logWarning("message of unknown type {} passed over", packet.type);
        return false;
    }
    const Route& route = found->second;
    const auto message = route.decoder->decode(packet.body);
    if (!message) {
        logWarning("malformed {} of {} bytes passed over", route.decoder->name, packet.body.size());
        return false;
    }

    logPrintf("received {}", route.decoder->name);
    // Copies, since a handler may replace itself, and an observer may add others.
    if (const Listener handler = route.handler)
        handler(message);
    for (const Observer& observer : std::vector(route.observers))
        if (!observer.hasLeft())
            observer.listener(message);
    return true;
}

} // namespace net
