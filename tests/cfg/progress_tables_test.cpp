/*
 * Checks the tables that hold progress: experience and power curves, ranks, gift packages, card
 * prices, presets and random names. The tests hand rules to expectRules, which runs a predicate on
 * the rows of the named table and reports the rows that break it. Two small helpers add up or look
 * up bonuses, so that a number shown to the player can be compared with the one that is granted.
 * The last test also gathers words in sets while its rules run, so the order of its calls matters.
 */
#include "table_rules.h"

#include "cfg/enums.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace {

using cfg::Row;

// Here the curve is a list inside one row, whereas rising compares a column between rows. Equal
// neighbours pass: 5, 5, 8 is sorted, 5, 4 is not.
Rule risingCurve(std::string_view table)
{
    return {table, "fight power never falls",
            [](const Row& row) { return std::ranges::is_sorted(row.numbers("fightPower")); }};
}

// The amount that a package grants of one attribute code; of every code for 0.
int granted(int packageId, int code = 0)
{
    // A package or bonus that has no row adds nothing, so the result is a smaller sum or 0 and not
    // a test failure.
    int amount = 0;
    if (const Row* package = rowOf("cpropskill", packageId))
        for (int id : package->filledNumbers("fixedAttrs")) {
            const Row* bonus = rowOf("cfixedattr", id);
            // Code 0 turns the filter off. With bonuses of type 11 worth 30 and type 19 worth 500,
            // granted(id) is 530 and granted(id, 11) is 30.
            if (bonus && (!code || bonus->number("type") == code))
                amount += bonus->number("param");
        }
    return amount;
}

int vipBonus(const Row& level, int kind)
{
    // The first record of the kind decides; a second one of the same kind is not added.
    for (const cfg::Record& bonus : level.records("vipAddNum"))
        if (bonus.number("funcType") == kind)
            return bonus.number("num");
    // A missing bonus counts as 0, so a rule that asks for at least 1 or 100 fails on it.
    return 0;
}

constexpr int kLevelGiftActivity = 6;
constexpr int kHitCode = 11;
// Amounts of this code are in hundredths of a percent: 500 is shown as 5%.
constexpr int kHpPercentCode = 19;

TEST(ProgressTables, CurvesRise)
{
    // The rule compares a row with the one whose id is one lower, so across a gap in the ids
    // nothing is compared. For clevelup, clevelupgift and cjjcmilitaryrank the next test rules
    // such gaps out.
    expectRules({
        rising("clevelup", "neededExp"),
        rising("clevelupgift", "needLevel"),
        rising("cpetlevel", "exp"),
        rising("cpetstep", "stepExp"),
        rising("cjjcmilitaryrank", "needHonor"),
        rising("cjjcmilitaryrank", "fbExpAdd"),
        rising("cjjcmilitaryrank", "fbMoneyAdd"),
        rising("cfightvelocitydelta", "diffence"),
        rising("cfightvelocitydelta", "delta"),
        risingCurve("cfightpowercoatquality"),
        risingCurve("cfightpowercoatlevel"),
        risingCurve("cfightpowercoatsuperskilllevel"),
        risingCurve("cfightpowerstonelevel"),
    });
}

TEST(ProgressTables, HoldTheIdsThatReadersCompute)
{
    // A row needs a neighbour one below it unless it is the first: with 10001, 10002 and 10004,
    // the last one fails. Other checks build on this numbering, such as the equipment rule below,
    // which takes the level to be the id less 10000.
    expectRules({
        numberedFrom("clevelup", 10001),
        numberedFrom("clevelupgift", 80001),
        numberedFrom("cjjcmilitaryrank", 20001),
        numberedFrom("cviplevel", 20001),
        numberedFrom("cautoequipskill", 100001),
        numberedFrom("cturncardprice", 60001),
        numberedFrom("cloadingtip", 10001),
        numberedFrom("crandname", 10001),
        numberedFrom("cfightpowercoatquality", 10001),
        numberedFrom("cfightpowercoatlevel", 20001),
        numberedFrom("cfightpowercoatsuperskilllevel", 30001),
        numberedFrom("cfightpowerstonelevel", 40001),
    });
}

TEST(ProgressTables, BonusesAreShownAsTheyAreGranted)
{
    expectRules({
        {"cfixedattr", "the text ends in the amount",
         [](const Row& row) {
             // The division drops any remainder, so a param of 250 has to be shown as 2%.
             const int amount = row.number("param");
             const std::string shown = row.number("type") == kHpPercentCode
                                           ? std::to_string(amount / 100) + "%"
                                           : std::to_string(amount);
             // The plus sign and the colour tag belong to the comparison, or an amount of 5 would
             // also match a text that ends in 15. No closing tag may follow the number.
             return row.text("description").ends_with(" +<c=FF6633FF>" + shown);
         }},
        {"cjjcmilitaryrank", "a rank's package grants what the rank shows",
         [](const Row& row) {
             // Both sides are raw amounts here, without the division by 100. A rank with 0 in both
             // columns passes if its package has no such bonus or does not exist, since granted
             // gives 0 then.
             const int package = row.number("proSkillId");
             return granted(package, kHpPercentCode) == row.number("hpAdd") &&
                    granted(package, kHitCode) == row.number("hitAdd");
         }},
        {"cpetskill", "above the root, an attribute node's tip tells what its package grants",
         [](const Row& row) {
             // The blanks on both sides keep 5 from being found in 15 or 50. No code is passed, so
             // the amount is the sum over the whole package.
             const std::string amount = " +" + std::to_string(granted(row.number("skillId"))) + " ";
             return row.number("type") != 2 || row.number("position") == 1 ||
                    row.text("tips").find(amount) != std::string_view::npos;
         }},
    });
    // Needed beside the rules above, because granted passes over a bonus id that leads nowhere.
    expectLinks({{"cpropskill", "fixedAttrs", "cfixedattr"}});
}

TEST(ProgressTables, WhatALevelOffersIsWithinReach)
{
    expectRules({
        {"clevelup", "recommended equipment can be worn at the level",
         [](const Row& row) {
             // Row 10005 stands for level 5, so a piece with a levelLimit of 6 fails there. An id
             // that citemequip lacks fails too, while an empty list passes.
             return std::ranges::all_of(row.numbers("bestItemList"), [&](int id) {
                 const Row* piece = rowOf("citemequip", id);
                 return piece && piece->number("levelLimit") <= row.id() - 10000;
             });
         }},
        {"cpetskill", "a node needs a level that a node of its own tree has",
         [](const Row& row) {
             // A preSkillKind of 0 means that nothing is required. Otherwise one and the same row
             // has to match kind, level and propType; a match spread over two rows does not count.
             return !row.number("preSkillKind") ||
                    std::ranges::any_of(gameConfig()["cpetskill"].rows(), [&](const Row* other) {
                        return other->number("kind") == row.number("preSkillKind") &&
                               other->number("level") == row.number("preSkillLevel") &&
                               other->number("propType") == row.number("propType");
                    });
         }},
        {"cautoequipskill", "a preset names nine different skills",
         [](const Row& row) {
             // The set is shared by the three lists, so a skill that stands in two of them counts
             // once: three lists of three with one skill in common give eight and fail.
             std::set<int> skills;
             for (std::string_view list : {"autoSkill", "manualSkill", "passiveSkill"})
                 for (int skill : row.filledNumbers(cfg::Name(list)))
                     skills.insert(skill);
             return skills.size() == 9;
         }},
        {"cviplevel", "every level flips a card for free and trains at the full rate",
         [](const Row& row) {
             return vipBonus(row, cfg::CAchvType::FUBEN_CARD_DROP_NUM) >= 1 &&
                    vipBonus(row, cfg::CAchvType::CAMP_VIP_INCOME) >= 100;
         }},
        {"clevelupgift", "it is a level gift, and gives its item at least once",
         [](const Row& row) {
             // The two comparisons with 0 must agree: an item without a number fails, and so does
             // a number without an item. A row with neither passes.
             return row.number("activityType") == kLevelGiftActivity &&
                    (row.number("item1") != 0) == (row.number("itemNum1") != 0);
         }},
        {"ctask", "a stage finishes it", [](const Row& row) { return row.number("fubenId"); }},
        {"cturncardprice", "each of the four cards has a price, none below the one before",
         [](const Row& row) {
             // Zeros are left out first, so a card without a price makes the list too short
             // instead of sorting to the front.
             const std::vector<int> prices = row.filledNumbers("price");
             return prices.size() == 4 && std::ranges::is_sorted(prices);
         }},
        {"cloadingtip", "there is a tip to show",
         [](const Row& row) { return !row.filledRecords("tips").empty(); }},
    });
}

// The name proposal draws from the top of each list, so a hole would give an empty name.
TEST(RandomNames, EachListIsOneRunOfDifferentWords)
{
    const cfg::Table& names = gameConfig()["crandname"];
    // Holds the words of the lists that are already done, so that a word cannot turn up in a
    // second list.
    std::set<std::string_view> seen;
    for (std::string_view list : {"singleSurname", "name", "existName"}) {
        const cfg::Name column(list);
        std::set<std::string_view> words;
        expectRules({{"crandname", "a word has a capital, no blank, no hole above, and one list",
                      [&](const Row& row) {
                          const std::string_view word = row.text(column);
                          // The lists may differ in length, so an empty cell is no fault in
                          // itself. A hole shows at the next word below it.
                          if (word.empty())
                              return true;
                          words.insert(word);
                          const Row* above = names.row(row.id() - 1);
                          // If row 10004 is empty and row 10005 has a word, it is row 10005 that
                          // fails. Row 10001 has nothing above it and is let off.
                          return word[0] >= 'A' && word[0] <= 'Z' &&
                                 word.find(' ') == std::string_view::npos && !seen.contains(word) &&
                                 (row.id() == 10001 || (above && !above->text(column).empty()));
                      }}});
        // This has to wait until the rule has gone through the list: a word put into `seen` any
        // earlier would be found there by its own check.
        seen.merge(words);
    }
    // Being equal row by row, multiSurname inherits what was checked for singleSurname. In the
    // loop above its words would all be reported as already seen.
    expectRules({{"crandname", "both surname lists are the same", [](const Row& row) {
                      return row.text("singleSurname") == row.text("multiSurname");
                  }}});
}

} // namespace
