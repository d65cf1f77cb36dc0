#include "battle/exchange/event_linker.h"

#include "base/log.h"

namespace battle {
namespace {

constexpr int kReboundDamage = 22;
constexpr int kReboundDamageDe = 32;

using Batch = std::span<EventEntry* const>;

void linkDeath(Batch earlier, EventEntry& entry, const fight::FighterDead& death)
{
    for (auto at = earlier.rbegin(); at != earlier.rend(); ++at) {
        const auto* skill = (*at)->as<fight::SkillToTarget>();
        if (skill && skill->skillId == death.reason && skill->targetId == death.fighterId) {
            (*at)->targetDead = &entry;
            return;
        }
        const auto* effect = (*at)->as<fight::Effect>();
        if (effect && effect->effectId == death.reason && effect->fighterId == death.fighterId) {
            (*at)->fighterDead = &entry;
            return;
        }
    }
}

void linkRevival(Batch earlier, EventEntry& entry, const fight::FighterRevive& revival)
{
    for (auto at = earlier.rbegin(); at != earlier.rend(); ++at) {
        const auto* death = (*at)->as<fight::FighterDead>();
        if (death && death->fighterId == revival.fighterId) {
            (*at)->fighterRevive = &entry;
            return;
        }
    }
}

void processFighterDead(Batch batch)
{
    for (std::size_t at = 0; at < batch.size(); ++at) {
        EventEntry& entry = *batch[at];
        if (const auto* death = entry.as<fight::FighterDead>())
            linkDeath(batch.first(at), entry, *death);
        else if (const auto* revival = entry.as<fight::FighterRevive>())
            linkRevival(batch.first(at), entry, *revival);
    }
}

} // namespace

EventLinker::EventLinker(const Rulebook& rules, FightData& data, LiveScene& scene)
    : mRules(rules), mData(data), mScene(scene)
{
}

void EventLinker::displayProtoCallback(std::span<const EventEntry::Record> records)
{
    EventEntry::List batch;
    for (const EventEntry::Record& record : records) {
        const EventEntry& entry = *batch.emplace_back(&mData.addEntry(record));
        logPrintf("-------- driver received:[{}]->[{}] {}", batch.size(), entry.index,
                  entry.getName());
    }
    EventEntry& head = *batch.front();

    // The links of a skill and the shown values both read the links of the deaths.
    processFighterDead(batch);
    if (head.as<fight::SStartBureau>()) {
        head.isReady = true;
        mLastStartBureau = &head;
    } else if (head.as<fight::SkillEach>() && mLastStartBureau) {
        processSkillEach(batch);
    } else if (head.isSkillTo()) {
        processSkillTo(batch);
    }
    for (EventEntry* entry : batch)
        processFighterHpMpSp(*entry);
    announce(head);
}

void EventLinker::processSkillEach(Batch batch)
{
    EventEntry& bureau = *mLastStartBureau;
    const Id activeId = bureau.as<fight::SStartBureau>()->activeFighterInfo.fighterId;
    EventEntry* current = batch.front();
    for (EventEntry* entry : batch) {
        if (const auto* skill = entry->as<fight::SkillEach>()) {
            current = entry;
            entry->active = skill->releaserId == activeId;
            entry->passive = !entry->active;
            (entry->active ? bureau.activeSkillEach : bureau.passiveSkillEach).push_back(entry);
        } else if (entry->as<fight::EndSkill>()) {
            current->endSkill = bureau.endSkill = entry;
        }
    }
}

// The batch of a skill ends with its EndSkill.
void EventLinker::processSkillTo(Batch batch)
{
    EventEntry& head = *batch.front();
    const auto* toSelf = head.as<fight::SkillToSelf>();
    const auto* toTarget = head.as<fight::SkillToTarget>();
    for (EventEntry* entry : batch) {
        if (entry->as<fight::EndSkill>()) {
            head.endSkill = entry;
        } else if (entry->as<fight::Effect>()) {
            processEffect(head, *entry);
        } else if (entry->as<fight::MpCostRate>()) {
            head.mpCostRate = entry;
        } else if (entry->as<fight::AddEffect>()) {
            head.addEffects.push_back(entry);
        } else if (entry->as<fight::RemoveEffect>()) {
            head.removeEffects.push_back(entry);
        } else if (const auto* ban = entry->as<fight::BanSkill>()) {
            if (toTarget && ban->fighterId == toTarget->targetId)
                head.banSkills.push_back(entry);
        } else if (const auto* reset = entry->as<fight::ResetSkillCd>()) {
            if (toSelf && reset->fighterId == toSelf->releaserId)
                head.resetSkillCds.push_back(entry);
        }
    }
    if (toTarget)
        head.targetHpChanges =
            mRules.splitHpChange(toTarget->skillId, toTarget->targetResult.hpChange);
}

void EventLinker::processEffect(EventEntry& head, EventEntry& effect) const
{
    const CEffect* ceffect = mRules.ceffect(effect.as<fight::Effect>()->effectId);
    const int type = ceffect ? ceffect->type : 0;
    if (type != kReboundDamage && type != kReboundDamageDe) {
        head.effects.push_back(&effect);
        return;
    }
    (type == kReboundDamage ? head.reboundEffect22 : head.reboundEffect32) = &effect;
    if (effect.fighterDead)
        head.releaserDead = effect.fighterDead;
}

Vitals& EventLinker::valuesOf(Id fighterId)
{
    const Battler* battler = mData.getFighter(fighterId);
    return battler && battler->active ? mActiveValue : mPassiveValue;
}

template <typename Source>
Vitals EventLinker::show(Id fighterId, const Source& source)
{
    const Battler* battler = mData.getFighter(fighterId);
    if (!battler || !battler->detailInfo)
        return {};
    return valuesOf(fighterId).apply(source, *battler->detailInfo);
}

void EventLinker::processFighterHpMpSp(EventEntry& entry)
{
    const auto rise = [&](Id fighterId, Amount hp, Amount mp) {
        Vitals& values = valuesOf(fighterId);
        entry.display = values = {hp, mp, values.sp};
    };

    if (const auto* bureau = entry.as<fight::SStartBureau>()) {
        mActiveValue = Vitals::of(bureau->activeFighterInfo);
        mPassiveValue = Vitals::of(bureau->passiveFighterInfo);
    } else if (const auto* each = entry.as<fight::SkillEach>()) {
        entry.display = show(each->releaserId, each->result);
    } else if (const auto* toSelf = entry.as<fight::SkillToSelf>()) {
        entry.display = show(toSelf->releaserId, toSelf->result);
    } else if (const auto* toTarget = entry.as<fight::SkillToTarget>()) {
        entry.display = show(toTarget->releaserId, toTarget->releaserResult);
        entry.targetDisplay = show(toTarget->targetId, toTarget->targetResult);
    } else if (const auto* start = entry.as<fight::StartSkill>()) {
        entry.display = show(start->releaserId, *start);
    } else if (const auto* effect = entry.as<fight::Effect>()) {
        entry.display = show(effect->fighterId, *effect);
    } else if (const auto* death = entry.as<fight::FighterDead>()) {
        const auto* kept =
            entry.fighterRevive ? entry.fighterRevive->as<fight::FighterRevive>() : nullptr;
        rise(death->fighterId, kept ? kept->hp : death->revivedHp,
             kept ? kept->mp : death->revivedMp);
    } else if (const auto* revival = entry.as<fight::FighterRevive>()) {
        rise(revival->fighterId, revival->hp, revival->mp);
    }
}

// Ties a fired skill to the round or skill that it interrupts, and tells the scene what it must
// hear of at once.
void EventLinker::announce(EventEntry& head)
{
    if (head.as<fight::BeginRound>()) {
        mLastBeginRound = &head;
        mLastStartSkill = nullptr;
    } else if (head.as<fight::StartSkill>()) {
        mLastStartSkill = &head;
    } else if (const auto* toTarget = head.as<fight::SkillToTarget>()) {
        const int point = triggerPointOf(toTarget->skillId);
        if (point == TP_Skill_Unique) {
            // Before the first round there is only the start of the duel to hold on to.
            EventEntry* anchor = mLastStartSkill   ? mLastStartSkill
                                 : mLastBeginRound ? mLastBeginRound
                                                   : mLastStartBureau;
            anchor->superSkill = &head;
            mScene.playSuperSkill(head, *anchor);
        } else if (point == TP_Skill_Manual) {
            linkManualSkill(head, toTarget->releaserId);
        } else if (mLastStartSkill) {
            mLastStartSkill->attackerSkill = &head;
        }
    } else if (const auto* toSelf = head.as<fight::SkillToSelf>()) {
        if (triggerPointOf(toSelf->skillId) == TP_Skill_Manual)
            linkManualSkill(head, toSelf->releaserId);
    } else if (head.as<fight::SStartBureau>() || head.as<fight::SEndFight>()) {
        mScene.resume();
    }
}

void EventLinker::linkManualSkill(EventEntry& entry, Id releaserId)
{
    if (EventEntry* start = mLastStartSkill) {
        const bool own = start->as<fight::StartSkill>()->releaserId == releaserId;
        (own ? start->attackerManual : start->defenderManual).push_back(&entry);
    } else if (EventEntry* round = mLastBeginRound) {
        (round->manualSkill1 ? round->manualSkill2 : round->manualSkill1) = &entry;
    }
    mScene.playManualSkill(entry);
}

int EventLinker::triggerPointOf(Id skillId) const
{
    const CSkill* cskill = mRules.cskill(skillId);
    return cskill ? cskill->triggerPoint : 0;
}

} // namespace battle
