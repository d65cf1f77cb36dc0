#include "battle/figures/figures.h"
#include "cfg/campaign.h"
#include "server/cards.h"
#include "server/live_fight.h"
#include "server/progress.h"
#include "server/router.h"
#include "server/teams.h"

namespace server {
namespace {

void onEnterFuben(Game& game, Session& session, const fuben::CEnterFuben& request)
{
    const role::RoleInfo& info = currentInfo(game, session.role());
    const cfg::Campaign campaign(game.config, info.level,
                                 [&](int fubenId) { return info.starsIn(fubenId); });
    if (!campaign.isFubenOpen(request.fubenId))
        return session.send(fuben::SResultCode{.result = fuben::FUBEN_NOT_OPEN});

    const cfg::Row& stage = *game.config["cfuben"].row(request.fubenId);
    if (info.energy < stage.number("energyCost"))
        return session.send(fuben::SResultCode{.result = fuben::FUBEN_NO_ENERGY});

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

} // namespace

void addFubenRoutes(Router& router)
{
    router.add(Stage::InWorld, onEnterFuben);
    router.add(Stage::InWorld, onYBTurnCard);
}

} // namespace server
