#pragma once

#include "server/store/database.h"

namespace server {

// What a feature keeps for a role, or for the whole world, and never searches by: one record with
// PROTOCOL_FIELDS and a `kName`. It needs no table of its own, and may gain fields at any time.
class States {
public:
    static constexpr protocols::RoleId kWorld = 0;

    explicit States(Database& database) : mDatabase(database) {}

    // A copy; a fresh record when none has been saved.
    template <protocols::Record State>
    State of(protocols::RoleId owner)
    {
        Rows row = mDatabase.query("SELECT record FROM states WHERE owner = ? AND name = ?", owner,
                                   State::kName);
        return row.next() ? row.record<State>(0) : State();
    }

    template <protocols::Record State>
    void save(protocols::RoleId owner, const State& state)
    {
        mDatabase.execute("REPLACE INTO states VALUES (?, ?, ?)", owner, State::kName, state);
    }

private:
    Database& mDatabase;
};

} // namespace server
