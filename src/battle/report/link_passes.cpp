#include "battle/report/link_passes.h"

namespace battle {
namespace {

template <typename... Types>
bool isOneOf(const EventEntry& entry)
{
    return (entry.as<Types>() || ...);
}

constexpr auto isSkillTo = isOneOf<fight::SkillToSelf, fight::SkillToTarget>;

// Calls link(head, followers) for each run from an entry that opens one up to the next that closes
// it. A later opener replaces an open one, and a run that nothing closes is left alone.
template <typename Opens, typename Closes, typename Link>
void sweep(Entries stretch, Opens opens, Closes closes, Link link)
{
    auto head = stretch.end();
    for (auto at = stretch.begin(); at != stretch.end(); ++at) {
        if (head != stretch.end() && closes(**at)) {
            link(**head, Entries(head + 1, at));
            head = stretch.end();
        }
        if (opens(**at))
            head = at;
    }
}

// The duel-start skills of both sides.
void _processStartBureau(EventEntry& bureau, Entries followers)
{
    const Id activeId = bureau.as<fight::SStartBureau>()->activeFighterInfo.fighterId;
    for (EventEntry* entry : followers) {
        if (entry->as<fight::SkillEach>()) {
            entry->active = entry->releaserId() == activeId;
            entry->passive = !entry->active;
            (entry->active ? bureau.activeSkillEach : bureau.passiveSkillEach).push_back(entry);
        } else if (entry->as<fight::EndSkill>()) {
            bureau.endSkill = entry;
        }
    }
}

// The manual and ultimate skills that were fired before the round's own skill started.
void _processBeginRound(const Rulebook& rules, EventEntry& round, Entries followers)
{
    for (EventEntry* entry : followers) {
        const int point = entry->isSkillTo() ? rules.triggerPointOf(entry->skillId()) : 0;
        if (point == TP_Skill_Manual)
            round.manualSkills.push_back(entry);
        else if (point == TP_Skill_Unique)
            round.superSkill = entry;
    }
}

// An automatic skill's hit, and the manual and ultimate skills that were fired during it.
void _processStartSkill(const Rulebook& rules, EventEntry& start, Entries followers)
{
    for (EventEntry* entry : followers) {
        if (!entry->isSkillTo())
            continue;
        const bool toTarget = entry->as<fight::SkillToTarget>();
        const bool own = entry->releaserId() == start.releaserId();
        const int point = rules.triggerPointOf(entry->skillId());
        if (toTarget && entry->skillId() == start.skillId())
            start.attackerSkill = entry;
        else if (point == TP_Skill_Manual)
            (own ? start.attackerManual : start.defenderManual).push_back(entry);
        else if (toTarget && point == TP_Skill_Unique)
            start.superSkill = entry;
    }
}

void processEndSkill(Entries stretch)
{
    EventEntry* current = nullptr;
    for (EventEntry* entry : stretch) {
        if (entry->isSkillTo() || entry->as<fight::SkillEach>())
            current = entry;
        else if (current && entry->as<fight::EndSkill>())
            current->endSkill = entry;
    }
}

// What a skill, or the start of one, brings with it.
void linkFollowUps(const Rulebook& rules, EventEntry& head, Entries followers)
{
    const bool toSelf = head.as<fight::SkillToSelf>();
    const bool toTarget = head.as<fight::SkillToTarget>();
    for (EventEntry* entry : followers) {
        if (entry->as<fight::Effect>())
            processEffect(rules, head, *entry);
        else if (entry->as<fight::RemoveEffect>())
            head.removeEffects.push_back(entry);
        else if (entry->as<fight::AddEffect>() && (toSelf || toTarget))
            head.addEffects.push_back(entry);
        else if (entry->as<fight::BanSkill>() && toTarget)
            head.banSkills.push_back(entry);
        else if (entry->as<fight::MpCostRate>() && toTarget)
            head.mpCostRate = entry;
        else if (entry->as<fight::ResetSkillCd>() && toSelf)
            head.resetSkillCds.push_back(entry);
    }
}

void processShownValues(const Rulebook& rules, FightData& data, Entries stretch)
{
    ShownValues values(data);
    for (EventEntry* entry : stretch) {
        values.processFighterHpMpSp(*entry);
        if (const auto* hit = entry->as<fight::SkillToTarget>())
            entry->targetHpChanges = rules.splitHpChange(hit->skillId, hit->targetResult.hpChange);
    }
}

} // namespace

void processFightProto(const Rulebook& rules, FightData& data, Entries stretch)
{
    using fight::BeginRound, fight::StartSkill, fight::SStartBureau;
    const auto withRules = [&rules](auto link) {
        return
            [&rules, link](EventEntry& head, Entries followers) { link(rules, head, followers); };
    };

    // The rebounds and the shown values both read the links of the deaths.
    processFighterDead(stretch);
    sweep(stretch, isOneOf<SStartBureau>, isOneOf<BeginRound>, _processStartBureau);
    sweep(stretch, isOneOf<BeginRound>, isOneOf<StartSkill>, withRules(_processBeginRound));
    sweep(stretch, isOneOf<StartSkill>,
          isOneOf<StartSkill, BeginRound, SStartBureau, fight::SEndFight>,
          withRules(_processStartSkill));
    processEndSkill(stretch);
    sweep(stretch, isSkillTo, isOneOf<fight::EndSkill>, withRules(linkFollowUps));
    sweep(stretch, isOneOf<StartSkill>, isSkillTo, withRules(linkFollowUps));
    processShownValues(rules, data, stretch);
}

} // namespace battle
