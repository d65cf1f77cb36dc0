#include "battle/figures/figures.h"
#include "server/cards.h"
#include "server/chapters.h"
#include "server/live_fight.h"
#include "server/progress.h"
#include "server/router.h"
#include "server/teams.h"

namespace server {
namespace {

void onEnterFuben(Game& game, Session& session, const fuben::CEnterFuben& request)
{
    const role::RoleInfo& info = currentInfo(game, session.role());
    if (!campaignOf(game, info).isFubenOpen(request.fubenId))
        return session.send(fuben::SResultCode{.result = fuben::FUBEN_NOT_OPEN});

    const cfg::Row& stage = *game.config["cfuben"].row(request.fubenId);
    if (info.energy < stage.number("energyCost")) {
        session.send(role::SRoleInfo{.info = info}); // from which the client tells the wait
        return session.send(fuben::SResultCode{.result = fuben::FUBEN_NO_ENERGY});
    }
    if (!hasWinsLeftToday(game, session.role(), stage))
        return session.send(fuben::SResultCode{.result = fuben::FUBEN_NO_COUNT});

    // Fighting costs what a lost fight does, so that leaving saves nothing; a win costs the rest.
    const battle::Referee referee(battle::fightTypeOf(stage),
                                  teamForStage(teamOf(game, session.role()), stage),
                                  battle::stageTeam(game.config, stage.id()));
    LiveFight::start(game, session, referee, stage.id(),
                     {.energyDue = stage.number("lostEnergyCost")});
}

void onYBTurnCard(Game& game, Session& session, const fuben::CYBTurnCard&)
{
    FightRecord fight = game.fights.of(session.roleId).value_or(FightRecord());
    if (const auto refusal = buyCard(game, session.role(), fight))
        return session.send(fuben::SResultCode{.result = *refusal});
    game.fights.save(fight);
    saveAndTell(game, session.role());
    session.send(fuben::SYBTurnCard{});
}

void onGetStarReward(Game& game, Session& session, const fuben::CGetStarReward& request)
{
    if (const auto refusal = claimStarReward(game, session.role(), request.reward))
        return session.send(fuben::SResultCode{.result = *refusal});
    saveAndTell(game, session.role());
    sendStarRewards(game, session.role());
}

} // namespace

void addFubenRoutes(Router& router)
{
    router.add(Phase::InWorld, onEnterFuben);
    router.add(Phase::InWorld, onYBTurnCard);
    router.add(Phase::InWorld, onGetStarReward);
}

} // namespace server
