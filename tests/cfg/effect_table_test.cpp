/*
 * Holds the rows of ceffect to rules, to links and to meanings and ids that must not change. Each
 * rule is a predicate over one row that may look up further rows through rowOf; FollowsItsRules
 * hands them to expectRules. meaningOf turns a row into one line of text, so that the settled rows
 * can be compared over several columns at once. The last test asks only whether ids still have a
 * row.
 */
#include "table_rules.h"

#include "base/strings.h"
#include "cfg/enums.h"

#include <fmt/core.h>
#include <gtest/gtest.h>

#include <set>

namespace {

using cfg::Row;
using namespace cfg::CEffectDurationType;

// For this type param0 is no amount but the id of another ceffect row: 60020 appends 60055.
constexpr int kAppendKind = 69;

// The tests of the kinds run on tables of their own, written by hand.
bool actsWhenItsKindIsTested(const Row& effect)
{
    // Loaded at the first call and kept for the rows that follow. The points at which these tables
    // use a type are the ones allowed to a row of that type.
    static const cfg::Config tested(NIMBREL_SOURCE_DIR "/tests/fights/cfg");
    std::set<int> points;
    for (const Row* row : tested["ceffect"].rows())
        if (row->number("type") == effect.number("type"))
            points.insert(row->number("processPoint"));
    // A type that the hand-written tables lack passes, as there is nothing to compare it with.
    return points.empty() || points.contains(effect.number("processPoint"));
}

bool hasADurationWhereOneIsRead(const Row& effect)
{
    const int type = effect.number("durationType");
    // Both sides must agree, so a missing amount fails as much as a superfluous one. The stored
    // text is compared because text() gives an empty string for a stored 0.
    return (type == TIME || type == NUM) == (effect.storedText("durationParam") != "0");
}

bool chainEndsAfterTwoLinks(const Row& first)
{
    const Row* effect = &first;
    // It takes three steps to see the end: 60005 leads to 60006, then to 60008, and the third
    // lookup finds nothing. The bound also stops a cycle, which leaves effect set and so fails.
    for (int link = 0; link < 3 && effect; ++link)
        effect = rowOf("ceffect", effect->number("removeIdDetached"));
    return !effect;
}

bool appendsAnEffectThatExists(const Row& effect)
{
    // param0 is text, as it can hold a formula. Where it does not parse as a number, id 0 is
    // looked up.
    return effect.number("type") != kAppendKind ||
           rowOf("ceffect", parseNumber(effect.text("param0")).value_or(0));
}

// All that the rules read of a row, leaving out what is empty.
std::string meaningOf(const Row& effect)
{
    // The order of the columns and the spacing are part of the result: changing either breaks the
    // strings of the settled list.
    std::string meaning = effect.flag("isDeBuff") ? "harm" : "boon";
    for (std::string_view column :
         {"type", "category", "spGet", "removeIdDetached", "durationType"})
        if (const int number = effect.number(cfg::Name(column)))
            meaning += fmt::format(" {}={}", column, number);
    for (std::string_view column : {"durationParam", "param0", "param1", "param2", "param3"})
        if (const auto formula = effect.text(cfg::Name(column)); !formula.empty())
            meaning += fmt::format(" {}={}", column, formula);
    return meaning;
}

TEST(EffectTable, FollowsItsRules)
{
    expectRules({
        worded("ceffect", "name"),
        {"ceffect", "it acts when its kind does (PROCESS_POINTS in tools/tablegen/effects.py)",
         actsWhenItsKindIsTested},
        {"ceffect", "times and uses, and only they, have an amount", hasADurationWhereOneIsRead},
        {"ceffect", "its chain of removals ends after two links", chainEndsAfterTwoLinks},
        {"ceffect", "an appended effect exists", appendsAnEffectThatExists},
    });
    // chainEndsAfterTwoLinks takes an id without a row for the end of a chain, so such ids have to
    // be found here.
    expectLinks({{"ceffect", "removeIdDetached", "ceffect"}});
}

// A server that computes a fight counts on these rows: new facts must not shift or change them.
TEST(EffectTable, SettledRowsKeepTheirMeaning)
{
    const std::pair<int, std::string_view> settled[] = {
        {60003, "harm type=11 category=3 durationType=2 durationParam=3000-tenacity param0=400"},
        {60005, "harm type=1 removeIdDetached=60006 durationType=3 durationParam=1"},
        {60006, "harm type=2 removeIdDetached=60008 durationType=2 durationParam=2000 param0=5000"},
        {60008, "harm type=16 param0=10000"},
        {60010,
         "harm type=34 category=6 spGet=10 durationType=3 durationParam=5 param0=500 param1=100"},
        {60020, "boon type=69 durationType=3 durationParam=1 param0=60055"},
        {60023, "boon type=5 removeIdDetached=60024 durationType=4 param0=1500"},
        {60024, "boon type=6 param3=11"},
        {60029,
         "boon type=32 durationType=3 durationParam=1 param0=4000-(deDefenceT-defence)*5 param1=10000"},
        {60041, "boon type=37 param0=2000 param1=10000 param2=2000 param3=25"},
        {60046, "boon type=48 durationType=1"},
        {61049, "harm type=49 durationType=1 param0=1000000"},
        {61054, "harm type=28 durationType=1 param0=20"},
        {61820, "boon type=36 durationType=1 param0=3500"},
        {61860, "boon type=55 durationType=2 durationParam=5000 param0=3000"},
        {61870, "boon type=56 durationType=2 durationParam=5000 param0=3000"},
        {61910, "harm type=45 durationType=2 durationParam=3000 param0=4000"},
        {61920, "harm type=57 durationType=3 durationParam=3 param0=1000"},
        {63001, "harm type=34 param0=10000"},
        {63003, "boon type=3 durationType=1 param0=10 param3=1"},
        {63006, "boon type=11 category=3 spGet=105 durationType=2 durationParam=1000"},
        {64198, "harm type=53 param0=-300"},
    };
    for (const auto& [id, meaning] : settled) {
        const Row* effect = rowOf("ceffect", id);
        // The assertion ends the test at a missing row, as the next line dereferences it; a
        // changed meaning lets the loop go on.
        ASSERT_TRUE(effect) << id;
        EXPECT_EQ(meaningOf(*effect), meaning) << effect->where();
    }
}

// Recorded fights name effects by id: an id that is dropped breaks their playback.
TEST(EffectTable, EffectsKeepTheirIds)
{
    // Both ends are included: 60001 to 60056 stands for 56 ids.
    const std::pair<int, int> shipped[] = {{60001, 60056}, {60150, 60165}, {61001, 61055},
                                           {61801, 61820}, {61851, 61870}, {61901, 61920},
                                           {62001, 62005}, {63001, 63006}, {64001, 64200}};
    for (const auto& [first, last] : shipped)
        for (int id = first; id <= last; ++id)
            EXPECT_TRUE(rowOf("ceffect", id)) << id;
}

} // namespace
