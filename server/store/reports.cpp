#include "server/store/reports.h"

namespace server {
namespace {

constexpr fight::ReportId kIdBase = 1ull << 32;
constexpr int kLifetime = 7 * kDay;

} // namespace

fight::ReportId Reports::add(const Stream& stream)
{
    mDatabase.execute("DELETE FROM reports WHERE time <= ?", mClock.now() - kLifetime);
    mDatabase.execute("INSERT INTO reports VALUES (NULL, ?, ?)", mClock.now(), stream);
    return kIdBase + mDatabase.lastInsertedId();
}

std::optional<Stream> Reports::find(fight::ReportId id)
{
    Rows row = mDatabase.query("SELECT stream FROM reports WHERE id = ? AND time > ?", id - kIdBase,
                               mClock.now() - kLifetime);
    return row.next() ? std::optional(row.record<Stream>(0)) : std::nullopt;
}

} // namespace server
