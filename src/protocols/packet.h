#pragma once

#include "protocols/message.h"

#include <memory>
#include <span>

namespace protocols {

// A message as it travels: its type, and its fields as a MessagePack map.
struct Packet {
    TypeId type = 0;
    std::string body;

    bool operator==(const Packet&) const = default;
};

// How to decode one type. The message stays valid for whoever keeps the pointer; a body that is
// malformed or over a limit gives none.
struct Decoder {
    TypeId type;
    std::string_view name;
    std::shared_ptr<void> (*decode)(std::string_view body);
};

// Makes a namespace decodable: one decoder for each of its messages.
using Factory = std::span<const Decoder>;

} // namespace protocols
