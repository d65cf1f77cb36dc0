#include "table_rules.h"

#include "cfg/enums.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <set>
#include <utility>

namespace {

using cfg::Row;

const Excuse kLaterStages = {10401, 18003, "the stages after chapter 4 are not in the game yet"};

const Row* modelOf(int monsterId)
{
    const Row* monster = rowOf("cmonster", monsterId);
    return monster ? rowOf("citemcoat", monster->number("modelId")) : nullptr;
}

bool isUltimate(int skill)
{
    return skill / 1000 == 54;
}

bool bearsItsModelsName(const Row& monster)
{
    const Row* model = modelOf(monster.id());
    return model && model->text("name") == monster.text("name");
}

bool opensWithItsOwnUltimate(const Row& monster)
{
    constexpr int kBorrowsAnother = 10082;
    const auto skills = monster.numbers("carriedSkills");
    const Row* model = modelOf(monster.id());
    if (std::ranges::none_of(skills, isUltimate) || monster.id() == kBorrowsAnother)
        return true;
    return model && std::ranges::none_of(skills.subspan(1), isUltimate) &&
           std::ranges::any_of(model->records("superSkill"), [&](const cfg::Record& level) {
               return level.number("skillId") == skills.front();
           });
}

bool showsItsLastMonster(const Row& stage)
{
    const auto monsters = stage.numbers("monsterId");
    const Row* model = monsters.empty() ? nullptr : modelOf(monsters.back());
    return model && model->id() == stage.number("monsterModelId") &&
           model->text("icon") == stage.text("icon") &&
           model->number("quality") == stage.number("monsterModelQuality");
}

bool dropsOnlyFragmentsOfItsBoss(const Row& stage)
{
    const Row* boss = rowOf("citemcoat", stage.number("monsterModelId"));
    return std::ranges::all_of(stage.numbers("showDrop"), [&](int item) {
        const Row* fragment = rowOf("citemfragment", item);
        const Row* hero = fragment ? rowOf("citemcoat", fragment->number("productId")) : nullptr;
        return !hero || (boss && hero->number("category") == boss->number("category"));
    });
}

bool isNamedAfterItsChapter(const Row& stage)
{
    const Row* chapter = rowOf("cchapter", stage.number("chapterId"));
    return chapter &&
           stage.text("name").starts_with("<c=FF9900FF>" + std::string(chapter->text("name")));
}

// The chapter lists the stages that need no stars; a harder one leads back to a listed one.
bool isReachable(const Row& stage)
{
    const Row* chapter = rowOf("cchapter", stage.number("chapterId"));
    const bool isElite = stage.number("fubenType") == cfg::CFubenType::Elite;
    const int stars = stage.number("openNeedStar");
    const int listed = stars == 0 ? stage.id()
                       : isElite  ? stage.id() - stars
                                  : stage.number("normalFubenId");
    return chapter && std::ranges::count(chapter->numbers("fubenId"), listed) == 1;
}

bool leadsOnlyToTheSameFight(const Row& stage)
{
    const auto fightOf = [](const Row& row) {
        return row.number("normalFubenId") ? row.number("normalFubenId") : row.id();
    };
    return std::ranges::all_of(
        std::array{stage.number("nightmareFubenId"), stage.number("abyssFubenId")}, [&](int id) {
            const Row* other = rowOf("cfuben", id);
            return id == 0 || (other && other != &stage && fightOf(*other) == fightOf(stage));
        });
}

bool isNamedBackByItsNotice(const Row& stage)
{
    const Row* notice = rowOf("cfunctiontips", stage.number("openFuncId"));
    return !notice || (notice->number("openFubenId") == stage.id() &&
                       notice->number("openChapterId") == stage.number("chapterId"));
}

bool hasRewardsWithinReach(const Row& chapter)
{
    const auto stages = std::ranges::count(gameConfig()["cfuben"].rows(), chapter.id(),
                                           [](const Row* row) { return row->number("chapterId"); });
    int stars = 0;
    for (const cfg::Record* reward : chapter.filledRecords("startReward"))
        if (reward->number("startNum") <= std::exchange(stars, reward->number("startNum")))
            return false;
    return stages == 0 || stars <= 3 * stages;
}

TEST(CampaignTables, FollowTheirRules)
{
    expectRules({
        {"cmonster", "the name is its model's", bearsItsModelsName},
        {"cmonster", "an ultimate skill is its model's and stands first", opensWithItsOwnUltimate},
        {"cfuben", "model, icon and quality are the last monster's", showsItsLastMonster},
        {"cfuben", "a hero fragment is of the stage's boss", dropsOnlyFragmentsOfItsBoss},
        {"cfuben", "the name opens with its chapter's", isNamedAfterItsChapter},
        {"cfuben", "its chapter leads to it", isReachable},
        {"cfuben", "its harder kinds are of the same fight", leadsOnlyToTheSameFight},
        {"cfuben", "its notice names it back", isNamedBackByItsNotice},
        {"cfuben", "bosses, and only they, have the boss music",
         [](const Row& row) {
             return row.text("backgroundMusic") ==
                    (row.flag("isBoss") ? "bg_battle2" : "bg_battle");
         }},
        {"cfunctiontips", "its stage names it back",
         [](const Row& row) {
             const Row* stage = rowOf("cfuben", row.number("openFubenId"));
             return !stage || stage->number("openFuncId") == row.id();
         }},
        {"cchapter", "star rewards rise, and its stages give enough stars", hasRewardsWithinReach},
        {"cdrop", "the chances add up to a million",
         [](const Row& row) { return totalOf(row, "itemList", "prob") == 1'000'000; }},
        worded("cscenario", "title"),
        worded("cscenario", "summary"),
        {"cfubenstrength", "a stage is at most twice and at least half as hard as its level says",
         [](const Row& row) {
             return row.number("percent") >= 50 && row.number("percent") <= 200;
         }},
    });
}

TEST(CampaignTables, NameOnlyRowsThatExist)
{
    expectLinks({
        {"cfuben", "monsterId", "cmonster"},
        {"cfuben", "showDrop", "citembase"},
        {"cfuben", "cardDrop", "cdrop"},
        {"cfuben", "startScenario", "cscenario"},
        {"cfuben", "endScenario", "cscenario"},
        {"cfuben", "openFuncId", "cfunctiontips"},
        {"cdrop", "itemList.itemId", "citembase"},
        {"cchapter", "preChapterId", "cchapter"},
        {"cchapter", "coatId", "citemcoat"},
        {"cchapter", "fubenId", "cfuben", {kLaterStages}},
        {"cchapter", "branchPreFubenId", "cfuben", {kLaterStages}},
        {"cchapter", "startReward.giftId", "citembase"},
        {"cfunctiontips", "openFubenId", "cfuben", {kLaterStages}},
        {"clevelup", "funcId", "cfunctiontips"},
        {"ctask", "fubenId", "cfuben"},
        {"cfubenstrength", "id", "cfuben"},
    });
}

TEST(CampaignTables, NoMonsterStandsInTwoStages)
{
    std::set<int> seen;
    for (const Row* stage : gameConfig()["cfuben"].rows())
        for (int monster : stage->numbers("monsterId"))
            EXPECT_TRUE(seen.insert(monster).second) << stage->where() << ": " << monster;
}

} // namespace
