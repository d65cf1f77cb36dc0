/*
 * Lets SQL do the sorting and counting of ranked roles: ranks come from `roles`, while streaks and
 * weekly results lie in `ladder`. A role gets its `ladder` row with its first noted streak or
 * closed week, so the readers have to cope with roles that have none.
 */
#include "server/store/ladder.h"

namespace server {

std::vector<Ladder::Member> Ladder::members(int zoneId)
{
    std::vector<Member> members;
    Rows rows = mDatabase.query(
        "SELECT id, level, accountId < 0 FROM roles WHERE zoneId = ? AND rank > 0 ORDER BY rank",
        zoneId);
    while (rows.next())
        members.push_back({static_cast<protocols::RoleId>(rows.number(0)),
                           static_cast<int>(rows.number(1)), rows.number(2) != 0});
    return members;
}

int Ladder::lastRank(int zoneId)
{
    Rows row = mDatabase.query("SELECT max(rank) FROM roles WHERE zoneId = ?", zoneId);
    return row.next() ? row.number(0) : 0;
}

std::vector<protocols::RoleId> Ladder::byStreak(int zoneId, int skipped, int count)
{
    std::vector<protocols::RoleId> ids;
    // The LEFT JOIN keeps ranked roles without a `ladder` row, which count as streak 0. Skipping
    // 20 with a count of 10 gives places 21 to 30.
    Rows rows = mDatabase.query(
        "SELECT id FROM roles LEFT JOIN ladder ON roleId = id WHERE zoneId = ? AND rank > 0"
        " ORDER BY ifnull(bestStreak, 0) DESC, rank LIMIT ? OFFSET ?",
        zoneId, count, skipped);
    while (rows.next())
        ids.push_back(rows.number(0));
    return ids;
}

Ladder::Standing Ladder::standingOf(protocols::RoleId id)
{
    Rows row = mDatabase.query(
        "SELECT bestStreak, weekRank, isWeekRewardWaiting FROM ladder WHERE roleId = ?", id);
    if (!row.next())
        return {};
    return {static_cast<int>(row.number(0)), static_cast<int>(row.number(1)), row.number(2) != 0};
}

void Ladder::noteStreak(protocols::RoleId id, int streak)
{
    // On conflict the larger value stays: a stored 5 survives a 3 and gives way to a 7.
    mDatabase.execute("INSERT INTO ladder (roleId, bestStreak) VALUES (?1, ?2)"
                      " ON CONFLICT DO UPDATE SET bestStreak = max(bestStreak, ?2)",
                      id, streak);
}

void Ladder::closeWeek()
{
    // SQLite needs a WHERE before ON CONFLICT here, or it would take ON for a join's condition.
    // Unranked roles keep the values of their earlier week, and `bestStreak` is left alone.
    mDatabase.execute(
        "INSERT INTO ladder (roleId, weekRank, isWeekRewardWaiting)"
        " SELECT id, rank, 1 FROM roles WHERE rank > 0"
        " ON CONFLICT DO UPDATE SET weekRank = excluded.weekRank, isWeekRewardWaiting = 1");
}

void Ladder::noteWeekRewardTaken(protocols::RoleId id)
{
    mDatabase.execute("UPDATE ladder SET isWeekRewardWaiting = 0 WHERE roleId = ?", id);
}

} // namespace server
