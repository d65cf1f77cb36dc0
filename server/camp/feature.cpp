#include "server/camp/feature.h"

#include "camp/rules/rules.h"
#include "server/camp/company.h"
#include "server/router.h"

namespace server {
namespace {

// Pays what the screen shows for the whole training, less what re-entries have paid already.
void endRoom(Game& game, CampRoom& room)
{
    for (Trainee& trainee : room.members) {
        const int level = game.roles[trainee.roleId].info.level;
        payTraining(game, trainee,
                    camp::trainingExp(level, room.profitRate, room.isFull()) - trainee.paid);
        sendCurrentRoom(game, trainee.roleId, nullptr);
    }
}

void settleRooms(Game& game)
{
    CampRooms camp = CampRooms::load(game);
    const auto isOver = [&](const CampRoom& room) { return room.endTime <= game.clock.now(); };
    bool hasChanged = false;
    for (CampRoom& room : camp.rooms) {
        const bool hadVisit = letVisitorsJoin(game, camp, room);
        if (isOver(room))
            endRoom(game, room);
        else if (hadVisit)
            tellMembers(game, room);
        hasChanged |= hadVisit;
    }
    if (std::erase_if(camp.rooms, isOver) > 0 || hasChanged)
        camp.save(game);
}

void startDay(Game& game, Role& role)
{
    game.states.save(role.id, CampDay{});
    game.send(role.id, camp::SCampInfo{});
}

void onEnterWorld(Game& game, Role& role)
{
    sendCurrentRoom(game, role.id, CampRooms::load(game).withMember(role.id));
}

} // namespace

Feature campFeature()
{
    return {.addRoutes = addCampRoutes,
            .settleWorld = settleRooms,
            .startDay = startDay,
            .onEnterWorld = onEnterWorld};
}

} // namespace server
