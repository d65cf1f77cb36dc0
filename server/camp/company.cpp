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

// One who is in no room, a friend of `friendOf` if possible; 0 when there is none.
protocols::RoleId freeComputerRole(Game& game, CampRooms& camp, int zoneId,
                                   const Role* friendOf = nullptr)
{
    std::vector<protocols::RoleId> free;
    for (const Ladder::Member& member : game.ladder.members(zoneId)) {
        if (!member.isComputer || camp.withMember(member.id))
            continue;
        if (friendOf && isFriend(*friendOf, member.id))
            return member.id;
        free.push_back(member.id);
    }
    return free.empty() ? 0 : free[game.dice.between(0, free.size() - 1)];
}

void addComputerRole(Game& game, CampRooms& camp, CampRoom& room)
{
    if (const protocols::RoleId id = freeComputerRole(game, camp, room.zoneId))
        room.members.push_back({id, game.clock.now()});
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
    for (int size = 1; size <= camp::kMostMembers; ++size) {
        if (hasYoungRoom([size](const CampRoom& room) { return room.madeWith == size; }))
            continue;
        const bool hasFriendsRoom =
            hasYoungRoom([&](const CampRoom& room) { return isFriend(player, room.owner()); });
        const protocols::RoleId owner =
            freeComputerRole(game, camp, player.zoneId, hasFriendsRoom ? nullptr : &player);
        if (owner == 0)
            return;
        CampRoom& room = camp.open(game, game.roles[owner],
                                   game.clock.now() - game.dice.between(0, kOldestAtFirstSight));
        room.madeWith = size;
        for (int member = 1; member < size; ++member)
            addComputerRole(game, camp, room);
    }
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
