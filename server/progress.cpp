#include "server/progress.h"

#include "server/teams.h"

#include <algorithm>
#include <ctime>

namespace server {
namespace {

constexpr int kZoneOffset = 7 * 3600; // Thailand
constexpr int kFirstMilitaryRank = 20001;
constexpr int kLevelRows = 10000; // the row of level L is this plus L

void rateHero(const cfg::Config& config, role::RoleInfo& info)
{
    const battle::Team team = playerTeam(config, info);
    info.mainHeroLevel = team.empty() ? 0 : team.front().pubInfo.level;
    info.fightPower = fightPowerOf(team);
}

} // namespace

Role newRole(const std::string& name, int playerId)
{
    return {.info = {.name = name,
                     .playerId = playerId,
                     .level = 1,
                     .energy = role::kFullEnergy,
                     .militaryRank = kFirstMilitaryRank},
            .energyTime = std::time(nullptr)};
}

void giveHero(const cfg::Config& config, Role& role, int coatId)
{
    role.info.mainHeroId = coatId;
    addItem(role.info, coatId);
    rateHero(config, role.info);
}

const role::Item& addItem(role::RoleInfo& info, int itemId)
{
    const auto held = std::ranges::find(info.items, itemId, &role::Item::itemId);
    if (held != info.items.end()) {
        ++held->num;
        return *held;
    }
    return info.items.emplace_back(
        role::Item{.uuid = info.items.size() + 1, .itemId = itemId, .num = 1});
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
    rateHero(config, info);
}

login::RoleEntry entryOf(const Role& role)
{
    const role::RoleInfo& info = role.info;
    return {.roleId = role.id,
            .roleInfo = {.playerId = info.playerId, .name = info.name, .level = info.level},
            .selectedHero = role.hasHero()};
}

const role::RoleInfo& currentInfo(Role& role)
{
    role::RoleInfo& info = role.info;
    info.serverTime = std::time(nullptr);
    info.serverZoneOffset = kZoneOffset;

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
