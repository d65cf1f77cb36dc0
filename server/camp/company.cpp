#include "server/camp/company.h"

#include "camp/rules/rules.h"

#include <algorithm>

namespace server {
namespace {

constexpr int kSecondsBetweenVisits = 5 * 60;
constexpr int kOldestAtFirstSight = 10 * 60; // so that the countdowns of a list differ

bool isFriend(const Role& player, protocols::RoleId id)
{
    return std::ranges::count(player.info.friends, id, &role::Friend::roleId) > 0;
}

// Those who are in no room.
std::vector<protocols::RoleId> freeComputerRoles(Game& game, CampRooms& camp, int zoneId)
{
    std::vector<protocols::RoleId> free;
    for (const Ladder::Member& member : game.ladder.members(zoneId))
        if (member.isComputer && !camp.withMember(member.id))
            free.push_back(member.id);
    return free;
}

protocols::RoleId anyOf(Game& game, const std::vector<protocols::RoleId>& ids)
{
    return ids[game.dice.between(0, ids.size() - 1)];
}

void addComputerRole(Game& game, CampRooms& camp, CampRoom& room)
{
    if (const auto free = freeComputerRoles(game, camp, room.zoneId); !free.empty())
        room.members.push_back({anyOf(game, free), game.clock.now()});
}

// One of `owners` opens it, if there is any.
void openRoom(Game& game, CampRooms& camp, const std::vector<protocols::RoleId>& owners, int size)
{
    if (owners.empty())
        return;
    const Role& owner = game.roles[anyOf(game, owners)];
    CampRoom& room =
        camp.open(game, owner, game.clock.now() - game.dice.between(0, kOldestAtFirstSight));
    room.madeWith = size;
    for (int member = 1; member < size; ++member)
        addComputerRole(game, camp, room);
}

} // namespace

void topUpRooms(Game& game, CampRooms& camp, const Role& player)
{
    const auto hasYoungRoom = [&](const auto& isWanted) {
        return std::ranges::any_of(camp.rooms, [&](const CampRoom& room) {
            return room.zoneId == player.zoneId && room.madeWith > 0 &&
                   camp::joinSecondsLeft(room.endTime, game.clock.now()) > 0 && isWanted(room);
        });
    };
    if (!hasYoungRoom([&](const CampRoom& room) { return isFriend(player, room.owner()); })) {
        auto friends = freeComputerRoles(game, camp, player.zoneId);
        std::erase_if(friends, [&](protocols::RoleId id) { return !isFriend(player, id); });
        openRoom(game, camp, friends, camp::kMostMembers - 1);
    }
    for (int size = 1; size <= camp::kMostMembers; ++size)
        if (!hasYoungRoom([size](const CampRoom& room) { return room.madeWith == size; }))
            openRoom(game, camp, freeComputerRoles(game, camp, player.zoneId), size);
}

bool letVisitorsJoin(Game& game, CampRooms& camp, CampRoom& room)
{
    const std::int64_t age = game.clock.now() - (room.endTime - camp::CENDTIME);
    const std::int64_t due =
        std::min<std::int64_t>(age / kSecondsBetweenVisits, camp::kMostMembers - 1);
    if (room.madeWith > 0 || room.isFull() || room.visits >= due)
        return false;
    for (; room.visits < due && !room.isFull(); ++room.visits)
        addComputerRole(game, camp, room);
    return true;
}

} // namespace server
