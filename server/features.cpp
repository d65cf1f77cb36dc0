#include "server/features.h"

#include "server/achievements/feature.h"
#include "server/arena/feature.h"
#include "server/camp/feature.h"
#include "server/chapters.h"
#include "server/progress.h"
#include "server/router.h"

namespace server {
namespace {

void settleRole(Game& game, Role& role)
{
    if (role.day < game.clock.today()) {
        role.day = game.clock.today();
        callFeatures(&Feature::startDay, game, role);
        noteDeed(game, role, {Deed::DayPlayed});
        saveAndTell(game, role);
    }
    callFeatures(&Feature::settleRole, game, role);
}

} // namespace

std::span<const Feature> features()
{
    static const Feature kFeatures[] = {
        {.addRoutes = addGateRoutes},
        {.addRoutes = addLoginRoutes},
        {.addRoutes = addFightRoutes},
        chaptersFeature(),
        {.addRoutes = addRanklistRoutes},
        arenaFeature(),
        campFeature(),
        {.addRoutes = addFriendRoutes},
        achievementsFeature(),
    };
    return kFeatures;
}

void noteDeed(Game& game, Role& role, const Deed& deed)
{
    callFeatures(&Feature::onDeed, game, role, deed);
}

void settle(Game& game, Role& role)
{
    callFeatures(&Feature::settleWorld, game);
    settleRole(game, role);
}

void settleAll(Game& game)
{
    callFeatures(&Feature::settleWorld, game);
    for (const protocols::RoleId id : game.connectedRoles())
        settleRole(game, game.roles[id]);
}

} // namespace server
