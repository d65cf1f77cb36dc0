#pragma once

#include "protocols/packet.h"

// Stages.
namespace fuben {

enum : protocols::TypeId {
    CEnterFubenType = 601,
    SResultCodeType = 602,
    CYBTurnCardType = 603,
    SYBTurnCardType = 604,
    CGetStarRewardType = 605,
    SStarRewardsType = 606,
    SBoughtCardsType = 607,
};

// REFUSED shows nothing.
PROTOCOL_ENUM(ResultCode, FUBEN_NOT_OPEN, FUBEN_NO_ENERGY, FUBEN_NO_YUANBAO, PKG_FULL, REFUSED,
              FUBEN_NO_COUNT)

// Answered by the start of a live fight, or by a result code.
struct CEnterFuben {
    int fubenId = 0;
    PROTOCOL_MESSAGE(CEnterFuben, fubenId)
};

// The others refuse a card or a star reward.
constexpr bool refusesStage(ResultCode code)
{
    return code == FUBEN_NOT_OPEN || code == FUBEN_NO_ENERGY || code == FUBEN_NO_COUNT;
}

struct SResultCode {
    ResultCode result{};
    PROTOCOL_MESSAGE(SResultCode, result)
};

struct CYBTurnCard {
    PROTOCOL_MESSAGE(CYBTurnCard)
};

struct SYBTurnCard {
    PROTOCOL_MESSAGE(SYBTurnCard)
};

// The paid cards of the latest fight, sent at every entry into the world: by their number a client
// tells whether an answer that was lost had been a card.
struct SBoughtCards {
    int num = 0;
    PROTOCOL_MESSAGE(SBoughtCards, num)
};

// One of a chapter's three star rewards.
struct StarReward {
    int chapterId = 0;
    int index = 0; // from 0
    PROTOCOL_FIELDS(chapterId, index)

    bool operator==(const StarReward&) const = default;
};

// Answered by `SStarRewards`, or by a result code.
struct CGetStarReward {
    StarReward reward;
    PROTOCOL_MESSAGE(CGetStarReward, reward)
};

// All that the role has claimed; also sent at every entry into the world.
struct SStarRewards {
    std::vector<StarReward> taken;
    PROTOCOL_MESSAGE(SStarRewards, taken)
};

protocols::Factory factory();

} // namespace fuben
