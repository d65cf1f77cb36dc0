#pragma once

#include "protocols/jjc/messages.h"
#include "server/game.h"

namespace server {

// What midnight clears.
struct ArenaDay {
    int challengesUsed = 0;
    int challengesBought = 0;
    int refreshes = 0;
    int revenges = 0;
    int wins = 0;
    int claimedTiers = 0; // one bit each
    PROTOCOL_FIELDS(challengesUsed, challengesBought, refreshes, revenges, wins, claimedTiers)

    int challengesLeft() const;
    int refreshPrice() const;
};

struct ListedOpponent {
    protocols::RoleId roleId = 0;
    int section = 0;
    int status = jjc::NotFought;
    int fightPower = 0; // when it was drawn, so that the forecast holds while the list does
    PROTOCOL_FIELDS(roleId, section, status, fightPower)
};

// What the arena keeps for a role.
struct ArenaState {
    static constexpr std::string_view kName = "arena";

    ArenaDay today;
    int challenges = 0;
    int fights = 0; // its own challenges and revenges; defences do not count
    int wins = 0;
    int streak = 0;
    int boosts = 0;
    std::int64_t boostEnd = 0;
    std::vector<ListedOpponent> opponents; // each in one section only
    std::int64_t opponentsEnd = 0;
    std::vector<jjc::FightRecord> records; // oldest first
    bool hasNewRecord = false;
    std::vector<fight::ReportId> recordsSent; // a revenge names a place in this list
    PROTOCOL_FIELDS(today, challenges, fights, wins, streak, boosts, boostEnd, opponents,
                    opponentsEnd, records, hasNewRecord, recordsSent)

    // In hundredths of a percent.
    int winRate() const { return fights > 0 ? std::int64_t{wins} * 10000 / fights : 0; }
};

// Tells the stored state to the role, if it is in the world.
void sendBaseInfo(Game& game, protocols::RoleId id);

} // namespace server
