/*
 * Stores fights with the time of storing, and finds them again by an id that is the row's id moved
 * up by `kIdBase`: row 5 is known as 4294967301.
 */
#include "server/store/reports.h"

namespace server {
namespace {

constexpr fight::ReportId kIdBase = 1ull << 32;
constexpr int kLifetime = 7 * kDay;

} // namespace

fight::ReportId Reports::add(const Report& report)
{
    mDatabase.execute("DELETE FROM reports WHERE time <= ?", mClock.now() - kLifetime);
    mDatabase.execute("INSERT INTO reports VALUES (NULL, ?, ?, ?, ?)", mClock.now(), report.stream,
                      report.attackerId, report.defenderId);
    return kIdBase + mDatabase.lastInsertedId();
}

std::optional<Report> Reports::find(fight::ReportId id)
{
    // Old rows go only when a report is added, so an expired one may still be there and its time
    // is checked again.
    Rows row = mDatabase.query(
        "SELECT stream, attackerId, defenderId FROM reports WHERE id = ? AND time > ?",
        id - kIdBase, mClock.now() - kLifetime);
    if (!row.next())
        return std::nullopt;
    return Report{row.record<Stream>(0), protocols::RoleId(row.number(1)),
                  protocols::RoleId(row.number(2))};
}

} // namespace server
