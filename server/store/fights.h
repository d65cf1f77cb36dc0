#pragma once

#include "protocols/fight/messages.h"
#include "server/store/database.h"

namespace server {

// All that a live fight starts from. With its events it gives the fight back after a restart.
struct FightRecord {
    fight::SStartFight start;
    std::vector<fight::FighterDetail> details; // in the order of the start message's fighters
    bool isSettled = false;                    // its award has been given
    fight::SFightAward award;
    PROTOCOL_FIELDS(start, details, isSettled, award)
};

// The latest live fight of each role.
class Fights {
public:
    explicit Fights(Database& database) : mDatabase(database) {}

    // Takes the place of the role's earlier fight, and gives the record its `fightId`.
    void create(protocols::RoleId roleId, FightRecord& record);
    void save(const FightRecord& record);
    void addEvent(int fightId, int serial, const protocols::Packet& event);

    std::optional<FightRecord> of(protocols::RoleId roleId);
    std::vector<protocols::Packet> events(int fightId);

private:
    Database& mDatabase;
};

} // namespace server
