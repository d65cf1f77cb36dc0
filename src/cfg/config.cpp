#include "cfg/config.h"

#include "cfg/loader.h"

#include <algorithm>

namespace cfg {

Config::Config(const std::filesystem::path& folder)
{
    Loader(*this, folder).loadAll();
}

std::vector<const Table*> Config::tables() const
{
    std::vector<const Table*> all;
    for (const auto& [hash, table] : mTables)
        all.push_back(&table);
    std::ranges::sort(all, {}, &Table::name);
    return all;
}

} // namespace cfg
