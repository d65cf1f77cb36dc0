/*
 * Finds a text by its number directly, or by its name in a search through the rows that takes the
 * first match.
 */
#include "ui/strtb.h"

#include "base/log.h"
#include "cfg/config.h"

namespace ui {

// Only a reference to the table is kept, so the config must outlive this object.
StringTable::StringTable(const cfg::Config& config) : mTable(config["strtb"]) {}

std::string StringTable::localstring(int id) const
{
    if (const cfg::Row* row = mTable.row(id))
        return std::string(row->text("text"));
    logWarning("strtb has no text {}", id);
    return std::to_string(id);
}

std::string StringTable::named(std::string_view name) const
{
    for (const cfg::Row* row : mTable.rows())
        if (row->text("name") == name)
            return std::string(row->text("text"));
    logWarning("strtb has no text named {}", name);
    return std::string(name);
}

} // namespace ui
