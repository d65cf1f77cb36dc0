#include "battle/figures/figures.h"
#include "cfg/campaign.h"
#include "protocols/fuben/messages.h"
#include "server/awards.h"
#include "server/live_fight.h"
#include "server/router.h"
#include "server/teams.h"

namespace server {
namespace {

void onEnterFuben(Game& game, Session& session, const fuben::CEnterFuben& request)
{
    const role::RoleInfo& info = session.role.info;
    const cfg::Campaign campaign(game.config, info.level,
                                 [&](int fubenId) { return info.starsIn(fubenId); });
    if (!campaign.isFubenOpen(request.fubenId))
        return session.send(fuben::SResultCode{.result = fuben::FUBEN_NOT_OPEN});

    const cfg::Row& stage = *game.config["cfuben"].row(request.fubenId);
    if (!payForStage(game, session, stage))
        return session.send(fuben::SResultCode{.result = fuben::FUBEN_NO_ENERGY});
    LiveFight::start(game, session, battle::fightTypeOf(stage), stage.id(),
                     teamForStage(game.config, info, stage),
                     battle::stageTeam(game.config, stage.id()));
}

} // namespace

void addFubenRoutes(Router& router)
{
    router.add(Stage::InWorld, onEnterFuben);
}

} // namespace server
