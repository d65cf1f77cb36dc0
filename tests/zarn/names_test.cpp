// Whatever the tables and the screens name has a source, and does what a fight waits for.

#include "base/log.h"
#include "support/duel/duel.h"
#include "support/files/game_config.h"
#include "support/stage/stage.h"
#include "zarn/library.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

using namespace engine;
using namespace zarn;
using testing::Contains;

namespace {

// Two of the tests build names from this list: a weapon numbered 000 and a xiangqian animation for
// each race. A race added here is checked in both places.
constexpr const char* kRaces[] = {"dual", "pike", "staff", "sword", "heavy", "box"};

std::set<std::string> named(std::string_view table, std::string_view column)
{
    // A set, so a name that many rows share is checked once.
    std::set<std::string> names;
    for (const cfg::Row* row : gameConfig()[cfg::Name(table)].rows())
        names.emplace(row->text(cfg::Name(column)));
    // Rows with an empty cell leave one empty string in the set. Kept, it would turn into a path
    // such as "role/" and fail as a missing source.
    names.erase("");
    return names;
}

struct Names : testing::Test, Stage {
    // This body runs while the log capture is still alive, so whatever a test made the engine
    // report fails that test, even when its own expectations held.
    ~Names() override { EXPECT_THAT(log.problems(), testing::IsEmpty()); }

    void expectAnimation(const std::string& path)
    {
        // EXPECT rather than ASSERT, so one missing source doesn't hide the ones after it.
        EXPECT_TRUE(CA::create(director, path)) << path << " has no source";
    }

    // The events of an animation for the right side, in ten seconds.
    std::vector<std::string> eventsOf(const std::string& path, bool hits = false)
    {
        std::vector<std::string> events;
        CA& animation = duel.place(path, false);
        // The hit session switches on the part of an animation that belongs to a landed blow.
        // Skills are expected to send events such as "death" and "boss" with it, and just
        // "effect", "miss", "buff", "stand1" and "ca_end" without it.
        animation.activeSession(CA::kHitSession, hits);
        // Registered before play() so that events at the very start aren't lost. The handler
        // writes into a local vector, which is why the animation is removed before the function
        // returns.
        animation.registerScriptHandler([&](auto, auto event, CA&) { events.emplace_back(event); });
        animation.play();
        // An animation longer than ten seconds hasn't sent its "ca_end" by then, and fails the
        // tests that wait for it.
        director.step(10);
        animation.removeFromParent();
        return events;
    }

    // Declared before the duel, so it is already in place while the duel is built.
    LogCapture log;
    Duel duel{scene(), "asvin", "suea"};
};

TEST_F(Names, EveryCardHasItsFigureAndEveryWeaponItsPicture)
{
    for (const char* column : {"resId", "stepResId", "eliteResId"}) {
        for (const std::string& resId : named("citemcoat", column)) {
            EXPECT_FALSE(RoleArmature::create(director, "role/" + resId)->isStandIn()) << resId;
            EXPECT_TRUE(director.resources().exists("role/" + resId + ".head.png")) << resId;
        }
    }
    std::set<std::string> weapons = named("citemequip", "resId");
    for (const char* race : kRaces)
        weapons.insert(race + std::string("_000"));
    for (const std::string& resId : weapons) {
        // The kind must be the start of the name: "sword_000" passes with the kind "sword" and
        // fails with "staff". A null weapon ends the condition early and counts as a failure.
        const auto weapon = director.shared<Library>().dress("weapon/" + resId);
        EXPECT_TRUE(weapon && resId.starts_with(weapon->kind)) << resId;
    }
}

TEST_F(Names, EveryMapAndAnimationThatIsAskedForExists)
{
    // The braces take the cell's text. The cells of ccoatmatch hold whole paths, so their pattern
    // is nothing but the braces.
    const std::tuple<const char*, const char*, const char*> columns[] = {
        {"cfuben", "res", "effect/map/{}.map"},
        {"cmonster", "enterCa", "effect/skill/{}_right.ca"},
        {"cskill", "deadCA", "effect/skill/{}_right.ca"},
        {"ceffect", "effectCA", "effect/buff/{}_right.ca"},
        {"ccoatmatch", "ca", "{}"},
    };
    for (const auto& [table, column, pattern] : columns) {
        // Without this, a renamed or emptied column would pass, since the loop below would have
        // nothing to check.
        EXPECT_FALSE(named(table, column).empty()) << table << "." << column;
        for (const std::string& name : named(table, column))
            expectAnimation(fmt::format(fmt::runtime(pattern), name));
    }
    // These animations are named after the figure, not the role, so the way leads from coatId to
    // the card's row and its resId.
    for (const cfg::Row* first : gameConfig()["cinitrole"].rows()) {
        const cfg::Row* card = gameConfig()["citemcoat"].row(first->number("coatId"));
        expectAnimation(fmt::format("effect/ca/xuanze_{}.ca", card->text("resId")));
    }

    const std::pair<const char*, std::vector<const char*>> fixed[] = {
        {"effect/map/{}.map",
         {"map_login", "map_universe2", "map_game01", "map_beach", "map_olympus", "viz_iduv"}},
        {"effect/skill/{}_right.ca",
         {"common_death", "common_revive", "common_miss", "common_skill_miss", "common_back",
          "common_rebound", "kaichang", "kaichang_boss"}},
        {"effect/ca/{}.ca",
         {"ko", "fight", "shanping", "youwin", "youlose", "jingyingchuchang", "tiaoguochaosha"}},
        {"effect/ca/paopao_{}.ca",
         {"hp", "mp", "mp-", "baoji", "sp", "fantan", "zuzhou", "zhuoshao", "shanbi"}},
        {"effect/ca/paopao_{}_right.ca", {"baoji", "sp", "fantan", "zuzhou", "shanbi"}},
        {"effect/ca/xiangqian_{}.ca", {std::begin(kRaces), std::end(kRaces)}},
        {"effect/ca/baoshi{}.ca", {"1", "2", "3", "4"}},
        {"effect/ca/muzhuang_00{}.ca", {"1", "2", "3", "4"}},
        {"effect/ca/loading{}.ca", {"1", "2", "3", "4", "5"}},
    };
    // The pattern is known only at run time, hence fmt::runtime. "effect/ca/baoshi{}.ca" with "3"
    // becomes effect/ca/baoshi3.ca.
    for (const auto& [pattern, names] : fixed) {
        for (const char* name : names)
            expectAnimation(fmt::format(fmt::runtime(pattern), name));
    }
}

TEST_F(Names, EverySkillFilePlaysWithoutAMistakeAndEnds)
{
    const auto paths = director.resources().list("effect/skill", ".ca");
    EXPECT_FALSE(paths.empty());
    // Exactly one "ca_end" shows that the animation ended and didn't start over. Mistakes logged
    // while playing are caught by the destructor of Names.
    for (const std::string& path : paths)
        EXPECT_THAT(eventsOf(path, true), Contains("ca_end").Times(1)) << path;
}

TEST_F(Names, ASkillsAnimationHitsAsOftenAsItsRowSays)
{
    // Keyed by path, so an animation that several skills share is played once, while the hit count
    // further down is still compared for each row.
    std::map<std::string, std::vector<std::string>> played;
    for (const cfg::Row* skill : gameConfig()["cskill"].rows()) {
        if (skill->text("attackCA").empty())
            continue;
        const std::string path = fmt::format("effect/skill/{}.ca", skill->text("attackCA"));
        if (!played.contains(path)) {
            const auto& events = played[path] = eventsOf(path, true);
            // at() throws on an empty list, so an animation without events fails here instead of
            // reading past the end.
            EXPECT_EQ(events.at(0), "effect") << path;
            // Contains compares whole strings, so "attacked1" here isn't mixed up with the
            // "attacked" events counted below.
            for (const char* event : {"miss", "buff", "boss", "attacked1", "death", "death1"})
                EXPECT_THAT(events, Contains(event).Times(1)) << path;
            EXPECT_THAT(eventsOf(path),
                        testing::ElementsAre("effect", "miss", "buff", "stand1", "ca_end"));
        }
        // The hits of all filled segments add up: two segments with an attackCount of 2 and 3 ask
        // for five "attacked" events. A skill with no hits makes no demand on their number.
        int hits = 0;
        for (const cfg::Record* segment : skill->filledRecords("listSegmentAttack"))
            hits += segment->number("attackCount");
        if (hits > 0) {
            EXPECT_THAT(played[path], Contains("attacked").Times(hits)) << skill->where();
        }
    }
    EXPECT_FALSE(played.empty());
}

TEST_F(Names, TriggersAndReboundsTellWhenTheyAct)
{
    const std::set<std::string> triggers = named("ceffect", "triggerCA");
    EXPECT_FALSE(triggers.empty());
    // ElementsAre fixes the order and allows nothing extra: the blow comes before the death, and
    // both before the end. The rebound below has no "death" at all.
    for (const std::string& name : triggers)
        EXPECT_THAT(eventsOf("effect/buff/" + name + ".ca"),
                    testing::ElementsAre("attacked", "death", "ca_end"))
            << name;
    EXPECT_THAT(eventsOf("effect/skill/common_rebound.ca"),
                testing::ElementsAre("attacked", "ca_end"));
}

} // namespace
