#pragma once

#include <string>
#include <string_view>

namespace cfg {
class Config;
class Table;
} // namespace cfg

namespace ui {

// The texts that the player reads, from cfg/strtb.tsv. A missing one is logged and shows as its
// number or name, so that the gap is seen.
class StringTable {
public:
    explicit StringTable(const cfg::Config& config);

    std::string localstring(int id) const;

    // A text that goes by name: named("strNoDiamond").
    std::string named(std::string_view name) const;

private:
    const cfg::Table& mTable;
};

} // namespace ui
