#pragma once

#include "server/store/database.h"

namespace server {

// What is asked of all the ranked roles of a line at once. The rank itself is in a role's record.
class Ladder {
public:
    struct Member {
        protocols::RoleId id = 0;
        int level = 0;
        bool isComputer = false;
    };

    struct Standing {
        int bestStreak = 0;
        int weekRank = 0; // at the end of the last week
        bool isWeekRewardWaiting = false;
    };

    explicit Ladder(Database& database) : mDatabase(database) {}

    // By rank.
    std::vector<Member> members(int zoneId);
    // 0 while the line has no ladder.
    int lastRank(int zoneId);
    // By best streak, then by rank.
    std::vector<protocols::RoleId> byStreak(int zoneId, int skipped, int count);

    Standing standingOf(protocols::RoleId id);
    void noteStreak(protocols::RoleId id, int streak);
    // Keeps every rank of every line as its week's, with a reward in place of any unclaimed one.
    void closeWeek();
    void noteWeekRewardTaken(protocols::RoleId id);

private:
    Database& mDatabase;
};

} // namespace server
