#include "table_rules.h"

#include "cfg/enums.h"
#include "cfg/stage_family.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <utility>

namespace {

using cfg::Row;

bool isOfTheStory(const Row& stage)
{
    return cfg::stageFamilyOf(stage.id()) == cfg::StageFamily::Story;
}

Rule storyRule(std::string says, bool (*holds)(const Row&))
{
    return {"cfuben", std::move(says),
            [holds](const Row& stage) { return !isOfTheStory(stage) || holds(stage); }};
}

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
    const bool borrowsAnother = monster.id() == 10082 || monster.number("modelId") / 1000 == 27;
    const auto skills = monster.numbers("carriedSkills");
    const Row* model = modelOf(monster.id());
    if (std::ranges::none_of(skills, isUltimate) || borrowsAnother)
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
    if (!isOfTheStory(stage) && cfg::stageFamilyOf(stage.id()) != cfg::StageFamily::Trial)
        return model && stage.number("monsterModelId") == 0;
    return model && model->id() == stage.number("monsterModelId") &&
           (!isOfTheStory(stage) || stage.text("icon") == model->text("icon")) &&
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
    if (!chapter)
        return false;
    const std::set kSpeltOtherwise = {10685, 10880, 11237, 11303};
    const std::string_view place = chapter->text("name");
    const std::string opening = "<c=FF9900FF>" + std::string(place.substr(0, place.find(' ')));
    return stage.text("name").starts_with(opening) !=
           (chapter->id() == 20005 || kSpeltOtherwise.contains(stage.id()));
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

bool isHarderThanItsNormalStage(const Row& stage)
{
    const Row* normal = rowOf("cfuben", stage.number("normalFubenId"));
    return !normal || (stage.number("fighting") > normal->number("fighting") &&
                       stage.number("moneyAwardMin") > normal->number("moneyAwardMin") &&
                       stage.text("res") == normal->text("res") &&
                       stage.flag("isBoss") == normal->flag("isBoss") &&
                       (!stage.flag("isBoss") ||
                        stage.number("monsterModelId") == normal->number("monsterModelId")));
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
        storyRule("the name opens with its chapter's", isNamedAfterItsChapter),
        storyRule("its chapter leads to it", isReachable),
        {"cfuben", "its harder kinds are of the same fight", leadsOnlyToTheSameFight},
        {"cfuben", "a harder kind repeats its normal stage for more", isHarderThanItsNormalStage},
        {"cfuben", "its notice names it back", isNamedBackByItsNotice},
        {"cfuben", "bosses, and only they, have the boss music",
         [](const Row& row) {
             return row.text("backgroundMusic") ==
                    (row.flag("isBoss") ? "bg_battle2" : "bg_battle");
         }},
        {"cfunctiontips", "its stage names it back",
         [](const Row& row) {
             const Row* stage = rowOf("cfuben", row.number("openFubenId"));
             return stage && stage->number("openFuncId") == row.id();
         }},
        {"cchapter", "star rewards rise, and its stages give enough stars", hasRewardsWithinReach},
        {"cdrop", "the chances add up to a million",
         [](const Row& row) { return totalOf(row, "itemList", "prob") == 1'000'000; }},
        worded("cscenario", "title"),
        worded("cscenario", "summary"),
        {"cfubenstrength", "a stage is not far harder or easier than its level says",
         [](const Row& row) {
             return row.number("percent") >= 50 && row.number("percent") <= 250;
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
        {"cchapter", "fubenId", "cfuben", {{11601, 11601, "the last chapter stays closed"}}},
        {"cchapter", "branchPreFubenId", "cfuben"},
        {"cchapter", "startReward.giftId", "citembase"},
        {"cfunctiontips", "openFubenId", "cfuben"},
        {"clevelup", "funcId", "cfunctiontips"},
        {"ctask", "fubenId", "cfuben"},
        {"citemobtainway", "normalFuben", "cfuben"},
        {"citemobtainway", "eliteFuben", "cfuben"},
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

// A stage shows the power of its level, five more for each star that it needs, in thirds: as many
// as it has monsters, five at most. In the story only the fourth of a blood fight counts.
TEST(CampaignTables, AllStagesClimbOneLadderOfPower)
{
    constexpr int kFirstRuledLevel = 41;
    constexpr int kTopLevel = 110;
    std::map<int, int> ladder;
    for (const Row* stage : gameConfig()["cfuben"].rows()) {
        const auto monsters = stage->numbers("monsterId");
        const int level =
            rowOf("cmonster", monsters[0])->number("level") + 5 * stage->number("openNeedStar");
        if (level < kFirstRuledLevel || level > kTopLevel)
            continue;
        const Row* normal = rowOf("cfuben", stage->number("normalFubenId"));
        const bool isCounted =
            isOfTheStory(*stage) ? normal && normal->flag("bloodFight") : monsters.size() > 1;
        const int power =
            3 * stage->number("fighting") / (isCounted ? std::min<int>(monsters.size(), 5) : 3);
        EXPECT_EQ(ladder.try_emplace(level, power).first->second, power) << stage->where();
    }
    int below = 0;
    for (const auto& [level, power] : ladder)
        EXPECT_GT(power, std::exchange(below, power)) << "level " << level;
}

TEST(CampaignTables, ItemSourcesListTheStagesThatShowTheItem)
{
    const std::map<int, int> kExchanged = {
        {190016, 190020}, {190020, 190016}, {190017, 190023}, {190023, 190017}};
    std::map<int, std::vector<int>> elite;
    std::map<int, std::vector<int>> others;
    for (const Row* stage : gameConfig()["cfuben"].rows())
        for (const int item : stage->numbers("showDrop")) {
            if (stage->number("fubenType") == cfg::CFubenType::Elite)
                elite[kExchanged.contains(item) ? kExchanged.at(item) : item].push_back(
                    stage->id());
            else
                others[item].push_back(stage->id());
        }

    int listing = 0;
    for (const Row* item : gameConfig()["citembase"].rows()) {
        const Row* source = rowOf("citemobtainway", item->number("obtainWayId"));
        const bool isOfEveryKind =
            source && (source->flag("allEliteFuben") || source->flag("allNightmareFuben"));
        if (!source || isOfEveryKind || item->id() == 140010) // the biographies' prize
            continue;
        EXPECT_EQ(source->filledNumbers("normalFuben"), others[item->id()]) << source->where();
        EXPECT_EQ(source->filledNumbers("eliteFuben"), elite[item->id()]) << source->where();
        listing += !others[item->id()].empty();
    }
    EXPECT_EQ(listing, 251);
}

} // namespace
