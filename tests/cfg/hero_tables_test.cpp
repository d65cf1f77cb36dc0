/*
 * Checks hero cards and the tables around them, from evolution, fragments and combinations to
 * inheritance, slots and starting roles. Cards of one hero are tied together by the skill id of
 * their ultimate; lowestCardOf finds the first of them, and the identity rule compares a card with
 * it. Lookups by id give null where there is no row, which the predicates turn into a pass or a
 * failure. One test runs the rules, one checks links, and the last looks for heroes that share a
 * text or figure.
 */
#include "table_rules.h"

#include "base/strings.h"
#include "base/utf8.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <set>
#include <utility>

namespace {

using cfg::Row;

const Row* card(int id)
{
    return rowOf("citemcoat", id);
}

int ultimateOf(const Row& row)
{
    // front() needs a superSkill slot in the row, also in cards that are no heroes, since
    // lowestCardOf asks this of the cards that it passes.
    return row.records("superSkill").front().number("skillId");
}

bool isHero(const Row& row)
{
    return !row.filledNumbers("evolutionGainSkillId").empty();
}

// Every hero has its own ultimate skill, also the one without a category.
const Row& lowestCardOf(const Row& row)
{
    // The search finds at least row itself, so the result can be dereferenced. The first match is
    // the lowest because rows come sorted by id and the ids of heroes grow with quality.
    const auto cards = gameConfig()["citemcoat"].rows();
    return **std::ranges::find(cards, ultimateOf(row),
                               [](const Row* other) { return ultimateOf(*other); });
}

std::vector<int> skillsOf(const Row& row)
{
    // Active skills come first, then inactive ones. With slots 1 and 2 active and 3 and 4 inactive
    // the result is still 1, 2, 3, 4, so the lists of two qualities can be compared.
    std::vector<int> skills = row.filledNumbers("evolutionGainSkillId");
    std::ranges::copy(row.filledNumbers("unactiveGainSkillId"), std::back_inserter(skills));
    return skills;
}

bool isTheSameHeroAtEveryQuality(const Row& row)
{
    if (!isHero(row))
        return true;
    const Row& lowest = lowestCardOf(row);
    const auto isShared = [&](std::string_view column) {
        return row.number(cfg::Name(column)) == lowest.number(cfg::Name(column));
    };
    // Cards whose figure starts with gaoji_ may have a name, figure and weapon type of their own;
    // others must match the lowest card in these too.
    const bool isAdvanced = row.text("resId").starts_with("gaoji_");
    return std::ranges::all_of(std::array{"category", "matchId", "attrType1", "attrType2",
                                          "hpGrowth", "attackGrowth", "velocityGrowth"},
                               isShared) &&
           skillsOf(row) == skillsOf(lowest) && row.text("origin") == lowest.text("description") &&
           (isAdvanced || (row.text("name") == lowest.text("name") &&
                           row.text("resId") == lowest.text("resId") && isShared("weaponType")));
}

bool gainsOneSkillAQuality(const Row& row)
{
    // Quality 2 wants slots 1 and 2 set in the first list, and 3 and 4 in the second. Slots count
    // from 1, and the loop does not run for a row that is no hero.
    for (int slot = 1; slot <= 4 && isHero(row); ++slot) {
        const bool isActive = slot <= row.number("quality");
        if ((row.numberAt("evolutionGainSkillId", slot) != 0) != isActive ||
            (row.numberAt("unactiveGainSkillId", slot) != 0) == isActive)
            return false;
    }
    return true;
}

bool evolvesIntoItsNextQuality(const Row& row)
{
    // Looked up before the flag is read, so that a card that cannot evolve but still names a next
    // card fails.
    const Row* next = card(row.number("evolutionItemId"));
    if (!row.flag("canEvolution"))
        return !next;
    return next && ultimateOf(*next) == ultimateOf(row) &&
           next->number("quality") == row.number("quality") + 1 &&
           next->number("hpInitial") > row.number("hpInitial") &&
           row.filledNumbers("evolutionNeedItems").size() == 6 &&
           row.number("evolutionNeedReputation") > 0;
}

bool needsOnlyHeroesWithinReach(const Row& row)
{
    return std::ranges::all_of(row.filledNumbers("evolutionNeedItems"), [&](int id) {
        const Row* material = card(id);
        // A material of category 0 is refused, while one of equal quality is allowed.
        return material && material->number("category") != 0 &&
               material->number("quality") <= row.number("quality");
    });
}

// The large variants name the fragment of the card that they repeat.
bool isWhatItsFragmentMakes(const Row& row)
{
    const Row* fragment = rowOf("citemfragment", row.number("fragmentId"));
    // A card with obtainWay 2 comes from fragments and must have one; other cards may do without.
    if (!fragment)
        return row.number("obtainWay") != 2;
    const Row* product = card(fragment->number("productId"));
    // Addresses can be compared because a lookup gives the very row that the table holds, not a
    // copy.
    return product == &row ||
           (product && row.number("scale") == 150 && product->text("resId") == row.text("resId"));
}

bool standsInItsCombination(const Row& row)
{
    const Row* match = rowOf("ccoatmatch", row.number("matchId"));
    const int category = row.number("category");
    // Being listed twice fails like not being listed; without a combination the category must be
    // 0.
    return match ? std::ranges::count(match->filledNumbers("typeList"), category) == 1
                 : category == 0;
}

bool hasTextsThatFit(const Row& row)
{
    // Lengths are taken after decoding, since a Thai letter takes three bytes in UTF-8.
    const std::size_t name = utf8::decode(row.text("name")).size();
    const std::size_t story = utf8::decode(row.text("description")).size();
    return name >= 3 && name <= (isHero(row) ? 14 : 19) && story >= (isHero(row) ? 46 : 0) &&
           story <= 345 && row.text("description").find_first_of("<\n") == std::string_view::npos;
}

bool statesItsLargestBonus(const Row& match)
{
    const int members = static_cast<int>(match.filledNumbers("typeList").size());
    const auto bonuses = match.filledRecords("attrList");
    return !bonuses.empty() && std::ranges::all_of(bonuses, [&](const cfg::Record* bonus) {
        // Adding 50 rounds to the nearest percent: 3 members at 130 make 1560, and 1610 / 100
        // gives 16. The text has one ending, so all bonuses must round to the same number; the
        // space in front keeps 16 from matching 116.
        const int percent = (4 * members * bonus->number("attrUnit") + 50) / 100;
        return match.text("desc").ends_with(" " + std::to_string(percent) + "%");
    });
}

bool handsOnFairly(const Row& rule)
{
    int level = 0;
    int price = -1;
    // Step n may keep a level from 1 to n. exchange stores this price and returns the one before;
    // the start at -1 admits a first price of 0, and a repeated price fails.
    return std::ranges::all_of(rule.records("skInheritance"), [&](const cfg::Record& step) {
        return step.number("keptLevel") >= 1 && step.number("keptLevel") <= ++level &&
               step.number("yuanbao") > std::exchange(price, step.number("yuanbao"));
    });
}

bool introducesItsHero(const Row& offer)
{
    const Row* hero = card(offer.number("coatId"));
    if (!hero || hero->number("quality") != 1 || !hero->text("resId").starts_with("chuji_"))
        return false;
    const std::string_view tips = offer.text("coatTips");
    const std::size_t spanEnd = tips.find("</c>\n");
    // attrType1 must be 1 to 3; at() throws for other values instead of reading outside the array.
    const std::string_view attribute =
        std::array{"STR", "AGI", "HP"}.at(hero->number("attrType1") - 1);
    // A missing attribute gives npos, which is not below spanEnd, so it fails as well.
    return tips.starts_with("<c=FFFF00FF>") && spanEnd != tips.npos &&
           tips.find(attribute) < spanEnd;
}

TEST(HeroTables, FollowTheirRules)
{
    expectRules({
        {"citemcoat", "a hero's cards share who it is", isTheSameHeroAtEveryQuality},
        {"citemcoat", "skill n is active from quality n on", gainsOneSkillAQuality},
        {"citemcoat", "evolving gives the same hero, a quality higher", evolvesIntoItsNextQuality},
        {"citemcoat", "evolving needs heroes of no higher quality", needsOnlyHeroesWithinReach},
        {"citemcoat", "its fragment makes this card", isWhatItsFragmentMakes},
        {"citemcoat", "its combination lists its category", standsInItsCombination},
        {"citemcoat", "name and story are plain and fit a card", hasTextsThatFit},
        {"citemcoat", "the weapon is one of the six races",
         [](const Row& row) {
             return row.number("weaponType") >= 1 && row.number("weaponType") <= 6;
         }},
        {"citemcoat", "the 500-block of the id is the quality",
         [](const Row& row) {
             // 20500 still gives 1, and 20501 gives 500 / 500 + 1 = 2. Ids above 27000 are exempt.
             return row.id() > 27000 || row.number("quality") == (row.id() - 20001) / 500 + 1;
         }},
        {"ccoatmatch", "the text ends in the largest bonus", statesItsLargestBonus},
        {"cfragment", "a piece of a quality-1 card is worth ten reputation, 24 are worth 400",
         [](const Row& row) {
             // 5 pieces are worth 50, but 24 are worth 400 and not 240. For products above 29001
             // the worth is halved, here to 25 and 200.
             const int pieces = row.number("num");
             const int worth = pieces == 24 ? 400 : 10 * pieces;
             return row.number("reputation") ==
                    (row.number("productId") > 29001 ? worth / 2 : worth);
         }},
        numberedFrom("ccoatinheritance", 270001),
        {"ccoatinheritance", "an heir keeps no more than the level, at a rising price",
         handsOnFairly},
        numberedFrom("ccoatinlaidcond", 280001),
        {"ccoatinlaidcond", "six slots open one after the other",
         [](const Row& row) {
             // Empty levels are left out, so the size tells that all six are set. Equal neighbours
             // pass.
             const std::vector<int> levels = row.filledNumbers("level");
             return levels.size() == 6 && std::ranges::is_sorted(levels);
         }},
        rising("ccoatshop", "needReputation"),
        numberedFrom("cinitrole", 40001),
        numberedFrom("cprotagonist", 70001),
        {"cinitrole", "the text names the leading attribute of a starting hero", introducesItsHero},
        {"cprotagonist", "lead n is drawn by the card of the figure role<n>",
         [](const Row& row) {
             // resId is the id of a card written as text: for row 70003 that card must have the
             // figure role3.
             const Row* model = card(parseNumber(row.text("resId")).value_or(0));
             return model && model->text("resId") == "role" + std::to_string(row.id() - 70000);
         }},
    });
}

TEST(HeroTables, NameOnlyRowsThatExist)
{
    // The excepted ranges are ids of missing cards, not of the cfragment rows that name them.
    expectLinks({
        {"citemcoat", "fragmentId", "citemfragment"},
        {"citemcoat", "evolutionItemId", "citemcoat"},
        {"citemcoat", "weaponIdForFirstLottery", "citemcoat"},
        {"citemcoat", "strengthNeedItem.itemId", "citembase"},
        {"citemcoat", "superSkill.itemId", "citembase"},
        {"ccoatshop", "coatList", "citemcoat"},
        {"cfragment",
         "productId",
         "citemcoat",
         {{20048, 20110, "rules kept for heroes that were never made"},
          {29001, 29001, "a show model that was never made"}}},
    });
}

TEST(HeroTables, FortySevenHeroesHaveANameStoryAndFigureOfTheirOwn)
{
    for (std::string_view column : {"name", "description", "resId"}) {
        std::set<std::string_view> seen;
        for (const Row* row : gameConfig()["citemcoat"].rows())
            if (isHero(*row) && row->number("quality") == 1) {
                // A repeated text is reported with its row, and it also leaves the set short of
                // 47. Taking quality 1 alone keeps a hero from being compared with its own higher
                // cards.
                EXPECT_TRUE(seen.insert(row->text(cfg::Name(column))).second)
                    << row->where() << ": another hero has this " << column;
            }
        EXPECT_EQ(seen.size(), 47u);
    }
}

} // namespace
