#include "cfg/vip.h"

#include "cfg/config.h"
#include "cfg/numbered_row.h"

namespace cfg {

std::optional<int> vipBonus(const Config& config, int vipLevel, int funcType)
{
    constexpr int kFirstVipRow = 20001;
    if (const Row* level = numberedRow(config["cviplevel"], kFirstVipRow, vipLevel))
        for (const Record& bonus : level->records("vipAddNum"))
            if (bonus.number("funcType") == funcType)
                return bonus.number("num");
    return std::nullopt;
}

} // namespace cfg
