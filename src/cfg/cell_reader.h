#pragma once

#include "cfg/row.h"

#include <memory_resource>

namespace cfg {

// Turns the text of a cell into its value, kept in the memory of the tables. A text without escapes
// is not copied, so what is read must live as long as they do.
class CellReader {
public:
    explicit CellReader(std::pmr::memory_resource& memory) : mMemory(memory) {}

    Cell read(std::string_view text, const Column& column);

    // What was wrong with the cell read last; empty when nothing was.
    const std::string& mistake() const { return mMistake; }

    template <class Thing>
    Thing* allocate(std::size_t count)
    {
        return std::pmr::polymorphic_allocator<Thing>(&mMemory).allocate(count);
    }

private:
    int readNumber(std::string_view text);
    bool readFlag(std::string_view text);
    Cell readText(std::string_view text, bool isInRecord);
    Cell readScalar(std::string_view text, Kind kind, bool isInRecord);
    Record readRecord(std::string_view text, const Schema& schema);

    template <class Entry, class ReadEntry>
    Cell readList(std::string_view text, char separator, int length, ReadEntry readEntry);

    std::pmr::memory_resource& mMemory;
    std::string mMistake;
};

} // namespace cfg
