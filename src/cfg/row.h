#pragma once

#include "cfg/schema.h"

#include <optional>
#include <string_view>

namespace cfg {

// One value. A number or a flag is `number`; a text or a list is `number` things at `data`.
struct Cell {
    const void* data = nullptr;
    int number = 0;
};

// Values read by name: a table's row, or a record in one of its lists. Where the schema has no
// such column or one of another kind, a reader gets 0, false, no text or no list, and the log gets
// one warning. Ask `has` first for a column that may be missing.
class Record {
public:
    Record(const Schema& schema, const Cell* cells) : mSchema(&schema), mCells(cells) {}

    const Schema& schema() const { return *mSchema; }
    bool has(Name column) const { return mSchema->find(column) >= 0; }

    int number(Name column) const { return cell(column, Kind::Number).number; }
    bool flag(Name column) const { return cell(column, Kind::Flag).number != 0; }

    // Empty for "" and for "0": both mean that there is no text.
    std::string_view text(Name column) const
    {
        const std::string_view stored = storedText(column);
        return stored == "0" ? std::string_view() : stored;
    }

    // The text as it stands. In a formula "0" is the number zero.
    std::string_view storedText(Name column) const
    {
        const auto letters = list<char>(column, Kind::Text);
        return {letters.data(), letters.size()};
    }

    // Whole lists, with their empty entries.
    std::span<const int> numbers(Name column) const { return list<int>(column, Kind::Numbers); }
    std::span<const bool> flags(Name column) const { return list<bool>(column, Kind::Flags); }
    std::span<const Record> records(Name column) const
    {
        return list<Record>(column, Kind::Records);
    }

    // An entry of an indexed list, counted from 1.
    std::optional<int> numberAt(Name column, int position) const;

    // The real entries of a padded list, wherever they stand among the empty ones.
    std::vector<int> filledNumbers(Name column) const;
    std::vector<const Record*> filledRecords(Name column) const;

    bool isEmpty() const;

private:
    Cell cell(Name column, Kind kind) const
    {
        const int place = mSchema->find(column);
        if (place >= 0 && mSchema->columns()[place].kind == kind) [[likely]]
            return mCells[place];
        mSchema->reportBadRead(column, kind);
        return {};
    }

    template <class Entry>
    std::span<const Entry> list(Name column, Kind kind) const
    {
        const Cell found = cell(column, kind);
        return {static_cast<const Entry*>(found.data), static_cast<std::size_t>(found.number)};
    }

    const Schema* mSchema;
    const Cell* mCells;
};

class Row : public Record {
public:
    Row(const Schema& schema, const Cell* cells, int line)
        : Record(schema, cells), mId(cells[0].number), mLine(line)
    {
    }

    int id() const { return mId; }

    // "file:line", for reports.
    std::string where() const;

private:
    int mId;
    int mLine;
};

} // namespace cfg
