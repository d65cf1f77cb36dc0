#pragma once

#include "protocols/packet.h"

// Chat.
namespace chatproto {

enum : protocols::TypeId {
    CChatMsgType = 1301,
};

PROTOCOL_ENUM(CHAT_CHANNEL, CHANNEL_WORLD)

struct CChatMsg {
    CHAT_CHANNEL channel{};
    std::string content;
    std::string roleId;
    PROTOCOL_MESSAGE(CChatMsg, channel, content, roleId)
};

protocols::Factory factory();

} // namespace chatproto
