#include "server/progress.h"

#include <ctime>

namespace server {
namespace {

constexpr int kZoneOffset = 7 * 3600; // Thailand
constexpr int kFirstMilitaryRank = 20001;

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

void giveHero(const cfg::Config&, Role& role, int coatId)
{
    role.info.mainHeroId = coatId;
    role.info.mainHeroLevel = 1;
    role.info.items.push_back({.uuid = 1, .itemId = coatId, .num = 1});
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
