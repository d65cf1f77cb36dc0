/*
 * Stores one fight per role as a row with its record, and the fight's packets as numbered rows
 * beside it. `create` comes first: it puts the row's id into the record, and the later writes go
 * by that id.
 */
#include "server/store/fights.h"

namespace server {

void Fights::create(protocols::RoleId roleId, FightRecord& record)
{
    // Goes before the REPLACE, which drops the old row and with it the link from the role to its
    // old events.
    mDatabase.execute(
        "DELETE FROM fightEvents WHERE fightId IN (SELECT id FROM fights WHERE roleId = ?)",
        roleId);
    // The record contains its own id, so an empty one holds the place until the id is known.
    mDatabase.execute("REPLACE INTO fights (roleId, record) VALUES (?, '')", roleId);
    record.start.fightId = mDatabase.lastInsertedId();
    save(record);
}

void Fights::save(const FightRecord& record)
{
    mDatabase.execute("UPDATE fights SET record = ? WHERE id = ?", record, record.start.fightId);
}

void Fights::addEvent(int fightId, int serial, const protocols::Packet& event)
{
    mDatabase.execute("INSERT INTO fightEvents VALUES (?, ?, ?, ?)", fightId, serial, event.type,
                      Blob{event.body});
}

std::optional<FightRecord> Fights::of(protocols::RoleId roleId)
{
    Rows row = mDatabase.query("SELECT record FROM fights WHERE roleId = ?", roleId);
    return row.next() ? std::optional(row.record<FightRecord>(0)) : std::nullopt;
}

std::vector<protocols::Packet> Fights::events(int fightId)
{
    std::vector<protocols::Packet> events;
    Rows rows = mDatabase.query(
        "SELECT type, body FROM fightEvents WHERE fightId = ? ORDER BY serial", fightId);
    while (rows.next())
        events.push_back({static_cast<protocols::TypeId>(rows.number(0)), rows.text(1)});
    return events;
}

} // namespace server
