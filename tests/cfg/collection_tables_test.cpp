/*
 * Checks the achievement, title and pictorial tables: their ids and thresholds, their links to
 * items, and whether the wording agrees with the numbers. The first test hands rules and links to
 * shared helpers. The other two walk the achievement steps themselves, since they need a sum and a
 * set of names gathered over the whole table.
 */
#include "table_rules.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using cfg::Row;

TEST(CollectionTables, StepsRiseAndAllThatIsNamedExists)
{
    expectRules({
        numberedFrom("cachievement", 10001),
        numberedFrom("cachvtitle", 20001),
        rising("cachvtitle", "point"),
        worded("cachvtitle", "name"),
        worded("cachvtitle", "tips"),
        {"cachievement", "each step has a tip, asks for more and gives no less than the one before",
         [](const Row& row) {
             // Both start at 0, so the first step has to ask for at least 1. After a step of 10
             // for 5 diamonds, 20 for 5 passes, while 10 for 8 fails.
             int count = 0, diamonds = 0;
             for (const cfg::Record* step : row.filledRecords("listAchvInfo")) {
                 if (step->text("tips").empty() || step->number("finishNum") <= count ||
                     step->number("yuanbao") < diamonds)
                     return false;
                 count = step->number("finishNum");
                 diamonds = step->number("yuanbao");
             }
             // Still 0 if the row has no filled step, so an empty achievement fails.
             return count > 0;
         }},
    });
    expectLinks({
        {"cachvtitle", "proSkillId", "cpropskill"},
        {"cachvtitle", "giftId", "citemgift"},
        {"cpictorialcoat", "itemId", "citemcoat"},
        {"cpictorialequip", "itemId", "citemequip"},
        {"cpictorialprops", "itemId", "citembase"},
        {"cpictorialfragment", "itemId", "citemfragment"},
    });
}

TEST(CollectionTables, ATitleOutOfReachSaysSo)
{
    const auto isOutOfReach = [](std::string_view tips) {
        return tips.find("ในเกมนี้") != tips.npos;
    };
    // Steps whose tip carries the phrase add nothing to what a player can earn.
    int points = 0;
    for (const Row* row : gameConfig()["cachievement"].rows())
        for (const cfg::Record* step : row->filledRecords("listAchvInfo"))
            if (!isOutOfReach(step->text("tips")))
                points += step->number("point");
    // Holds both ways: if the steps give 500 points, a title at 500 must not carry the phrase and
    // one at 501 must.
    for (const Row* title : gameConfig()["cachvtitle"].rows())
        EXPECT_EQ(isOutOfReach(title->text("tips")), title->number("point") > points)
            << title->id() << ": the playable steps give " << points << " points";
}

TEST(CollectionTables, EveryStepHasANameOfItsOwn)
{
    // One set for the whole table, so a name may not recur in another row either.
    std::set<std::string_view> names;
    for (const Row* row : gameConfig()["cachievement"].rows())
        for (const cfg::Record* step : row->filledRecords("listAchvInfo"))
            EXPECT_TRUE(names.insert(step->text("name")).second)
                << row->where() << ": " << step->text("name");
}

} // namespace
