#include "cfg/row.h"

#include <algorithm>

namespace cfg {

std::optional<int> Record::numberAt(Name column, int position) const
{
    const auto entries = numbers(column);
    if (position < 1 || position > std::ssize(entries))
        return std::nullopt;
    return entries[position - 1];
}

std::vector<int> Record::filledNumbers(Name column) const
{
    std::vector<int> filled;
    for (int entry : numbers(column))
        if (entry != 0)
            filled.push_back(entry);
    return filled;
}

std::vector<const Record*> Record::filledRecords(Name column) const
{
    std::vector<const Record*> filled;
    for (const Record& entry : records(column))
        if (!entry.isEmpty())
            filled.push_back(&entry);
    return filled;
}

bool Record::isEmpty() const
{
    return std::ranges::all_of(std::span(mCells, mSchema->columns().size()),
                               [](const Cell& value) { return value.number == 0; });
}

std::string Row::where() const
{
    return schema().file() + ':' + std::to_string(mLine);
}

} // namespace cfg
