#include "server/progress.h"

#include "battle/figures/power.h"
#include "cfg/winnings.h"
#include "server/bag.h"
#include "server/features.h"
#include "server/session.h"
#include "server/teams.h"

#include <algorithm>
#include <tuple>

namespace server {
namespace {

constexpr int kFirstMilitaryRank = 20001;

// True when the record has changed.
bool rateHero(Game& game, Role& role)
{
    const battle::Team team = teamOf(game, role);
    const battle::Contender hero = team.empty() ? battle::Contender() : team.front();
    const std::tuple rating(hero.pubInfo.level, battle::fightPowerOf(game.config, hero),
                            hero.detailInfo.carriedSkill);
    auto stored = std::tie(role.info.mainHeroLevel, role.info.fightPower, role.info.mainHeroSkills);
    const bool changes = stored != rating;
    stored = rating;
    return changes;
}

} // namespace

void rateSavedRoles(Game& game)
{
    const std::vector<protocols::RoleId> ids = game.roles.ids();
    bool hasChanged = false;
    for (const protocols::RoleId id : ids) {
        if (rateHero(game, game.roles[id])) {
            game.roles.save(game.roles[id]);
            hasChanged = true;
        }
    }
    if (hasChanged)
        for (const protocols::RoleId id : ids)
            callFeatures(&Feature::onRolesRated, game, game.roles[id]);
}

void saveAndTell(Game& game, Role& role)
{
    rateHero(game, role);
    const role::RoleInfo& info = currentInfo(game, role);
    if (Session* session = game.sessionOf(role.id)) {
        session->send(role::SRoleInfo{.info = info});
        if (info.yuanbao != role.savedYuanbao)
            session->send(role::SYuanbao{.num = info.yuanbao});
        if (info.level > role.savedLevel)
            session->send(role::SLevelUp{.level = info.level});
    }
    game.roles.save(role);
}

Role newRole(const Game& game, std::int64_t accountId, int zoneId, const std::string& name)
{
    return {.accountId = accountId,
            .zoneId = zoneId,
            .info = {.name = name,
                     .level = 1,
                     .energy = role::kFullEnergy,
                     .militaryRank = kFirstMilitaryRank},
            .energyTime = game.clock.now()};
}

void giveHero(Game& game, Role& role, int coatId)
{
    role.info.mainHeroId = coatId;
    std::ignore = addItem(game, role, coatId);
}

void addExp(const cfg::Config& config, role::RoleInfo& info, int exp)
{
    info.exp += exp;
    info.energy += cfg::levelUp(config, info.level, info.exp);
}

bool spendYuanbao(Game& game, Role& role, int price)
{
    if (role.info.yuanbao < price)
        return false;
    if (price > 0) {
        role.info.yuanbao -= price;
        noteDeed(game, role, {Deed::YuanbaoSpent, price});
    }
    return true;
}

login::RoleEntry entryOf(const Role& role)
{
    const role::RoleInfo& info = role.info;
    return {.roleId = role.id,
            .roleInfo = {.playerId = info.playerId, .name = info.name, .level = info.level},
            .selectedHero = role.hasHero()};
}

role::RoleInfo& currentInfo(const Game& game, Role& role)
{
    role::RoleInfo& info = role.info;
    info.serverTime = game.clock.now();
    info.serverZoneOffset = Clock::kZoneOffset;

    const std::int64_t grown =
        std::max<std::int64_t>(info.serverTime - role.energyTime, 0) / role::kSecondsPerEnergy;
    if (info.energy + grown < role::kFullEnergy) {
        info.energy += grown;
        role.energyTime += grown * role::kSecondsPerEnergy;
    } else {
        info.energy = std::max(info.energy, role::kFullEnergy);
        role.energyTime = info.serverTime;
    }
    info.energySeconds = std::max<std::int64_t>(info.serverTime - role.energyTime, 0);
    return info;
}

} // namespace server
