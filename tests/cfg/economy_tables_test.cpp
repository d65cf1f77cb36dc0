/*
 * Checks that the tables for recipes, shops, rewards and mails fit together, so that whatever they
 * name exists and their prices and chances make sense. Predicates over one row are passed to the
 * shared rule checker, and links between tables to the link checker. Several predicates follow ids
 * through two or three tables and treat a missing row as a value of 0, leaving it to the link
 * lists to report the gap.
 */
#include "table_rules.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

namespace {

using cfg::Row;

// The chances of a list make a certainty unless it is empty, and no entry stands twice in it.
Rule drawable(std::string_view table, std::string_view list, std::string_view key,
              std::string_view chance, int certainty = 10'000)
{
    // Chances of 2500 and 7500 pass, 2500 and 7000 do not. The lambda keeps views of the names
    // given, so they must outlive the rule, as literals do.
    return {table, std::string(list) + " is empty, or its distinct entries add up to a certainty",
            [=](const Row& row) {
                // Collects the keys to find one that stands twice; a chance of 0 or less fails at
                // once as well.
                std::set<int> seen;
                for (const cfg::Record* entry : row.filledRecords(cfg::Name(list)))
                    if (entry->number(cfg::Name(chance)) <= 0 ||
                        !seen.insert(entry->number(cfg::Name(key))).second)
                        return false;
                // A filled entry with key 0 names nothing and is refused. An empty list must total
                // 0.
                return !seen.contains(0) && totalOf(row, cfg::Name(list), cfg::Name(chance)) ==
                                                (seen.empty() ? 0 : certainty);
            }};
}

// Gives 0 for a missing row, so callers can't tell that from a column that holds 0.
int numberOf(std::string_view table, int id, cfg::Name column)
{
    const Row* row = rowOf(table, id);
    return row ? row->number(column) : 0;
}

// The item one grade or one link of its chain below this one.
bool isCraftedFromTheItemBelow(const Row& item)
{
    // An item without a recipe passes, as there is nothing to compare.
    const Row* recipe = rowOf("ccomposite", item.number("compositeId"));
    if (!recipe)
        return true;
    const int ingredient = recipe->records("needItems")[0].number("itemId");
    // Grades lie 100 apart, so 10245 may be made from 10145. Other items are chained by upItemId,
    // and then the ingredient has to point back at this item. A missing ingredient gives 0 and
    // does not match.
    return ingredient == item.id() - 100 ||
           numberOf("citembase", ingredient, "upItemId") == item.id();
}

bool extrasAreOtherVariants(const Row& recipe)
{
    const int ingredient = recipe.records("needItems")[0].number("itemId");
    // Variants come in fours, counted from 1: ids 5 to 8 all give 1 here. For ingredient 6 the
    // extras may be 5, 7 and 8, but not 6 itself or 9. No extras at all pass.
    return std::ranges::all_of(recipe.filledNumbers("extraItems"), [&](int extra) {
        return extra != ingredient && (extra - 1) / 4 == (ingredient - 1) / 4;
    });
}

TEST(EconomyTables, RecipesLeadFromAnItemToTheNext)
{
    // A charm and its count must be both set or both 0, while the chance runs from 1 to 10,000,
    // the latter being certain.
    expectRules({
        {"citembase", "its recipe takes the item below it", isCraftedFromTheItemBelow},
        {"citemequip", "its recipe takes the grade below it", isCraftedFromTheItemBelow},
        {"ccomposite", "its extra items are variants of its ingredient", extrasAreOtherVariants},
        {"ccomposite", "it can succeed, and a charm comes with its count",
         [](const Row& row) {
             return row.number("probability") > 0 && row.number("probability") <= 10'000 &&
                    (row.number("itemIdForGuarantee") > 0) ==
                        (row.number("itemNumForGuarantee") > 0);
         }},
    });
    expectLinks({
        {"ccomposite", "needItems.itemId", "citembase"},
        {"ccomposite", "extraItems", "citemequip"},
        {"ccomposite",
         "itemIdForGuarantee",
         "citembase",
         {{10054, 10055, "the two highest grades have no charm"}}},
        {"citemcoat", "decompositeId", "cdecomposite"},
        {"cdecomposite", "productId", "citembase"},
    });
}

bool namesOnlyFilledPools(const Row& shop)
{
    // A pool without a row fails before its goods are asked for. A shop that names no pool passes.
    return std::ranges::all_of(shop.filledNumbers("randGoodsBaseId"), [](int id) {
        const Row* pool = rowOf("crandgoodsbase", id);
        return pool && !pool->filledRecords("randGoodsList").empty();
    });
}

bool offersWhatCanBeWorn(const Row& shop)
{
    constexpr int kLevelOfTheLowestSeries = 10;
    // Shops below level 10 are measured as if they were at 10, the lowest level that equipment
    // has. A shop from level 1 may thus offer a piece for 10, but one from level 30 none for 31.
    const int level = std::max(shop.number("levelLowerLimit"), kLevelOfTheLowestSeries);
    for (int id : shop.filledNumbers("randGoodsBaseId"))
        if (const Row* pool = rowOf("crandgoodsbase", id))
            for (const cfg::Record* slot : pool->filledRecords("randGoodsList")) {
                // A slot names a shop item, which in turn names the piece. Goods that are not
                // equipment have no level limit, come out as 0 and pass.
                const int piece = numberOf("cshopitem", slot->number("shopItemId"), "itemId");
                if (numberOf("citemequip", piece, "levelLimit") > level)
                    return false;
            }
    return true;
}

bool hasOneSoundPrice(const Row& goods)
{
    const int gold = goods.number("money");
    const int prices[] = {gold, goods.number("yuanbao"), goods.number("reputation"),
                          goods.number("guildContribute")};
    // Three zeros among four prices leave exactly one currency. A gold price must also exceed the
    // sale price, so that buying and selling back loses gold: for a sale price of 500, 501 passes
    // and 500 does not. The other currencies are not compared with it.
    return std::ranges::count(prices, 0) == 3 &&
           (gold == 0 || gold > numberOf("citembase", goods.number("itemId"), "salePrice"));
}

TEST(EconomyTables, ShopsCanFillEverySlot)
{
    // The three shop tables share these rules. The second one compares addresses, not contents:
    // looking up the id in crandshopbase must lead to the same row object, so an equal copy would
    // not do, nor would two shops with one id.
    for (std::string_view shops : {"cpersonalratingshop", "cguildshop", "climitedsaleshop"})
        expectRules({
            {shops, "every pool that it names holds goods", namesOnlyFilledPools},
            {shops, "crandshopbase holds this very row",
             [](const Row& row) { return rowOf("crandshopbase", row.id()) == &row; }},
        });
    expectRules({
        drawable("crandgoodsbase", "randGoodsList", "shopItemId", "probability"),
        {"cpersonalratingshop", "it offers equipment of its level", offersWhatCanBeWorn},
        {"cshopitem", "it has one price, above what selling the item brings", hasOneSoundPrice},
        numberedFrom("cpersonalratingshop", 70001),
        numberedFrom("cguildshop", 60001),
    });
    expectLinks({
        {"crandgoodsbase", "randGoodsList.shopItemId", "cshopitem"},
        {"cfixedshop", "shopItemId", "cshopitem"},
        {"cshopitem", "itemId", "citembase"},
        {"cguildshop", "guildLevel", "cguildlevel"},
    });
}

TEST(EconomyTables, RewardsNameWhatExists)
{
    // The two draws use different scales: chances in caward add up to 10,000, those in cdropclient
    // to 1,000,000. The name rule skips login rewards that are not cards.
    expectRules({
        drawable("caward", "award", "itemId", "prob"),
        drawable("cdropclient", "normalItemDrop", "itemId", "prob", 1'000'000),
        {"cloginaward", "a hero is called by its card's name",
         [](const Row& row) {
             const Row* card = rowOf("citemcoat", row.number("itemId"));
             return !card || card->text("name") == row.text("desc");
         }},
    });
    // Given as the reason for each activity id that is exempt from the link below.
    constexpr std::string_view kWithoutRow = "the schedule holds all there is of this activity";
    expectLinks({
        {"cactivitycontrol",
         "activityId",
         "cactivitybase",
         {{40001, 40001, kWithoutRow}, {60001, 60001, kWithoutRow}, {90001, 90001, kWithoutRow}}},
        {"cactivitycontrol", "rewardInfo.Item1", "citembase"},
        {"cactivitycontrol", "rewardInfo.Item2", "citembase"},
        {"conlinegift", "rewardInfo.giftId", "citemgift"},
        {"clivenessgift", "giftId", "citemgift"},
        {"cloginaward", "itemId", "citembase"},
        {"cinvitecode", "baseGiftId", "citembase"},
        {"cinvitecode", "countGiftId", "citembase"},
        {"caward", "award.itemId", "citembase"},
        {"cdropclient", "normalItemDrop.itemId", "citembase"},
        {"cfirstchapterdrop", "itemList", "citembase"},
        {"cguildfuben", "item", "citembase"},
        {"cguildpet", "modelId", "citemcoat"},
        {"cguildpet", "carriedSkills", "cskill"},
        {"cgsracereward", "giftId", "citemgift"},
        {"cmagicarray", "fubenId", "cfuben"},
        {"cpayshop", "itemIdForFirst", "cpayitemreward"},
        {"cpayitemreward", "payId", "cpayshop"},
        {"cpayitemreward", "itemInfo.itemId", "citembase"},
    });
}

TEST(EconomyTables, PricesAndRewardsNeverFall)
{
    expectRules({
        rising("cbuymoney", "yuanbao"),
        rising("cbuymoney", "money"),
        rising("cboat", "goldNum"),
        rising("cguildexercise", "money"),
        rising("cguildfuben", "money"),
        rising("cguildpetreward", "exp"),
        {"cqualitylevelcost", "each step costs more than the one before",
         [](const Row& row) {
             const auto costs = row.numbers("strengthNeedMoney");
             // Looks for a neighbour pair in which the first is not smaller. Equal costs count as
             // such a pair, so 100, 200, 300 passes and 100, 200, 200 fails. A list of one cost
             // has no pairs and passes.
             return std::ranges::adjacent_find(costs, std::greater_equal()) == costs.end();
         }},
    });
}

bool bodyTakesItsParameters(const Row& mail)
{
    constexpr int kText = 2;
    constexpr int kNumber = 3;
    // A mail whose content has no text row fails, even if it has no parameters.
    const Row* body = rowOf("strtb", mail.number("content"));
    if (!body)
        return false;
    const std::string_view text = body->text("text");
    std::vector<int> kinds;
    // Reads the placeholders from left to right: %s asks for a text, any other for a number. "%s
    // won %d" gives 2, 3.
    for (auto at = text.find('%'); at != text.npos; at = text.find('%', at + 1))
        kinds.push_back(text.substr(at).starts_with("%s") ? kText : kNumber);
    // Number, kind and order must all agree, so a body without placeholders needs a mail without
    // parameters.
    return kinds == mail.filledNumbers("params");
}

TEST(EconomyTables, EveryMailHasABodyForItsParameters)
{
    expectRules({{"cmsgbox", "its body takes its parameters, in order", bodyTakesItsParameters}});
}

} // namespace
