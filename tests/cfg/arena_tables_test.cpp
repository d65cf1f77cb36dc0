#include "table_rules.h"

#include <gtest/gtest.h>

namespace {

using cfg::Row;

TEST(ArenaTables, KeysCanBeComputedBandsLeaveNoGapAndRewardsExist)
{
    expectRules({
        numberedFrom("cjjchonor", 10001),
        numberedFrom("cjjcwinreward", 30001),
        numberedFrom("cjjcweekrankreward", 40001),
        numberedFrom("cjjcproup", 50001),
        numberedFrom("cjjclevel", 60001),
        numberedFrom("cjjcfightpowerrep", 70001),
        rising("cjjcwinreward", "winNum"),
        rising("cjjcproup", "upPct"),
        rising("cjjcfightpowerrep", "fightPowerDiff"),
        {"cjjcweekrankreward", "a band begins where the one above it ends",
         [](const Row& band) {
             const Row* above = rowOf("cjjcweekrankreward", band.id() - 1);
             return band.number("rankMin") == (above ? above->number("rankMax") : 0) + 1 &&
                    band.number("rankMin") <= band.number("rankMax");
         }},
    });
    expectLinks({
        {"cjjcwinreward", "itemId", "citembase"},
        {"cjjcweekrankreward", "itemId", "citemgift"},
    });
}

} // namespace
