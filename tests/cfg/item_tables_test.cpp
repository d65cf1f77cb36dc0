/*
 * Checks the tables of items: a common header first, then upgrades, fragments, gems, pets, gifts
 * and equipment. Many rules compare a row with another item, which numberOf reads through
 * citembase and gives as 0 where it is missing. EveryItemHasASoundHeader runs the same rules and
 * links on each table of kItemTables. The later tests deal with single tables and lean on it, as
 * some of their rules pass over a missing row whose link is checked there.
 */
#include "table_rules.h"

#include "cfg/enums.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

namespace {

using cfg::Row;
namespace CItemType = cfg::CItemType;

// The tables of this file; hero cards have their own.
constexpr std::string_view kItemTables[] = {"citembase", "citemequip",           "citemgem",
                                            "citempet",  "citemdirectionalgift", "citemescort",
                                            "citemegg",  "citemexpprops",        "citemfragment",
                                            "citemgift", "cguildpetexp"};

// The values of obtainWay that wayFitsReferences ties to a reference column each.
constexpr int kCrafted = 1;
constexpr int kFromFragments = 2;
constexpr int kFromSource = 3;

const Row* item(int id)
{
    // citembase also finds gems, pets and equipment, and the rules below read columns of those
    // tables from the row.
    return rowOf("citembase", id);
}

// 0 where there is no such item; the links report those.
int numberOf(int itemId, cfg::Name column)
{
    const Row* row = item(itemId);
    return row ? row->number(column) : 0;
}

bool contains(std::string_view text, std::string_view part)
{
    return text.find(part) != std::string_view::npos;
}

bool statesNumber(const Row& row, int number)
{
    // The signs around the number keep 5 from matching inside 15 or 50.
    return contains(row.text("description"), ">" + std::to_string(number) + "</c>");
}

bool kindFitsBlock(const Row& row)
{
    const std::map<int, std::set<int>> kindsByBlock = {
        {1, {CItemType::MATERIAL, CItemType::SKILL_BOOK, CItemType::SPECIAL_BOOK}},
        {3, {CItemType::WEAPON, CItemType::EQUIP}},
        {8, {CItemType::GEM}},
        {12, {CItemType::PET_FOOD}},
        {13, {CItemType::PET}},
        {14, {CItemType::GIFT}},
        {16, {CItemType::ESCORT}},
        {17, {CItemType::EGG}},
        {18, {CItemType::EXP_PROPS}},
        {19, {CItemType::FRAGMENT}},
        {23, {CItemType::DIRECTIONAL_GIFT}},
    };
    // 140033 / 10000 gives 14, so that item must be a gift. An id in a block that the map lacks
    // fails.
    const auto kinds = kindsByBlock.find(row.id() / 10000);
    return kinds != kindsByBlock.end() && kinds->second.contains(row.number("type"));
}

bool wayFitsReferences(const Row& row)
{
    const int way = row.number("obtainWay");
    const bool isRetired = row.text("name") == "ไม่ถูกต้อง";
    // The first two ways and their references imply each other. The third is looser: items of
    // other ways may have an obtainWayId as well, and retired ones may lack it.
    return (way == kCrafted) == (row.number("compositeId") != 0) &&
           (way == kFromFragments) == (row.number("fragmentId") != 0) &&
           (way != kFromSource || row.number("obtainWayId") != 0 || isRetired);
}

bool canBeShown(const Row& row)
{
    // The gold ladder and the numbered sign-in packs have no description.
    const bool isSilent = (row.id() >= 140033 && row.id() <= 140052) || row.id() / 100 == 1415;
    // The comparison with isSilent works both ways: a silent id that has a description fails too.
    // The colours must stay numbered from GREEN up to ORANGE for the bounds to hold.
    return !row.text("name").empty() && !row.text("icon").empty() &&
           row.text("description").empty() == isSilent && row.number("stackUpperLimit") > 0 &&
           row.number("quality") >= cfg::CQualityType::GREEN &&
           row.number("quality") <= cfg::CQualityType::ORANGE;
}

bool bandsCoverLevels(const Row& gift)
{
    // The last level reached so far. Bands 1 to 30 and 31 to 100 take it from 0 to 30 to 100,
    // while a second band that starts at 30 or 32 fails. Gifts of another type than 2 must end at
    // 0, as they do without bands.
    int covered = 0;
    for (const cfg::Record* band : gift.filledRecords("itemsByLevel")) {
        if (band->number("minLevel") != covered + 1)
            return false;
        covered = band->number("maxLevel");
    }
    return covered == (gift.number("giftType") == 2 ? 100 : 0);
}

TEST(ItemTables, EveryItemHasASoundHeader)
{
    for (std::string_view table : kItemTables) {
        expectRules({
            {table, "the block of an id tells its kind", kindFitsBlock},
            {table, "an item has a name, a picture, a text, a stack and a colour", canBeShown},
            {table, "obtainWay tells which reference is set", wayFitsReferences},
        });
        expectLinks({
            {table, "compositeId", "ccomposite"},
            {table, "obtainWayId", "citemobtainway"},
            {table, "fragmentId", "citemfragment"},
            {table,
             "upItemId",
             "citembase",
             {{80703, 80704, "the ninth line of gems has no rows"}}},
        });
    }
}

TEST(ItemTables, UpgradesAndFragmentsLeadWhereTheyPromise)
{
    expectRules({
        {"citembase", "an item is upgraded to a crafted one of its kind and the next quality",
         [](const Row& row) {
             // 0 means that there is no upgrade. A next item without a row reads as 0, which is
             // not kCrafted, and so fails.
             const int next = row.number("upItemId");
             return !next || (numberOf(next, "obtainWay") == kCrafted &&
                              numberOf(next, "type") == row.number("type") &&
                              numberOf(next, "quality") == row.number("quality") + 1);
         }},
        {"citembase", "its fragment makes this item",
         [](const Row& row) {
             const int fragment = row.number("fragmentId");
             return !fragment || numberOf(fragment, "productId") == row.id();
         }},
        {"citemfragment", "a fragment turns into its product",
         [](const Row& row) { return row.number("upItemId") == row.number("productId"); }},
        {"citemfragment", "a fragment has the picture and the quality of its product",
         [](const Row& row) {
             // A product without a row passes here. Its id equals upItemId by the rule above, and
             // the header test checks that link.
             const Row* product = item(row.number("productId"));
             return !product || (product->text("icon") == row.text("icon") &&
                                 product->number("quality") == row.number("quality"));
         }},
        {"citemfragment", "a product other than a gem names its fragment back",
         [](const Row& row) {
             const Row* product = item(row.number("productId"));
             return !product || product->number("type") == CItemType::GEM ||
                    product->number("fragmentId") == row.id();
         }},
        {"citemfragment", "a full set fits one stack, has a price, and its text tells the count",
         [](const Row& row) {
             // A fragment without a product is asked for neither count, price nor text.
             const int count = row.number("count");
             return !row.number("productId") ||
                    (count > 0 && count <= row.number("stackUpperLimit") &&
                     row.number("money") + row.number("reputation") > 0 &&
                     statesNumber(row, count));
         }},
        {"citemgem", "a gem shows the bonus that it gives",
         [](const Row& row) {
             const Row* bonus = rowOf("cfixedattr", row.number("inlaidAttr"));
             return bonus && bonus->text("description") == row.text("description");
         }},
        {"citemgem", "gems merge into the next level of their line, where there is one",
         [](const Row& row) {
             // Gems of one line have consecutive ids. Behind the last of a line the next id has
             // some other level, or reads as 0 without a row, and then strengthItemId must be 0.
             const bool hasNext = numberOf(row.id() + 1, "level") == row.number("level") + 1;
             return row.number("strengthItemId") == (hasNext ? row.id() + 1 : 0);
         }},
        {"citempet", "a pet steps up within its family, to the steps that follow its own",
         [](const Row& row) {
             // A pet whose steps end at 10 needs a next one that starts at 11; 0 means that it has
             // none.
             const int next = row.number("stepUpPetId");
             return !next || (numberOf(next, "petType") == row.number("petType") &&
                              numberOf(next, "stepMin") == row.number("stepMax") + 1);
         }},
        {"citemescort", "each action of a convoy has its item, in order",
         [](const Row& row) { return row.number("escortType") == row.id() - 160001; }},
        {"citemexpprops", "picture, name and text tell the factor; the text tells the count",
         [](const Row& row) {
             // An addRate of 1 gives the factor 2, which icon and name show as x2.
             const int factor = row.number("addRate") + 1;
             const std::string times = "x" + std::to_string(factor);
             return row.text("icon").ends_with(times) && contains(row.text("name"), times) &&
                    statesNumber(row, factor) && statesNumber(row, row.number("count"));
         }},
    });
    expectLinks({{"citempet", "stepUpNeedItemId", "citembase"}});
}

TEST(ItemTables, PacksAndGiftsGiveRealItems)
{
    expectRules({
        {"citemegg", "the chances add up to 10000",
         [](const Row& row) { return totalOf(row, "eggs", "prop") == 10000; }},
        {"citemconvert", "the chances add up to 10000, if there are outcomes",
         [](const Row& row) {
             // A row without outcomes would total 0, so it is let through before the sum is taken.
             return row.filledRecords("convert").empty() ||
                    totalOf(row, "convert", "probability") == 10000;
         }},
        {"citemdirectionalgift", "each weapon fits its weapon type and the gift's quality",
         [](const Row& row) {
             return std::ranges::all_of(row.filledRecords("itemsByWeaponType"), [&](auto* entry) {
                 // Type and quality come from the weapon's own row, so an entry that names an
                 // existing weapon under the wrong type is found.
                 const int weapon = entry->number("itemId");
                 return numberOf(weapon, "weaponType") == entry->number("weaponType") &&
                        numberOf(weapon, "quality") == row.number("quality");
             });
         }},
        {"citemdirectionalgift", "the bands of a level gift run from 1 to 100 without a gap",
         bandsCoverLevels},
    });
    // Some targets are narrower than citembase: the outcomes of a conversion must be pets, and the
    // items of level bands must be equipment.
    expectLinks({
        {"citemegg", "eggs.itemId", "citembase"},
        {"citemconvert", "convert.itemId", "citempet"},
        {"citemdirectionalgift", "itemsByLevel.itemId", "citemequip"},
        {"clevelupgift", "item1", "citembase"},
    });
}

TEST(ItemTables, EquipmentCanBeDrawnAndGrowsWithItsGrade)
{
    expectRules({
        {"citemequip", "a weapon is held in the shape of its race; armour is not held",
         [](const Row& row) {
             constexpr std::string_view kRaces[] = {"dual_",  "pike_",  "staff_",
                                                    "sword_", "heavy_", "box_"};
             const int type = row.number("weaponType");
             if (row.number("type") == CItemType::EQUIP)
                 return type == 0 && row.text("resId").empty();
             // The range check has to stay in front, as type - 1 indexes the six prefixes: 1
             // stands for dual_ and 6 for box_.
             return type >= 1 && type <= 6 && row.text("resId").starts_with(kRaces[type - 1]);
         }},
        {"citemequip", "the atlas has a level band and an attribute for every piece",
         [](const Row& row) {
             return row.number("levelLimit") >= 1 && row.number("levelLimit") <= 100 &&
                    row.number("equipType") >= cfg::CCoatAttrType::POWER &&
                    row.number("equipType") <= cfg::CCoatAttrType::STAMINA;
         }},
        {"citemequip", "crafting makes a piece stronger and loses nothing",
         [](const Row& row) {
             // Tells whether at least one bonus has grown; a crafted piece that equals the one
             // below it fails at the end.
             bool gains = false;
             for (std::string_view bonus : {"hp", "mp", "attack", "defence", "deDefence", "hit",
                                            "evade", "critical", "tenacity", "velocity"}) {
                 const cfg::Name column(bonus);
                 // The piece to compare with has the id less 100. If there is none, numberOf gives
                 // 0 and the whole bonus counts as a gain.
                 const int gain = row.number(column) - numberOf(row.id() - 100, column);
                 // One loss is enough to fail a crafted piece: attack from 100 to 120 does not
                 // make up for hp from 50 to 40.
                 if (gain < 0 && row.number("obtainWay") == kCrafted)
                     return false;
                 gains |= gain > 0;
             }
             return gains || row.number("obtainWay") != kCrafted;
         }},
    });
}

} // namespace
