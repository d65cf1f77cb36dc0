#include "server/arena/state.h"

#include "arena/rules/rules.h"

namespace server {
namespace {

constexpr int kRefreshPriceStep = 5;

} // namespace

int ArenaDay::challengesLeft() const
{
    return arena::kChallengesADay + challengesBought - challengesUsed;
}

int ArenaDay::refreshPrice() const
{
    return kRefreshPriceStep * (refreshes + 1);
}

void sendBaseInfo(Game& game, protocols::RoleId id)
{
    if (!game.sessionOf(id))
        return;
    const auto state = game.states.of<ArenaState>(id);
    const Ladder::Standing standing = game.ladder.standingOf(id);
    game.send(id, jjc::SJJCBaseInfo{
                      .getWeekReward = standing.isWeekRewardWaiting,
                      .newReport = state.hasNewRecord,
                      .proAddNum = state.boosts,
                      .proAddTime = std::max<std::int64_t>(state.boostEnd - game.clock.now(), 0),
                      .flashPrice = state.today.refreshPrice(),
                      .challengeNum = state.today.challengesLeft(),
                      .buyChallengeNum = state.today.challengesBought,
                      .winReward = state.today.claimedTiers,
                      .WeekRewardRank = standing.weekRank,
                      .revengeNum = state.today.revenges,
                      .winNum = state.today.wins,
                      .curWinStreak = state.streak,
                      .maxWinStreak = standing.bestStreak});
}

} // namespace server
