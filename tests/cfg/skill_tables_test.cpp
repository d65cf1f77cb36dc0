/*
 * Checks that skills, and the monsters, presets and pets that use them, fit what playback, the
 * battle screen and the AI expect. Most predicates take one row and answer for one rule, and many
 * of them sort skills by trigger point through pointOf. The first test proves that named ids
 * exist, and the second runs the predicates over the tables. Since a predicate may look up rows of
 * other tables, a failure can have its cause in a row other than the one reported.
 */
#include "table_rules.h"

#include "cfg/enums.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <set>

namespace {

using cfg::Row;
using namespace cfg::CSkillTriggerPoint;

// Compared both with the type of an effect and with the triggerParam of a skill.
constexpr int kStunKind = 1;
constexpr int kFirstRoleSkill = 51001;
constexpr int kFirstManualSkill = 51016;
// The AI that a monster must list for a skill that is neither manual nor ultimate, which keeps its
// two lists equally long.
constexpr int kNoSlotAi = 90016;

// An id without a row gives 0, which the pet rule below takes to mean that no skill is named.
int pointOf(int skillId)
{
    const Row* skill = rowOf("cskill", skillId);
    return skill ? skill->number("triggerPoint") : 0;
}

// Three trigger points count as one group here. The button count, the clock rule and the preset
// rule all rely on this grouping.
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
    // A skill aimed at neither its user nor the enemy falls through to the last line and fails,
    // whatever its trigger point.
    if (aimsAtSelf(skill))
        return pointOf(skill.id()) == MANUAL || pointOf(skill.id()) == BUREAU_START;
    return skill.number("target") == cfg::CSkillTarget::ENEMY;
}

bool showsEveryHit(const Row& skill)
{
    const std::string_view animation = skill.text("attackCA");
    // The name of the animation tells how many hits it shows: three for these two patterns, two
    // for names ending in _x2, and one for the rest.
    const bool isTriple = animation.starts_with("ultimate_") || animation.ends_with("_x3");
    int hits = 0;
    int shares = 0;
    for (const cfg::Record& segment : skill.records("listSegmentAttack")) {
        hits += segment.number("attackCount");
        shares += segment.number("injurePercent");
    }
    // The shares are in ten-thousandths. For an _x3 animation, one segment with 1 hit and 4000 and
    // another with 2 hits and 6000 pass: 3 hits, 10000 in all. The bool from ends_with adds 1 to
    // the count for _x2. segmentCount is held against the filled entries alone.
    return shares == 10000 && hits == (isTriple ? 3 : 1 + animation.ends_with("_x2")) &&
           skill.number("segmentCount") == std::ssize(skill.filledRecords("listSegmentAttack"));
}

bool isAnimated(const Row& skill)
{
    const std::string_view animation = skill.text("attackCA");
    // The comparison below works both ways: a shield or heal animation on an attack fails, and so
    // does an attack animation on a skill aimed at its user.
    const bool isCastOnSelf = animation.starts_with("shield_") || animation.starts_with("heal_");
    return !animation.empty() && !skill.text("deadCA").empty() && !skill.text("icon").empty() &&
           skill.number("validTimeMS") >= 4 && isCastOnSelf == aimsAtSelf(skill);
}

// A freeze lasts until the next damaging hit. The skill's own damage would end it at once, and two
// frozen fighters would stand until the time is over.
bool freezesSafely(const Row& skill)
{
    // Both the kind and the duration type make a freeze. A stun that is not counted by NUM is not
    // held to the conditions below.
    const bool freezes = std::ranges::any_of(skill.numbers("listTargetEffect"), [](int id) {
        const Row* effect = rowOf("ceffect", id);
        return effect && effect->number("type") == kStunKind &&
               effect->number("durationType") == cfg::CEffectDurationType::NUM;
    });
    // The empty formula answers the first danger named above, the trigger condition on the stun
    // kind the second. The skill must also be automatic, so that no player's command sets it off.
    return !freezes ||
           (skill.text("attackFormula").empty() && isAutomatic(skill.id()) &&
            skill.number("triggerCondition") == cfg::CTriggerCondition::EFFECT_TYPE_NOT_EXIST_ALL &&
            skill.number("triggerParam") == kStunKind);
}

// An effect without a time of its own would otherwise outlast the one that it belongs to.
bool listsWholeChains(const Row& skill)
{
    // Each list is judged by itself: if a target effect links to effect 9, then 9 must be among
    // the target effects, and finding it among the releaser's does not help.
    for (const auto ids :
         {skill.numbers("listReleaserEffect"), skill.numbers("listTargetEffect")}) {
        for (const int id : ids) {
            const Row* effect = rowOf("ceffect", id);
            const int linked = effect ? effect->number("removeIdDetached") : 0;
            // A link of 0 means none, and so does an effect without a row, which is left to the
            // link test.
            if (linked && std::ranges::count(ids, linked) == 0)
                return false;
        }
    }
    return true;
}

bool fitsTheButtons(const Row& monster)
{
    // Reading a point that no skill has creates an entry of 0, so a monster may lack a whole
    // group.
    std::map<int, int> shown;
    // Automatic skills share one count: two normal attacks, an appended one and a counter make
    // four and break the limit of three.
    for (const int skill : monster.numbers("carriedSkills"))
        ++shown[isAutomatic(skill) ? ATTACK : pointOf(skill)];
    return shown[UNIQUE] <= 1 && shown[ATTACK] <= 3 && shown[MANUAL] <= 3 &&
           shown[BUREAU_START] <= 3;
}

// The last two digits of an AI are its slot, the thousands its tier.
bool hasAnAiForEachSkill(const Row& monster)
{
    const bool isIrregular = monster.id() == 18006 || monster.id() >= 19992;
    if (isIrregular)
        return true;
    // Filled by `fits` as a side effect, so its size means something only after the two lists have
    // been compared.
    std::set<int> tiers;
    const auto fits = [&](int skill, int ai) {
        if (!isCommanded(skill))
            return ai == kNoSlotAi;
        tiers.insert(ai / 1000);
        const bool isRoleSkill = skill / 1000 == kFirstRoleSkill / 1000;
        // Skill 51018 is the third manual one, so its AI must end in 03: 12003 fits, 12004 does
        // not. Commanded skills outside the 51 thousands may have any AI but the one without a
        // slot.
        return ai != kNoSlotAi && (!isRoleSkill || ai % 100 == skill - kFirstManualSkill + 1);
    };
    // Lists of different length are not equal, so a skill without an AI fails as well. The &&
    // keeps the tier count behind the comparison that fills it.
    return std::ranges::equal(monster.numbers("carriedSkills"), monster.numbers("skillAis"),
                              fits) &&
           tiers.size() <= 1;
}

bool listsSkillsByGroup(const Row& preset)
{
    // The inner lambda copies the point, since the parameter is gone by the time the check runs.
    const auto has = [](int point) { return [=](int skill) { return pointOf(skill) == point; }; };
    return std::ranges::all_of(preset.numbers("autoSkill"), isAutomatic) &&
           std::ranges::all_of(preset.numbers("manualSkill"), has(MANUAL)) &&
           std::ranges::all_of(preset.numbers("passiveSkill"), has(BUREAU_START));
}

TEST(SkillTables, EveryNamedSkillAiAndEffectExists)
{
    // A column may be linked twice: a skill in clevelup needs a row in cskill and one in
    // croleskillworth. A dotted name reaches into the records of a list.
    expectLinks({
        {"citemcoat", "evolutionGainSkillId", "cskill"},
        {"citemcoat", "unactiveGainSkillId", "cskill"},
        {"citemcoat", "superSkill.skillId", "cskill"},
        {"cmonster", "carriedSkills", "cskill"},
        {"cmonster", "skillAis", "cskillai"},
        {"clevelup", "skill", "cskill"},
        {"clevelup", "skill", "croleskillworth"},
        {"cautoequipskill", "autoSkill", "cskill"},
        {"cautoequipskill", "manualSkill", "cskill"},
        {"cautoequipskill", "passiveSkill", "cskill"},
        {"citempet", "skillId", "cskill"},
        {"croleskillai", "skillId", "cskill"},
        {"croleskillai", "skillAiPVE", "cskillai"},
        {"cskill", "listReleaserEffect", "ceffect"},
        {"cskill", "listTargetEffect", "ceffect"},
    });
    // The id of the attack is worked out from the weapon: weaponType 3 needs skill 50003, and its
    // trigger point must be ATTACK itself, not merely an automatic one.
    expectRules({
        {"cpetskill", "a battle node names a skill",
         [](const Row& row) { return row.number("type") != 1 || pointOf(row.number("skillId")); }},
        {"citemcoat", "its weapon has a normal attack",
         [](const Row& row) { return pointOf(50000 + row.number("weaponType")) == ATTACK; }},
    });
}

TEST(SkillTables, EverySkillCanBePlayedAndShown)
{
    // Collected up front, so that the AI rule below can test in both directions: a manual skill
    // without a record fails, and so does a passive one that has a record.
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
             // Ids below the first role skill are let off, and with them weapon attacks such as
             // 50003. For the others either a cdTime of 2000 or any spCost will do.
             return row.id() < kFirstRoleSkill || pointOf(row.id()) == BUREAU_START ||
                    row.number("cdTime") >= 2000 || row.number("spCost") > 0;
         }},
        {"cskill", "a freeze comes alone, without damage and unasked", freezesSafely},
        {"cskill", "it brings the effects that hang on its effects", listsWholeChains},
        {"cskill", "no effect has its id, since both are node tags",
         [](const Row& row) { return !rowOf("ceffect", row.id()); }},
        {"cskill", "manual and ultimate skills, and no others, have a hero's AI record",
         [&](const Row& row) { return isCommanded(row.id()) == withAi.contains(row.id()); }},
        {"cmonster", "its skills fit the buttons of the battle screen", fitsTheButtons},
        {"cmonster", "each skill has the AI of its slot, all of one tier", hasAnAiForEachSkill},
        {"cautoequipskill", "each list holds skills of its kind", listsSkillsByGroup},
    });
}

} // namespace
