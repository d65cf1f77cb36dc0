#include "camp/rules/rules.h"
#include "server/camp/company.h"
#include "server/progress.h"
#include "server/router.h"

#include <algorithm>
#include <utility>

namespace server {
namespace {

using namespace camp;

bool hasCamp(const Role& role)
{
    return role.info.starsIn(kOpeningStage).has_value();
}

// False, with nothing changed, when the day's trainings are used up.
bool countTraining(Game& game, const Role& role)
{
    auto day = game.states.of<CampDay>(role.id);
    if (day.trainings >= kTrainingsADay)
        return false;
    ++day.trainings;
    game.states.save(role.id, day);
    return true;
}

// The youngest first, so that a short list holds those that can still be joined.
std::vector<Room> listRooms(Game& game, const Role& role, int most, bool ofFriends)
{
    CampRooms camp = CampRooms::load(game);
    if (hasCamp(role)) {
        topUpRooms(game, camp, role);
        camp.save(game);
    }
    std::ranges::stable_sort(camp.rooms, std::greater(), &CampRoom::endTime);
    std::vector<Room> listed;
    for (const CampRoom& room : camp.rooms)
        if (room.zoneId == role.zoneId && std::ssize(listed) < std::min(most, kMostListedRooms) &&
            (!ofFriends ||
             std::ranges::count(role.info.friends, room.owner(), &role::Friend::roleId)))
            listed.push_back(entryOf(game, room));
    return listed;
}

void onRoomList(Game& game, Session& session, const CRoomList& request)
{
    session.send(SRoomList{listRooms(game, session.role(), request.num, false)});
}

void onFriendRoomList(Game& game, Session& session, const CFriendRoomList&)
{
    session.send(SFriendRoomList{listRooms(game, session.role(), kMostListedRooms, true)});
}

void onCreateRoom(Game& game, Session& session, const CCreateRoom&)
{
    Role& role = session.role();
    CampRooms camp = CampRooms::load(game);
    if (!hasCamp(role) || camp.withMember(role.id))
        return session.send(SResultCode{REFUSED});
    if (!countTraining(game, role))
        return session.send(SResultCode{CAMP_CREATE_ROOM_FAILED_NUM_LIMT});
    const CampRoom& room = camp.open(game, role, game.clock.now());
    camp.save(game);
    tellMembers(game, room);
}

// The screen works out what is paid here from its own clock and the level before the payment.
void enterAgain(Game& game, Role& role, CampRoom& room)
{
    Trainee& trainee = *room.find(role.id);
    const std::int64_t before = std::exchange(trainee.lastEnterTime, game.clock.now());
    saveAndTell(game, role);
    sendCurrentRoom(game, role.id, &room, before);
    const int level = role.info.level;
    payTraining(game, trainee, expSince(level, room.profitRate, before, game.clock.now()));
    // The end pays by the new level, so the screen must promise by it.
    if (role.info.level != level)
        tellMembers(game, room);
}

void onEnterRoom(Game& game, Session& session, const CEnterRoom& request)
{
    Role& role = session.role();
    CampRooms camp = CampRooms::load(game);
    CampRoom* room = camp.withMember(request.roleId);
    if (room && (room->owner() != request.roleId || room->zoneId != role.zoneId))
        room = nullptr;
    if (room && room->find(role.id)) {
        enterAgain(game, role, *room);
        return camp.save(game);
    }

    if (!hasCamp(role) || camp.withMember(role.id))
        return session.send(SResultCode{REFUSED});
    if (!room || joinSecondsLeft(room->endTime, game.clock.now()) <= 0)
        return session.send(SResultCode{CAMP_ENTER_ROOM_FAILED_TIME_OUT});
    if (room->isFull())
        return session.send(SResultCode{CAMP_ENTER_ROOM_FAILED_FULL});
    if (!countTraining(game, role))
        return session.send(SResultCode{CAMP_ENTER_ROOM_FALIED_NUM_LIMIT});
    room->members.push_back({role.id, game.clock.now()});
    camp.save(game);
    tellMembers(game, *room);
}

} // namespace

void addCampRoutes(Router& router)
{
    router.add(Phase::InWorld, onRoomList);
    router.add(Phase::InWorld, onFriendRoomList);
    router.add(Phase::InWorld, onCreateRoom);
    router.add(Phase::InWorld, onEnterRoom);
}

} // namespace server
