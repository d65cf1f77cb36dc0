#include "server/camp/rooms.h"

#include "camp/rules/rules.h"
#include "server/progress.h"

#include <algorithm>

namespace server {

bool CampRoom::isFull() const
{
    return members.size() >= camp::kMostMembers;
}

Trainee* CampRoom::find(protocols::RoleId id)
{
    const auto found = std::ranges::find(members, id, &Trainee::roleId);
    return found == members.end() ? nullptr : &*found;
}

CampRoom* CampRooms::withMember(protocols::RoleId id)
{
    const auto found = std::ranges::find_if(rooms, [id](CampRoom& room) { return room.find(id); });
    return found == rooms.end() ? nullptr : &*found;
}

CampRoom& CampRooms::open(Game& game, const Role& owner, std::int64_t openingTime)
{
    return rooms.emplace_back(
        CampRoom{.zoneId = owner.zoneId,
                 .profitRate = camp::vipIncome(game.config, owner.info.vipLevel),
                 .endTime = openingTime + camp::CENDTIME,
                 .members = {{owner.id, openingTime}}});
}

camp::Room entryOf(Game& game, const CampRoom& room)
{
    return {.roleId = room.owner(),
            .name = game.roles[room.owner()].info.name,
            .profitRate = room.profitRate,
            .num = static_cast<int>(room.members.size()),
            .endTime = room.endTime};
}

void sendCurrentRoom(Game& game, protocols::RoleId to, const CampRoom* room,
                     std::int64_t lastEnterTime)
{
    if (!game.sessionOf(to))
        return;
    camp::SCurrentRoom message;
    if (room) {
        message = {.endTime = room->endTime,
                   .lastEnterTime = lastEnterTime,
                   .profitRate = room->profitRate};
        for (const Trainee& trainee : room->members) {
            const role::RoleInfo& info = game.roles[trainee.roleId].info;
            message.members.push_back({.roleId = trainee.roleId,
                                       .coatId = info.mainHeroId,
                                       .name = info.name,
                                       .level = info.level});
        }
    }
    game.send(to, message);
    game.send(to, camp::SCampInfo{game.states.of<CampDay>(to).trainings});
}

void tellMembers(Game& game, const CampRoom& room)
{
    for (const Trainee& trainee : room.members)
        sendCurrentRoom(game, trainee.roleId, &room);
}

void payTraining(Game& game, Trainee& trainee, std::int64_t exp)
{
    Role& role = game.roles[trainee.roleId];
    if (exp <= 0 || role.isComputer())
        return;
    trainee.paid += exp;
    addExp(game.config, currentInfo(game, role), static_cast<int>(exp));
    saveAndTell(game, role);
}

} // namespace server
