#pragma once

#include "cfg/table.h"

#include <utility>

namespace cfg {

// The row `base + number`, for a number of any size, as a message may bring it. Null when absent.
inline const Row* numberedRow(const Table& table, int base, int number)
{
    const std::int64_t id = std::int64_t{base} + number;
    return std::in_range<int>(id) ? table.row(static_cast<int>(id)) : nullptr;
}

} // namespace cfg
