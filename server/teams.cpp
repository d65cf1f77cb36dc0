/*
 * Builds the sides of a fight from a role's record and the config. `playerTeam` makes the hero
 * with its equipment and rank, `teamOf` adds what the features give, and `showTeam` sets up the
 * same hero under fixed conditions. When there is no hero the team is empty, and the loops and the
 * stage's choice let it through as it is.
 */
#include "server/teams.h"

#include "battle/figures/figures.h"
#include "server/bonuses.h"
#include "server/features.h"

namespace server {
namespace {

constexpr int kShowLevel = 4; // at which the guard is the one manual skill
constexpr int kShowMonsters[] = {10004, 10005};

} // namespace

battle::Team playerTeam(const cfg::Config& config, const role::RoleInfo& info)
{
    std::vector<int> items;
    for (const role::Item& item : info.items)
        items.push_back(item.itemId);
    auto hero = battle::playerContender(config, info.mainHeroId, info.level, items);
    if (!hero)
        return {};
    hero->pubInfo.name = info.name;
    improveWeapon(config, *hero, info.items);
    addMilitaryRank(config, hero->detailInfo, info.militaryRank);
    return {*hero};
}

battle::Team teamOf(Game& game, const Role& role)
{
    battle::Team team = playerTeam(game.config, role.info);
    for (battle::Contender& hero : team)
        callFeatures(&Feature::strengthen, game, role, hero.detailInfo);
    return team;
}

battle::Team showTeam(const cfg::Config& config, const role::RoleInfo& info)
{
    // Items and military rank are left at their defaults, so the role's own equipment and level
    // change nothing here.
    battle::Team team =
        playerTeam(config, {.name = info.name, .level = kShowLevel, .mainHeroId = info.mainHeroId});
    for (battle::Contender& hero : team)
        hero.detailInfo.sp = hero.detailInfo.spMax;
    return team;
}

battle::Team showEnemies(const cfg::Config& config)
{
    return battle::monsterTeam(config, kShowMonsters);
}

battle::Team teamForStage(const battle::Team& team, const cfg::Row& stage)
{
    // `front` needs an element, hence the check. Of a larger team the first hero alone counts.
    return team.empty() ? team : battle::heroesForStage(team.front(), stage);
}

} // namespace server
