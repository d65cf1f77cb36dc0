#pragma once

#include "protocols/fight/types.h"
#include "server/clock.h"
#include "server/store/database.h"
#include "server/store/stream.h"

namespace server {

struct Report {
    Stream stream;
    protocols::RoleId attackerId = 0;
    protocols::RoleId defenderId = 0; // 0 for monsters
};

// Computed fights, kept for a week so that they can be watched again. Their ids lie above every
// stage's id, which names that stage's tutorial.
class Reports {
public:
    Reports(Database& database, const Clock& clock) : mDatabase(database), mClock(clock) {}

    fight::ReportId add(const Report& report);
    std::optional<Report> find(fight::ReportId id);

private:
    Database& mDatabase;
    const Clock& mClock;
};

} // namespace server
