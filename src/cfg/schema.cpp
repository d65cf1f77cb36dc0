#include "cfg/schema.h"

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

} // namespace cfg
