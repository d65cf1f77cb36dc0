#pragma once

#include "protocols/fight/messages.h"
#include "server/store/database.h"
#include "server/store/stream.h"

namespace server {

// All that a live fight starts from. With its events it gives the fight back after a restart.
struct FightRecord {
    fight::SStartFight start;
    std::vector<fight::FighterDetail> details; // in the order of the start message's fighters
    std::uint64_t seed = 0;                    // of the numbers that are dealt
    int energyDue = 0;                         // with its first event
    bool isOrdered = false; // it gives no stage's award, but the one that stands here

    bool isSettled = false; // it has ended, and its award has been given
    Stream afterEnd;        // further awards; saves know them by this name, though the end follows
    bool hasAward = false;
    fight::SFightAward award;
    int freeCards = 0; // of the award's cards, counted from the first, that have been given
    int boughtCards = 0;
    PROTOCOL_FIELDS(start, details, seed, energyDue, isOrdered, isSettled, afterEnd, hasAward,
                    award, freeCards, boughtCards)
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
