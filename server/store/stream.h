#pragma once

#include "protocols/codec.h"

namespace server {

// Messages of any types in their order, in a form that can be stored and sent later.
struct Stream {
    struct Entry {
        int type = 0;
        protocols::Bytes body;
        PROTOCOL_FIELDS(type, body)

        protocols::Packet packet() const
        {
            return {static_cast<protocols::TypeId>(type), {body.begin(), body.end()}};
        }
    };

    std::vector<Entry> entries;
    PROTOCOL_FIELDS(entries)

    template <class Message>
    void add(const Message& message)
    {
        const protocols::Packet packet = protocols::encode(message);
        entries.push_back({packet.type, {packet.body.begin(), packet.body.end()}});
    }
};

} // namespace server
