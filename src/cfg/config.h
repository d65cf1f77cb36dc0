#pragma once

#include "cfg/table.h"

#include <deque>
#include <filesystem>
#include <memory_resource>
#include <unordered_map>

namespace cfg {

// All configuration tables, loaded once and read-only from then on. Rows, texts and lists stay
// valid for as long as the Config lives.
class Config {
public:
    // Loads every table that the folder's "tables.tsv" lists. Look at `mistakes` before reading.
    explicit Config(const std::filesystem::path& folder);

    // "file:line:column: what is wrong", one for each mistake of form.
    const std::vector<std::string>& mistakes() const { return mMistakes; }

    // A name that no table has gives a table without rows, and one warning; `has` asks quietly.
    const Table& operator[](Name table) const
    {
        const auto found = mTables.find(table.hash());
        return found != mTables.end() ? found->second : noTable(table);
    }
    bool has(Name table) const { return mTables.contains(table.hash()); }

    // All tables and record schemas, by name.
    std::vector<const Table*> tables() const;

private:
    friend class Loader;

    const Table& noTable(Name table) const;

    std::deque<std::string> mFiles;
    std::pmr::monotonic_buffer_resource mMemory{1 << 20};
    std::unordered_map<std::uint64_t, Table> mTables;
    Table mNoTable;
    std::vector<std::string> mMistakes;
};

} // namespace cfg
