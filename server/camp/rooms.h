#pragma once

#include "protocols/camp/messages.h"
#include "server/game.h"

// The rooms of the training camp, on all lines. A role is in one room at a time.
namespace server {

struct Trainee {
    protocols::RoleId roleId = 0;
    std::int64_t lastEnterTime = 0;
    std::int64_t paid = 0; // experience, at re-entries
    PROTOCOL_FIELDS(roleId, lastEnterTime, paid)
};

struct CampRoom {
    int zoneId = 0;
    int profitRate = 0;
    std::int64_t endTime = 0;
    std::vector<Trainee> members; // the owner first
    int madeWith = 0;             // members of a room that the server opened; 0 for a player's
    int visits = 0;               // of a player's room: how often a computer-made role was due
    PROTOCOL_FIELDS(zoneId, profitRate, endTime, members, madeWith, visits)

    protocols::RoleId owner() const { return members.front().roleId; }
    bool isFull() const;
    // Null for one who is not in the room.
    Trainee* find(protocols::RoleId id);
};

struct CampRooms {
    static constexpr std::string_view kName = "campRooms";
    std::vector<CampRoom> rooms;
    PROTOCOL_FIELDS(rooms)

    static CampRooms load(Game& game) { return game.states.of<CampRooms>(States::kWorld); }
    void save(Game& game) const { game.states.save(States::kWorld, *this); }

    // Null when the role is in no room.
    CampRoom* withMember(protocols::RoleId id);
    CampRoom& open(Game& game, const Role& owner, std::int64_t openingTime);
};

struct CampDay {
    static constexpr std::string_view kName = "campDay";
    int trainings = 0;
    PROTOCOL_FIELDS(trainings)
};

camp::Room entryOf(Game& game, const CampRoom& room);

// `SCurrentRoom`, and then the count of today's trainings, which corrects the client's own.
void sendCurrentRoom(Game& game, protocols::RoleId to, const CampRoom* room,
                     std::int64_t lastEnterTime = 0);
void tellMembers(Game& game, const CampRoom& room);

// Computer-made roles get nothing, so that the ladder keeps its levels.
void payTraining(Game& game, Trainee& trainee, std::int64_t exp);

} // namespace server
