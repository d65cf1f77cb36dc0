#pragma once

#include "cfg/row.h"

namespace cfg {

// Rows by id. A parent table also holds the very rows of its children, each with its own schema.
class Table {
public:
    Table() = default;
    Table(std::string name, Schema schema) : mName(std::move(name)), mSchema(std::move(schema)) {}

    const std::string& name() const { return mName; }
    const Schema& schema() const { return mSchema; }

    // Null when the table has no such row.
    const Row* row(int id) const;

    // All rows by ascending id.
    std::span<const Row* const> rows() const { return mRows; }

    // 0 for a table without rows.
    int highestId() const { return mIds.empty() ? 0 : mIds.back(); }

private:
    friend class Loader;

    std::string mName;
    Schema mSchema;
    std::vector<const Row*> mRows;
    std::vector<int> mIds; // of mRows, close together for the search
};

} // namespace cfg
