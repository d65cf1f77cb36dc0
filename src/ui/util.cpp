/*
 * Turns numbers, times and templates into text for players, and reads names and items from the
 * config tables. `format` makes a text of each value, with whole numbers grouped, and `fill` puts
 * them in place. Drawing a name advances `mChance`, which is why `genRandName` is not const.
 */
#include "ui/util.h"

#include "cfg/config.h"
#include "role/client_role.h"

#include <fmt/core.h>

#include <algorithm>

namespace ui {

Util::Util(const cfg::Config& config, const role::ClientRole& clientRole)
    : mConfig(config), mClientRole(clientRole)
{
}

std::string Util::fill(std::string_view text, std::span<const std::string> values)
{
    std::string filled;
    while (!text.empty()) {
        // Only the template is searched: a "%d" inside a value goes into `filled` and is not
        // replaced in turn.
        if (!values.empty() && (text.starts_with("%d") || text.starts_with("%s"))) {
            filled += values.front();
            values = values.subspan(1);
            text.remove_prefix(2);
        } else {
            filled += text.front();
            text.remove_prefix(1);
        }
    }
    return filled;
}

std::string Util::grouped(std::string digits)
{
    // Keeps a comma from following the sign: "-123456" becomes "-123,456" and stops there. Going
    // from the right leaves the positions still to come unchanged.
    const int first = digits.starts_with('-') ? 1 : 0;
    for (auto at = std::ssize(digits) - 3; at > first; at -= 3)
        digits.insert(at, ",");
    return digits;
}

std::string Util::getFormatTimeFromSecs(std::int64_t seconds)
{
    seconds = std::max<std::int64_t>(seconds, 0);
    // 5050 seconds read "01:24:10". Hours do not wrap at a day: 90000 seconds read "25:00:00".
    return fmt::format("{:02}:{:02}:{:02}", seconds / 3600, seconds / 60 % 60, seconds % 60);
}

std::int64_t Util::getServerTime(bool local) const
{
    return mClientRole.getServerTime(local);
}

std::string Util::genRandName()
{
    return fmt::format("{} {}", drawWord("singleSurname"), drawWord("name"));
}

// The words of a column fill its first rows, and the columns differ in length.
std::string_view Util::drawWord(cfg::Name column)
{
    const auto rows = mConfig["crandname"].rows();
    // A binary search for the first empty cell, right only while no gap stands between a column's
    // words.
    const auto end = std::ranges::partition_point(
        rows, [column](const cfg::Row* row) { return !row->text(column).empty(); });
    const std::size_t count = end - rows.begin();
    return count == 0 ? std::string_view() : rows[mChance() % count]->text(column);
}

const cfg::Row* Util::findItemDataById(int id) const
{
    return mConfig["citembase"].row(id);
}

} // namespace ui
