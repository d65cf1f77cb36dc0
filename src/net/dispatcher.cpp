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
    // A copy, since a handler may replace itself.
    if (const Listener handler = route.handler)
        handler(message);
    for (std::size_t place = 0, count = route.observers.size(); place < count; ++place)
        route.observers[place](message);
    return true;
}

} // namespace net
