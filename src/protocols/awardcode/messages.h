#pragma once

#include "protocols/packet.h"

// Award codes and invitation rewards; the client reads nothing of them.
namespace awardcode {

enum : protocols::TypeId {
    SAwardType = 301,
    SInviteRewardInfoType = 302,
    SGetInviteRewardType = 303,
};

struct SAward {
    PROTOCOL_MESSAGE(SAward)
};

struct SInviteRewardInfo {
    PROTOCOL_MESSAGE(SInviteRewardInfo)
};

struct SGetInviteReward {
    PROTOCOL_MESSAGE(SGetInviteReward)
};

protocols::Factory factory();

} // namespace awardcode
