#include "server/arena/feature.h"

#include "arena/rules/rules.h"
#include "server/arena/computer_roles.h"
#include "server/arena/state.h"
#include "server/progress.h"
#include "server/router.h"

namespace server {
namespace {

constexpr int kHeadStartWins = 98; // one short of the daily rewards

struct ArenaWeek {
    static constexpr std::string_view kName = "arenaWeek";
    std::int64_t number = 0; // of the running week; 0 in a new world
    PROTOCOL_FIELDS(number)
};

// No rank changes while the server is down, so one settlement serves for all weeks missed.
void settleWeek(Game& game)
{
    const std::int64_t week = arena::weekOf(game.clock.now() + Clock::kZoneOffset);
    if (week <= game.states.of<ArenaWeek>(States::kWorld).number)
        return;
    game.states.save(States::kWorld, ArenaWeek{week});
    game.ladder.closeWeek();
    for (const protocols::RoleId id : game.connectedRoles())
        sendBaseInfo(game, id);
}

void startDay(Game& game, Role& role)
{
    auto state = game.states.of<ArenaState>(role.id);
    state.today = {};
    game.states.save(role.id, state);
    sendBaseInfo(game, role.id);
}

// In last place; true when the role has just joined.
bool joinLadderIfDue(Game& game, Role& role)
{
    if (role.info.rank != 0 || !role.info.starsIn(arena::kOpeningStage))
        return false;
    if (game.ladder.lastRank(role.zoneId) == 0)
        makeComputerRoles(game, role.zoneId);
    role.info.rank = game.ladder.lastRank(role.zoneId) + 1;
    return true;
}

void settleRole(Game& game, Role& role)
{
    // A role may have passed the stage in a save from before the arena.
    if (joinLadderIfDue(game, role))
        saveAndTell(game, role);

    auto state = game.states.of<ArenaState>(role.id);
    if (state.boosts > 0 && state.boostEnd <= game.clock.now()) {
        state.boosts = 0;
        game.states.save(role.id, state);
        sendBaseInfo(game, role.id);
    }
}

void onRolesRated(Game& game, Role& role)
{
    auto state = game.states.of<ArenaState>(role.id);
    if (state.opponents.empty())
        return;
    for (ListedOpponent& listed : state.opponents)
        listed.fightPower = game.roles[listed.roleId].info.fightPower;
    game.states.save(role.id, state);
}

void onEnterWorld(Game& game, Role& role)
{
    sendBaseInfo(game, role.id);
}

void onDeed(Game& game, Role& role, const Deed& deed)
{
    if (deed.kind == Deed::StageWon)
        joinLadderIfDue(game, role);
}

void giveHeadStart(Game& game, Role& role)
{
    joinLadderIfDue(game, role);
    game.states.save(role.id, ArenaState{.today = {.wins = kHeadStartWins}});
}

} // namespace

Feature arenaFeature()
{
    return {.addRoutes = addJjcRoutes,
            .settleWorld = settleWeek,
            .startDay = startDay,
            .settleRole = settleRole,
            .onRolesRated = onRolesRated,
            .onEnterWorld = onEnterWorld,
            .onDeed = onDeed,
            .giveHeadStart = giveHeadStart};
}

} // namespace server
