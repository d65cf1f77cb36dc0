#include "cfg/schema.h"

#include "base/log.h"

#include <algorithm>
#include <bit>

namespace cfg {

Schema::Schema(std::string file, std::vector<Column> columns)
    : mFile(std::move(file)), mColumns(std::move(columns)),
      mSlots(std::bit_ceil(2 * mColumns.size() + 1))
{
    const std::size_t mask = mSlots.size() - 1;
    for (int place = 0; place < std::ssize(mColumns); ++place) {
        const std::uint64_t hash = Name(mColumns[place].name).hash();
        std::size_t slot = hash & mask;
        while (mSlots[slot].place >= 0)
            slot = (slot + 1) & mask;
        mSlots[slot] = {hash, place};
    }
}

void Schema::reportBadRead(Name column, Kind wanted) const
{
    constexpr const char* kKinds[] = {"a number",          "a flag",          "a text",
                                      "a list of numbers", "a list of flags", "a list of records"};
    const auto hasColumn = [&](const Schema* relative) { return relative->find(column) >= 0; };
    if (const int place = find(column); place >= 0)
        logWarningOnce(fmt::format("{}: the column {} is {}, but is read as {}", mFile,
                                   column.text(), kKinds[int(mColumns[place].kind)],
                                   kKinds[int(wanted)]));
    else if (std::ranges::none_of(mRelatives, hasColumn))
        logWarningOnce(fmt::format("{}: there is no column {}", mFile, column.text()));
}

} // namespace cfg
