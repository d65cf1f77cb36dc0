/*
 * Compares what a gift pack grants with what it shows, and bounds how packs nest. amountsOf
 * gathers the grants of a citemgift row in display order; promisesWhatItGrants walks the
 * description with that list, and the sign-in rule uses it to find empty packs. Other predicates
 * follow item ids from the stacks to further rows. The one test runs the rules and then checks the
 * links.
 */
#include "table_rules.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

using cfg::Row;

// In the order in which a description lists them: the currencies, then the items.
std::vector<int> amountsOf(const Row& pack)
{
    std::vector<int> amounts;
    for (std::string_view column : {"energy", "money", "yuanbao", "reputation", "lightRune"})
        if (const int amount = pack.number(cfg::Name(column)))
            amounts.push_back(amount);
    for (const cfg::Record* stack : pack.filledRecords("prop"))
        amounts.push_back(stack->number("num"));
    return amounts;
}

bool promisesWhatItGrants(const Row& pack)
{
    const std::string_view text = pack.text("description");
    // The gold ladder has no description, and half sets of equipment list pieces without counts.
    if (text.empty() || pack.text("icon") == "icon_libao_zhuangbei")
        return true;
    // The search goes on behind the last match, so order counts and two equal amounts need two
    // mentions. The signs around the number keep 50 from matching inside 150.
    std::size_t position = 0;
    for (int amount : amountsOf(pack)) {
        position = text.find(">" + std::to_string(amount) + "</c>", position);
        if (position++ == std::string_view::npos)
            return false;
    }
    return true;
}

bool holdsPacks(const Row& pack)
{
    return std::ranges::any_of(pack.filledRecords("prop"), [](const cfg::Record* stack) {
        return rowOf("citemgift", stack->number("itemId")) != nullptr;
    });
}

bool nestsOneLevelAtMost(const Row& pack)
{
    return std::ranges::none_of(pack.filledRecords("prop"), [](const cfg::Record* stack) {
        // A stack that is no pack gives null and passes; for one that is, its own stacks are
        // looked at, but nothing deeper.
        const Row* inner = rowOf("citemgift", stack->number("itemId"));
        return inner && holdsPacks(*inner);
    });
}

bool looksLikeItsFragment(const Row& pack)
{
    // Slot 0 is read before the flag is, so prop must have a slot even in packs without fragments.
    const Row* fragment = rowOf("citemfragment", pack.records("prop")[0].number("itemId"));
    return !pack.flag("isFragment") || !fragment ||
           (fragment->text("icon") == pack.text("icon") &&
            fragment->number("quality") == pack.number("quality"));
}

TEST(GiftTables, PacksGrantWhatTheyShow)
{
    expectRules({
        {"citemgift", "its description names every amount, in order", promisesWhatItGrants},
        {"citemgift", "a pack within a pack holds no pack", nestsOneLevelAtMost},
        {"citemgift", "a pack of fragments has their icon and quality", looksLikeItsFragment},
        {"citemgift", "every stack has an item and a count, and a rune its count",
         [](const Row& row) {
             return (row.number("runeId") != 0) == (row.number("runeNum") != 0) &&
                    std::ranges::all_of(row.filledRecords("prop"), [](const cfg::Record* stack) {
                        return stack->number("itemId") > 0 && stack->number("num") > 0;
                    });
         }},
        {"citemgift", "the numbered sign-in packs, and only they, are empty",
         [](const Row& row) {
             // The division drops the last two digits: ids 141500 to 141599 must be empty, and
             // other packs must not be.
             return (amountsOf(row).empty() && row.number("runeId") == 0) ==
                    (row.id() / 100 == 1415);
         }},
    });
    // Each range below covers four ids with both ends included, one for each of these heroes.
    constexpr std::string_view kAbsent = "four heroes of the packs are not in the game";
    expectLinks({
        {"citemgift",
         "prop.itemId",
         "citembase",
         {{190161, 190164, kAbsent}, {190311, 190314, kAbsent}}},
    });
}

} // namespace
