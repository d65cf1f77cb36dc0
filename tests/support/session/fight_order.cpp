#include "support/session/fight_order.h"

#include "battle/figures/figures.h"
#include "server/computed_fight.h"
#include "server/live_fight.h"
#include "server/teams.h"

namespace server {
namespace {

Stream otherAwardsOf(const FightOrder& order)
{
    Stream awards;
    if (order.dropYuanbao)
        awards.add(*order.dropYuanbao);
    if (order.pvpAward)
        awards.add(*order.pvpAward);
    if (order.worldJjcAward)
        awards.add(*order.worldJjcAward);
    return awards;
}

} // namespace

std::optional<fight::ReportId> startOrderedFight(Game& game, protocols::RoleId roleId,
                                                 FightOrder order)
{
    Session* session = game.sessionOf(roleId);
    if (!session)
        return std::nullopt;
    if (order.passive.empty())
        order.passive = battle::stageTeam(game.config, order.resId);
    if (order.active.empty()) {
        order.active = teamOf(game, session->role());
        if (battle::isBloodFight(order.type) && !order.active.empty())
            order.active = battle::Team(order.passive.size(), order.active.front());
    }
    if (order.active.empty() || order.passive.empty())
        return std::nullopt;

    const battle::Referee referee(order.type, order.active, order.passive);
    if (order.isLive) {
        LiveFight::start(game, *session, referee, order.resId,
                         {.seed = order.seed,
                          .isOrdered = true,
                          .afterEnd = otherAwardsOf(order),
                          .hasAward = order.award.has_value(),
                          .award = order.award.value_or(fight::SFightAward())});
        return 0;
    }

    const Stream stream =
        streamOf(battle::playFight(game.rules, referee, order.seed, 0, order.resId));
    Stream awards = otherAwardsOf(order);
    if (order.award)
        awards.add(*order.award);
    sendFight(*session, stream, awards);
    return game.reports.add({stream, roleId});
}

} // namespace server
