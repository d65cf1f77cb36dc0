/*
 * Loads the effect, skill, skill AI and velocity tables into maps and a sorted list when it is
 * constructed, and answers a fight's questions from them. Skills hold pointers to effects, effects
 * and skills hold pointers to cached formulas, and the hero AI map points into the AI records, so
 * the loading order matters and the maps must not lose elements afterwards. Monster rows are not
 * copied but looked up in the configuration at each call. Lookups by id give null for an unknown
 * id, while the AI and velocity questions fall back to a default.
 */
#include "battle/data/rulebook.h"

#include <algorithm>

#include "base/log.h"
#include "base/strings.h"
#include "cfg/config.h"

namespace battle {
namespace {

// The pointer stays valid while the map grows, because an unordered_map does not move its elements
// when it rehashes.
template <typename Value>
const Value* find(const std::unordered_map<Id, Value>& map, Id id)
{
    const auto found = map.find(id);
    return found == map.end() ? nullptr : &found->second;
}

CSkillAi readSkillAi(const cfg::Row& row)
{
    const auto skills = row.numbers("skills");
    return {.id = row.id(),
            .isAny = row.flag("isAny"),
            .prob = row.number("prob"),
            .hpLow = row.number("hpLow"),
            .hpUpper = row.number("hpUpper"),
            .mpLow = row.number("mpLow"),
            .mpUpper = row.number("mpUpper"),
            .point = row.number("point"),
            .beforeAfter = row.number("beforeAfter"),
            .skills = {skills.begin(), skills.end()},
            .target = row.number("target")};
}

// Records beyond `segmentCount` are ignored, and a count of 0 or less leaves the list empty, so
// that `splitHpChange` shows a single hit.
std::vector<CSegmentAttack> readSegments(const cfg::Row& skill)
{
    std::vector<CSegmentAttack> segments;
    for (const cfg::Record& segment : skill.records("listSegmentAttack")) {
        if (std::ssize(segments) < skill.number("segmentCount"))
            segments.push_back({segment.number("injurePercent"), segment.number("attackCount")});
    }
    return segments;
}

} // namespace

Rulebook::Rulebook(const cfg::Config& config) : mConfig(config)
{
    // Effects come before skills, because `readEffectList` resolves ids to pointers at once; in
    // the other order each effect would be reported as unknown. For a repeated id `emplace` keeps
    // the first row.
    for (const cfg::Row* row : config["ceffect"].rows())
        mEffects.emplace(row->id(), readEffect(*row));
    for (const cfg::Row* row : config["cskill"].rows())
        mSkills.emplace(row->id(), readSkill(*row));
    for (const cfg::Row* row : config["cskillai"].rows())
        mSkillAis.emplace(row->id(), readSkillAi(*row));
    // Needs the AI records loaded above. A row that names an unknown record is skipped, which
    // leaves that skill with the default AI; for a repeated skill the last valid row wins.
    for (const cfg::Row* row : config["croleskillai"].rows()) {
        if (const CSkillAi* ai = find(mSkillAis, row->number("skillAiPVE")))
            mRoleAiMap[row->number("skillId")] = ai;
    }
    for (const cfg::Row* row : config["cfightvelocitydelta"].rows())
        mVelocityDeltas.push_back({row->number("diffence"), row->number("delta")});
    // `getVelocityDelta` stops at the first row that fits, so it depends on ascending order. The
    // stable sort lets the earlier table row win among equal differences.
    std::ranges::stable_sort(mVelocityDeltas, {}, &VelocityDelta::diffence);
}

CEffect Rulebook::readEffect(const cfg::Row& row)
{
    const auto formula = [&](cfg::Name column) {
        return &mFormulaCache.parseFormula(row.storedText(column));
    };
    // The param3 column has two readings. Only a revival's is parsed as a formula, since a list of
    // ids such as 12,34 would fail as arithmetic and be logged. The list of numbers is filled for
    // every type.
    return {.id = row.id(),
            .type = row.number("type"),
            .category = row.number("category"),
            .isDeBuff = row.flag("isDeBuff"),
            .processPoint = row.number("processPoint"),
            .triggerParam = row.number("triggerParam"),
            .removeIdDetached = row.number("removeIdDetached"),
            .spGet = row.number("spGet"),
            .durationType = row.number("durationType"),
            .durationParam = formula("durationParam"),
            .param0 = formula("param0"),
            .param1 = formula("param1"),
            .param2 = formula("param2"),
            .param3 = row.number("type") == EffectType_Revive ? formula("param3")
                                                              : &mFormulaCache.parseFormula(""),
            .param3List = splitStringToNumbers(row.storedText("param3"))};
}

CSkill Rulebook::readSkill(const cfg::Row& row)
{
    return {.id = row.id(),
            .tag = row.number("tag"),
            .triggerPoint = row.number("triggerPoint"),
            .target = row.number("target"),
            .category = row.number("category"),
            .triggerCondition = row.number("triggerCondition"),
            .triggerParam = row.number("triggerParam"),
            .bureauUpperLimit = row.number("bureauUpperLimit"),
            .cdTime = row.number("cdTime"),
            .mpCost = row.number("mpCost"),
            .spCost = row.number("spCost"),
            .spAttackerGet = row.number("spAttackerGet"),
            .spDefenderGet = row.number("spDefenderGet"),
            .canUseOnForbidden = row.flag("canUseOnForbidden"),
            .cannotEvade = row.flag("cannotEvade"),
            .hitFormula = &mFormulaCache.parseFormula(row.storedText("hitFormula")),
            .attackFormula = &mFormulaCache.parseFormula(row.storedText("attackFormula")),
            .listReleaserEffect = readEffectList(row, row.numbers("listReleaserEffect")),
            .listTargetEffect = readEffectList(row, row.numbers("listTargetEffect")),
            .duration = row.number("duration"),
            .validTimeMS = row.number("validTimeMS"),
            .listSegmentAttack = readSegments(row)};
}

// Keeps the order and the repetitions of the row. An id of 0 is dropped silently, other unknown
// ids with a warning, so the result holds no null pointers.
std::vector<const CEffect*> Rulebook::readEffectList(const cfg::Row& skill,
                                                     std::span<const int> ids) const
{
    std::vector<const CEffect*> effects;
    for (const Id id : ids) {
        if (const CEffect* effect = ceffect(id))
            effects.push_back(effect);
        else if (id != 0)
            logWarning("{}: skill {} names the unknown effect {}", skill.where(), skill.id(), id);
    }
    return effects;
}

const CSkill* Rulebook::cskill(Id id) const
{
    return find(mSkills, id);
}

const CEffect* Rulebook::ceffect(Id id) const
{
    return find(mEffects, id);
}

bool Rulebook::hasMonster(Id monsterId) const
{
    return mConfig["cmonster"].row(monsterId) != nullptr;
}

int Rulebook::triggerPointOf(Id skillId) const
{
    const CSkill* skill = cskill(skillId);
    return skill ? skill->triggerPoint : 0;
}

// The returned reference points into the rulebook, so it is good for as long as the rulebook
// lives.
const CSkillAi& Rulebook::getCSkillAi(Id monsterId, Id skillId) const
{
    const CSkillAi* ai = nullptr;
    if (monsterId == 0) {
        if (const auto* mapped = find(mRoleAiMap, skillId))
            ai = *mapped;
    } else if (const cfg::Row* monster = mConfig["cmonster"].row(monsterId)) {
        const auto skills = monster->numbers("carriedSkills");
        const auto aiIds = monster->numbers("skillAis");
        // The two lists run in parallel. With skills 11, 12, 13 and AI ids 5, 6, skill 12 is at
        // position 1 and gets record 6. Skill 13 is at position 2, past the end of the AI ids, and
        // gets the default, as does a skill that the monster does not carry.
        const std::size_t position = std::ranges::find(skills, skillId) - skills.begin();
        if (position < skills.size() && position < aiIds.size())
            ai = find(mSkillAis, aiIds[position]);
    }
    return ai ? *ai : mInnerCSkillAi;
}

int Rulebook::getVelocityDelta(double diffence) const
{
    if (mVelocityDeltas.empty())
        return diffence > 0 ? 20 : 5;
    // Each row covers differences up to and including its own. With rows 10 -> 5 and 50 -> 12, a
    // difference of 10 gives 5 and 30 gives 12; 80 lies beyond the table and takes the last row's
    // 12.
    for (const VelocityDelta& row : mVelocityDeltas) {
        if (diffence <= row.diffence)
            return row.delta;
    }
    return mVelocityDeltas.back().delta;
}

// Shares are in ten-thousandths, and whatever rounding or the percentages leave over goes to the
// last hit. For -1001 with segments of 3000 in two hits and 7000 in one, the hits are -150, -150
// and -700; the remaining -1 makes the last one -701.
std::vector<Amount> Rulebook::splitHpChange(Id skillId, Amount hpChange) const
{
    std::vector<Amount> hits;
    if (hpChange == 0)
        return hits;

    double rest = hpChange;
    if (const CSkill* skill = cskill(skillId)) {
        for (const CSegmentAttack& segment : skill->listSegmentAttack) {
            const double injure =
                std::ceil(static_cast<double>(hpChange) * segment.injurePercent / 10000);
            // A segment with no attacks never reaches the division below, and its share stays in
            // `rest`.
            for (int hit = 0; hit < segment.attackCount; ++hit) {
                hits.push_back(toAmount(std::ceil(injure / segment.attackCount)));
                rest -= hits.back();
            }
        }
    }
    // A skill without segments shows its change as one hit.
    if (hits.empty())
        hits.push_back(0);
    hits.back() += toAmount(rest);
    return hits;
}

// A minus sign separates like any other character: "12;-34" gives 12 and 34.
std::vector<int> splitStringToNumbers(std::string_view text)
{
    constexpr std::string_view kDigits = "0123456789";
    std::vector<int> numbers;
    for (std::size_t start; (start = text.find_first_of(kDigits)) != text.npos;) {
        text.remove_prefix(start);
        const std::string_view run = text.substr(0, text.find_first_not_of(kDigits));
        // A run too long for a number matches no id, and neither does 0.
        numbers.push_back(parseNumber(run).value_or(0));
        text.remove_prefix(run.size());
    }
    return numbers;
}

} // namespace battle
