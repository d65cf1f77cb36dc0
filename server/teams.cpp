#include "server/teams.h"

#include "battle/figures/figures.h"

namespace server {
namespace {

constexpr int kShowLevel = 5; // by which a manual skill has been learnt
constexpr int kShowMonsters[] = {10005, 10006};

} // namespace

battle::Team playerTeam(const cfg::Config& config, const role::RoleInfo& info)
{
    auto hero = battle::heroContender(config, {.cardId = info.mainHeroId, .level = info.level});
    if (!hero)
        return {};
    hero->pubInfo.name = info.name;
    return {*hero};
}

battle::Team showTeam(const cfg::Config& config, const role::RoleInfo& info)
{
    battle::Team team =
        playerTeam(config, {.name = info.name, .level = kShowLevel, .mainHeroId = info.mainHeroId});
    for (battle::Contender& hero : team)
        hero.detailInfo.sp = hero.detailInfo.spMax;
    return team;
}

battle::Team showEnemies(const cfg::Config& config)
{
    battle::Team team;
    for (int monsterId : kShowMonsters)
        if (const auto monster = battle::monsterContender(config, monsterId))
            team.push_back(*monster);
    return team;
}

battle::Team teamForStage(const cfg::Config& config, const role::RoleInfo& info,
                          const cfg::Row& stage)
{
    const battle::Team team = playerTeam(config, info);
    if (team.empty() || !stage.flag("bloodFight"))
        return team;
    return battle::Team(stage.numbers("monsterId").size(), team.front());
}

fight::FightType fightTypeOf(const cfg::Row& stage)
{
    return stage.flag("bloodFight") ? fight::FIGHT_TYPE_FB_BLOOD : fight::FIGHT_TYPE_FUBEN;
}

int fightPowerOf(const battle::Team& team)
{
    fight::Amount power = 0;
    for (const auto& [pubInfo, figures] : team)
        power += figures.hpMax + 2 * (figures.attackLow + figures.attackHigh) + figures.defence +
                 figures.deDefence + figures.hit + figures.evade + figures.critical +
                 figures.tenacity + figures.velocity;
    return power;
}

} // namespace server
