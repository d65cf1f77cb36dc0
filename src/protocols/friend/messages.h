#pragma once

#include "protocols/packet.h"

// Friends. The namespace cannot bear its folder's name, which is a keyword.
namespace friendproto {

enum : protocols::TypeId {
    CRequestType = 1201,
};

PROTOCOL_ENUM(FriendListType, FRIEND_MY_FRIENDS)

struct CRequest {
    protocols::RoleId roleId = 0;
    PROTOCOL_MESSAGE(CRequest, roleId)
};

protocols::Factory factory();

} // namespace friendproto
