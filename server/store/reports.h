#pragma once

#include "protocols/fight/types.h"
#include "server/clock.h"
#include "server/store/database.h"
#include "server/store/stream.h"

namespace server {

// Computed fights, kept for a week so that they can be watched again. Their ids lie above every
// stage's id, which names that stage's tutorial.
class Reports {
public:
    Reports(Database& database, const Clock& clock) : mDatabase(database), mClock(clock) {}

    fight::ReportId add(const Stream& stream);
    std::optional<Stream> find(fight::ReportId id);

private:
    Database& mDatabase;
    const Clock& mClock;
};

} // namespace server
