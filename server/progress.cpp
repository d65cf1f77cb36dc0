#include "server/progress.h"

#include "server/bag.h"
#include "server/features.h"
#include "server/session.h"
#include "server/teams.h"

#include <algorithm>

namespace server {
namespace {

constexpr int kFirstMilitaryRank = 20001;
constexpr int kLevelRows = 10000; // the row of level L is this plus L

void rateHero(Game& game, Role& role)
{
    const battle::Team team = teamOf(game, role);
    role.info.mainHeroLevel = team.empty() ? 0 : team.front().pubInfo.level;
    role.info.fightPower = fightPowerOf(team);
}

} // namespace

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
    while (const cfg::Row* next = config["clevelup"].row(kLevelRows + info.level + 1)) {
        if (info.exp < next->number("neededExp"))
            break;
        info.exp -= next->number("neededExp");
        info.energy += next->number("energy");
        ++info.level;
    }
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
    return info;
}

} // namespace server
