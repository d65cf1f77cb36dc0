#pragma once

#include "base/hash.h"

#include <span>
#include <string>
#include <vector>

namespace cfg {

// The name of a table or a column. A literal is hashed by the compiler, so reading by name
// compares no text.
class Name {
public:
    consteval Name(const char* literal) : mHash(hashOf(literal)), mText(literal) {}
    constexpr explicit Name(std::string_view text) : mHash(hashOf(text)), mText(text) {}

    constexpr std::uint64_t hash() const { return mHash; }
    // For reports; valid as long as the text that the name was made from.
    constexpr std::string_view text() const { return mText; }

private:
    std::uint64_t mHash;
    std::string_view mText;
};

enum class Kind { Number, Flag, Text, Numbers, Flags, Records };

class Schema;

struct Column {
    std::string name;
    Kind kind = Kind::Number;
    int length = 0;                  // of a list of fixed length; 0 when it varies
    const Schema* records = nullptr; // the fields of the records that the list holds
};

// The columns of a table, or the fields of a record, in their order.
class Schema {
public:
    Schema() : Schema({}, {}) {}
    Schema(std::string file, std::vector<Column> columns);

    const std::string& file() const { return mFile; }
    std::span<const Column> columns() const { return mColumns; }

    // The column's place counted from 0, or -1.
    int find(Name name) const
    {
        const std::size_t mask = mSlots.size() - 1;
        std::size_t slot = name.hash() & mask;
        while (mSlots[slot].place >= 0 && mSlots[slot].hash != name.hash())
            slot = (slot + 1) & mask;
        return mSlots[slot].place;
    }

    // Warns once that a column was read which is not here, or is of another kind. The rows of a
    // parent table differ in their columns, so a column of a related table is simply absent.
    void reportBadRead(Name column, Kind wanted) const;

private:
    friend class Loader;

    struct Slot {
        std::uint64_t hash = 0;
        int place = -1;
    };

    std::string mFile;
    std::vector<Column> mColumns;
    std::vector<Slot> mSlots;              // open addressing, never more than half full
    std::vector<const Schema*> mRelatives; // of the tables whose rows share a parent with ours
};

} // namespace cfg
