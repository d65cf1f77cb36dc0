#include "cfg/table.h"

#include <algorithm>

namespace cfg {

const Row* Table::row(int id) const
{
    const auto found = std::ranges::lower_bound(mIds, id);
    return found != mIds.end() && *found == id ? mRows[found - mIds.begin()] : nullptr;
}

} // namespace cfg
