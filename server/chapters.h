#pragma once

#include "cfg/campaign.h"
#include "protocols/fuben/messages.h"
#include "server/features.h"

// What a role may do in the chapters besides fighting: star rewards, and stages with a daily count.
namespace server {

Feature chaptersFeature();

// `info` must outlive it.
cfg::Campaign campaignOf(const Game& game, const role::RoleInfo& info);

// A stage with a `dailyFreeNum` can be won so often a day; a lost fight does not count.
bool hasWinsLeftToday(Game& game, const Role& role, const cfg::Row& stage);

// Puts the reward into the bag, or answers why not. The caller saves the role.
std::optional<fuben::ResultCode> claimStarReward(Game& game, Role& role, fuben::StarReward reward);
void sendStarRewards(Game& game, Role& role);

} // namespace server
