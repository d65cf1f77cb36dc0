/*
 * Has the tables loaded by Loader, and answers for names that have no table.
 */
#include "cfg/config.h"

#include "base/log.h"
#include "cfg/loader.h"

#include <algorithm>

namespace cfg {

Config::Config(const std::filesystem::path& folder)
{
    Loader(*this, folder).loadAll();
}

const Table& Config::noTable(Name table) const
{
    logWarningOnce(fmt::format("there is no table {}", table.text()));
    return mNoTable;
}

std::vector<const Table*> Config::tables() const
{
    std::vector<const Table*> all;
    for (const auto& [hash, table] : mTables)
        all.push_back(&table);
    // The map is ordered by no name, so the pointers are sorted to give a steady order.
    std::ranges::sort(all, {}, &Table::name);
    return all;
}

} // namespace cfg
