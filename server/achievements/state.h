#pragma once

#include "protocols/achievement/messages.h"
#include "server/game.h"

#include <algorithm>

namespace server {

// How far a role has come in one achievement.
struct Tally {
    int achvId = 0;
    std::int64_t count = 0;
    int claimedSteps = 0;
    PROTOCOL_FIELDS(achvId, count, claimedSteps)
};

// What the achievements keep for a role.
struct AchievementState {
    static constexpr std::string_view kName = "achievements";
    static constexpr int kFirstTitle = 20001;

    std::vector<Tally> tallies;
    int points = 0;
    int titleId = kFirstTitle;
    int giftTitleId = 0;  // the highest title whose gift was taken; its bonus counts
    int untoldAchvId = 0; // the step that was last finished while the player was away
    int untoldStep = 0;
    PROTOCOL_FIELDS(tallies, points, titleId, giftTitleId, untoldAchvId, untoldStep)

    bool isGiftTaken() const { return giftTitleId == titleId; }
    achievement::SAchvTitle title() const { return {titleId, points, isGiftTaken()}; }

    // A fresh one is added at first need.
    Tally& tallyOf(int achvId)
    {
        const auto found = std::ranges::find(tallies, achvId, &Tally::achvId);
        return found != tallies.end() ? *found : tallies.emplace_back(Tally{.achvId = achvId});
    }
};

} // namespace server
