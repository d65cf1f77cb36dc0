/*
 * Turns a cue, a side and an id into the recipe of an animation: its file, where it is cast, its
 * tag and its depth. It creates nothing itself. Cues with a fixed file go through general, those
 * with a separate file for the right side through sided, and some names are looked up in the
 * config first. Where a name is missing, the result is a default recipe.
 */
#include "battle/scene/cues.h"

#include "cfg/config.h"

#include <fmt/core.h>

namespace battle {
namespace {

using Cast = CueRecipe::Cast;

// An unknown id and an empty column both give "", so callers have one case to handle.
std::string_view nameIn(const cfg::Table& table, Id id, cfg::Name column)
{
    const cfg::Row* row = table.row(id);
    return row ? row->text(column) : "";
}

CueRecipe general(std::string_view name, Cast cast, int z = kAnimationZ)
{
    return {.file = fmt::format("effect/ca/{}.ca", name), .cast = cast, .z = z};
}

CueRecipe sided(std::string_view folder, std::string_view name, bool left, int tag,
                Cast cast = Cast::Role)
{
    // An empty name would otherwise become a path such as "effect/skill/.ca".
    if (name.empty())
        return {};
    return {fmt::format("effect/{}/{}{}.ca", folder, name, left ? "" : "_right"), cast, tag, !left};
}

CueRecipe entrance(const cfg::Config& config, Id monsterId, bool left)
{
    const std::string_view own = nameIn(config["cmonster"], monsterId, "enterCa");
    // A monster that is unknown or has no entrance of its own gets the common "kaichang".
    return sided("skill", own.empty() ? "kaichang" : own, left, CA_TAG);
}

CueRecipe skillAttack(const cfg::Config& config, Id skillId, bool left)
{
    const cfg::Row* skill = config["cskill"].row(skillId);
    if (!skill)
        return {};
    const int point = skill->number("triggerPoint");
    const bool automatic =
        point == TP_Skill_Attack || point == TP_Skill_Append || point == TP_Skill_Beatback;
    // Automatic attacks share REMOVE_TAG with deaths, misses and revivals. Manual skills have
    // their own tag, and any other trigger point gets one worked out from the skill and the side.
    const int tag = automatic                  ? REMOVE_TAG
                    : point == TP_Skill_Manual ? MANUAL_TAG
                                               : sidedTag(skillId, left);
    return sided("skill", skill->text("attackCA"), left, tag, Cast::BothSides);
}

} // namespace

// The meaning of `id` depends on the cue: a monster for createBureauCA, a skill for attacks and
// skill deaths, an effect for the two effect cues. The others ignore it.
CueRecipe recipeOf(const cfg::Config& config, Cue cue, bool left, Id id)
{
    switch (cue) {
    case Cue::createFightCA:
        return general("fight", Cast::Nobody, kWordZ);
    case Cue::createBossBureauCA:
        return general("jingyingchuchang", Cast::BothSides);
    case Cue::createBureauCA:
        return entrance(config, id, left);
    case Cue::createBureauResultCA:
        // Here the side chooses between two words, not between a file and its "_right" twin.
        return general(left ? "youwin" : "youlose", Cast::Role, kWordZ);
    case Cue::createSkillAttackCA:
        return skillAttack(config, id, left);
    case Cue::createSkillDeathCA:
        return sided("skill", nameIn(config["cskill"], id, "deadCA"), left, REMOVE_TAG);
    case Cue::createDeathCA:
        return sided("skill", "common_death", left, REMOVE_TAG);
    case Cue::createReviveCA:
        return sided("skill", "common_revive", left, REMOVE_TAG);
    case Cue::createMissCA:
        return sided("skill", "common_miss", left, REMOVE_TAG);
    case Cue::createSkillMissCA:
        return sided("skill", "common_skill_miss", left, REMOVE_TAG);
    case Cue::createBackCA:
        return sided("skill", "common_back", left, REMOVE_TAG);
    case Cue::createReboundCA:
        return sided("skill", "common_rebound", left, CA_TAG);
    case Cue::createEffectCA:
        // The effect's own animation is tagged by effect and side, while its trigger below uses
        // the shared REMOVE_TAG.
        return sided("buff", nameIn(config["ceffect"], id, "effectCA"), left, sidedTag(id, left));
    case Cue::createEffectTriggerCA:
        return sided("buff", nameIn(config["ceffect"], id, "triggerCA"), left, REMOVE_TAG);
    case Cue::createBloodCA:
        return general("shanping", Cast::Nobody, kWordZ);
    case Cue::createKOCA:
        return general("ko", Cast::AboveStage, kKnockOutZ);
    case Cue::playSuperSkipCA:
        return general("tiaoguochaosha", Cast::AboveStage);
    }
    // The switch has no default, so a compiler can warn about a cue without a case.
    return {};
}

} // namespace battle
