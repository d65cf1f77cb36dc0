#include "table_rules.h"

#include "cfg/enums.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

namespace {

using cfg::Row;
using namespace cfg::CSkillTriggerPoint;

constexpr int kStunKind = 1;
constexpr int kAppendEffectKind = 69;
constexpr int kFirstRoleSkill = 51001;
constexpr int kNoSlotAi = 90016;

int pointOf(int skillId)
{
    const Row* skill = gameConfig()["cskill"].row(skillId);
    return skill ? skill->number("triggerPoint") : 0;
}

bool isAutomatic(int skillId)
{
    const int point = pointOf(skillId);
    return point == ATTACK || point == ATTACK_APPEND || point == BEAT_BACK;
}

bool isCommanded(int skillId)
{
    return pointOf(skillId) == MANUAL || pointOf(skillId) == UNIQUE;
}

bool aimsAtSelf(const Row& skill)
{
    return skill.number("target") == cfg::CSkillTarget::SELF;
}

// Playback stops at any other skill that is aimed at its user.
bool aimsAsPlaybackNeeds(const Row& skill)
{
    if (aimsAtSelf(skill))
        return pointOf(skill.id()) == MANUAL || pointOf(skill.id()) == BUREAU_START;
    return skill.number("target") == cfg::CSkillTarget::ENEMY;
}

bool showsEveryHit(const Row& skill)
{
    const std::string_view animation = skill.text("attackCA");
    const bool isTriple = animation.starts_with("ultimate_") || animation.ends_with("_x3");
    int hits = 0;
    int shares = 0;
    for (const cfg::Record& segment : skill.records("listSegmentAttack")) {
        hits += segment.number("attackCount");
        shares += segment.number("injurePercent");
    }
    return shares == 10000 && hits == (isTriple ? 3 : 1 + animation.ends_with("_x2")) &&
           skill.number("segmentCount") == std::ssize(skill.filledRecords("listSegmentAttack"));
}

bool isAnimated(const Row& skill)
{
    const std::string_view animation = skill.text("attackCA");
    const bool isCastOnSelf = animation.starts_with("shield_") || animation.starts_with("heal_");
    return !animation.empty() && !skill.text("deadCA").empty() && !skill.text("icon").empty() &&
           skill.number("validTimeMS") >= 4 && isCastOnSelf == aimsAtSelf(skill);
}

// A freeze lasts until the next damaging hit. The skill's own damage would end it at once, and two
// frozen fighters would stand until the time is over.
bool freezesSafely(const Row& skill)
{
    const bool freezes = std::ranges::any_of(skill.numbers("listTargetEffect"), [](int id) {
        const Row* effect = gameConfig()["ceffect"].row(id);
        return effect && effect->number("type") == kStunKind &&
               effect->number("durationType") == cfg::CEffectDurationType::NUM;
    });
    return !freezes ||
           (skill.text("attackFormula").empty() && isAutomatic(skill.id()) &&
            skill.number("triggerCondition") == cfg::CTriggerCondition::EFFECT_TYPE_NOT_EXIST_ALL &&
            skill.number("triggerParam") == kStunKind);
}

// An effect without a time of its own would otherwise outlast the one that it belongs to.
bool listsWholeChains(const Row& skill)
{
    for (const auto ids :
         {skill.numbers("listReleaserEffect"), skill.numbers("listTargetEffect")}) {
        for (const int id : ids) {
            const Row* effect = gameConfig()["ceffect"].row(id);
            const int linked = effect ? effect->number("removeIdDetached") : 0;
            if (linked && std::ranges::count(ids, linked) == 0)
                return false;
        }
    }
    return true;
}

bool chainEndsAfterTwoLinks(const Row& first)
{
    const Row* effect = &first;
    for (int link = 0; link < 3 && effect; ++link)
        effect = gameConfig()["ceffect"].row(effect->number("removeIdDetached"));
    return !effect;
}

bool fitsTheButtons(const Row& monster)
{
    std::map<int, int> shown;
    for (const int skill : monster.numbers("carriedSkills"))
        ++shown[isAutomatic(skill) ? ATTACK : pointOf(skill)];
    return shown[UNIQUE] <= 1 && shown[ATTACK] <= 3 && shown[MANUAL] <= 3 &&
           shown[BUREAU_START] <= 3;
}

bool hasAiSlotsForItsCommandedSkills(const Row& monster)
{
    return std::ranges::equal(
        monster.numbers("carriedSkills"), monster.numbers("skillAis"),
        [](int skill, int ai) { return isCommanded(skill) == (ai != kNoSlotAi); });
}

bool listsSkillsByGroup(const Row& preset)
{
    const auto has = [](int point) { return [=](int skill) { return pointOf(skill) == point; }; };
    return std::ranges::all_of(preset.numbers("autoSkill"), isAutomatic) &&
           std::ranges::all_of(preset.numbers("manualSkill"), has(MANUAL)) &&
           std::ranges::all_of(preset.numbers("passiveSkill"), has(BUREAU_START));
}

TEST(SkillTables, EveryNamedSkillAiAndEffectExists)
{
    expectLinks({
        {"citemcoat", "evolutionGainSkillId", "cskill"},
        {"citemcoat", "unactiveGainSkillId", "cskill"},
        {"citemcoat", "superSkill.skillId", "cskill"},
        {"cmonster", "carriedSkills", "cskill"},
        {"cmonster", "skillAis", "cskillai"},
        {"clevelup", "skill", "cskill"},
        {"cautoequipskill", "autoSkill", "cskill"},
        {"cautoequipskill", "manualSkill", "cskill"},
        {"cautoequipskill", "passiveSkill", "cskill"},
        {"citempet", "skillId", "cskill"},
        {"croleskillai", "skillId", "cskill"},
        {"croleskillai", "skillAiPVE", "cskillai"},
        {"cskill", "listReleaserEffect", "ceffect"},
        {"cskill", "listTargetEffect", "ceffect"},
        {"ceffect", "removeIdDetached", "ceffect"},
        {"cfubenstrength", "id", "cfuben"},
    });
    expectRules({
        {"cpetskill", "a battle node names a skill",
         [](const Row& row) { return row.number("type") != 1 || pointOf(row.number("skillId")); }},
        {"citemcoat", "its weapon has a normal attack",
         [](const Row& row) { return pointOf(50000 + row.number("weaponType")) == ATTACK; }},
        {"ceffect", "an appended effect exists",
         [](const Row& row) {
             return row.number("type") != kAppendEffectKind ||
                    gameConfig()["ceffect"].row(std::stoi(std::string(row.text("param0"))));
         }},
    });
}

TEST(SkillTables, EverySkillCanBePlayedAndShown)
{
    std::set<int> withAi;
    for (const Row* row : gameConfig()["croleskillai"].rows())
        withAi.insert(row->number("skillId"));

    expectRules({
        {"cskill", "only manual and duel-start skills aim at their user", aimsAsPlaybackNeeds},
        {"cskill", "it has an icon and animations that fit its target", isAnimated},
        {"cskill", "its segments are the hits of its animation, and make a whole", showsEveryHit},
        {"cskill", "an automatic skill moves the clock",
         [](const Row& row) { return !isAutomatic(row.id()) || row.number("duration") > 0; }},
        {"cskill", "it waits for a cool-down or for rage, or it would repeat for ever",
         [](const Row& row) {
             return row.id() < kFirstRoleSkill || pointOf(row.id()) == BUREAU_START ||
                    row.number("cdTime") >= 2000 || row.number("spCost") > 0;
         }},
        {"cskill", "a freeze comes alone, without damage and unasked", freezesSafely},
        {"cskill", "it brings the effects that hang on its effects", listsWholeChains},
        {"cskill", "no effect has its id, since both are node tags",
         [](const Row& row) { return !gameConfig()["ceffect"].row(row.id()); }},
        {"cskill", "manual and ultimate skills, and no others, have a hero's AI record",
         [&](const Row& row) { return isCommanded(row.id()) == withAi.contains(row.id()); }},
        {"ceffect", "its chain of removals ends after two links", chainEndsAfterTwoLinks},
        {"cmonster", "its skills fit the buttons of the battle screen", fitsTheButtons},
        {"cmonster", "its manual and ultimate skills have an AI slot",
         hasAiSlotsForItsCommandedSkills},
        {"cautoequipskill", "each list holds skills of its kind", listsSkillsByGroup},
    });
}

// Recorded fights name effects by id: an id that is dropped breaks their playback.
TEST(SkillTables, EffectsKeepTheirIds)
{
    std::vector<std::pair<int, int>> runs;
    for (const Row* effect : gameConfig()["ceffect"].rows()) {
        if (runs.empty() || runs.back().second != effect->id() - 1)
            runs.push_back({effect->id(), 0});
        runs.back().second = effect->id();
    }
    const decltype(runs) shipped = {{60001, 60056}, {60150, 60165}, {61001, 61055},
                                    {61801, 61820}, {61851, 61870}, {61901, 61920},
                                    {62001, 62005}, {63001, 63006}, {64001, 64200}};
    EXPECT_EQ(runs, shipped);
}

} // namespace
