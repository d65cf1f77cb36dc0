/*
 * Stores each batch of fight events in the fight data and links the entries to one another, so
 * that the scene can find what belongs together. The first entry of a batch decides how the batch
 * is read. Links within the batch come first, then the shown values, and last the ties to earlier
 * batches and the calls to the scene. Those ties rest on three remembered entries: the latest duel
 * start, round start and skill start.
 */
#include "battle/exchange/event_linker.h"

#include "base/log.h"

namespace battle {

EventLinker::EventLinker(const Rulebook& rules, FightData& data, LiveScene& scene)
    : mRules(rules), mData(data), mScene(scene), mValues(data)
{
}

// The batch must not be empty, since its front is read without a test.
void EventLinker::displayProtoCallback(std::span<const EventEntry::Record> records)
{
    EventEntry::List batch;
    for (const EventEntry::Record& record : records) {
        // The batch and the mLast pointers keep addresses of stored entries, so adding an entry
        // must not move the earlier ones.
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
        mValues.processFighterHpMpSp(*entry);
    // Comes last, because the scene may play the head at once and needs its links and values.
    announce(head);
}

void EventLinker::processSkillEach(Entries batch)
{
    EventEntry& bureau = *mLastStartBureau;
    const Id activeId = bureau.as<fight::SStartBureau>()->activeFighterInfo.fighterId;
    // An EndSkill goes to the nearest SkillEach before it. For S1 E1 S2 E2, S1 gets E1, S2 gets
    // E2, and the duel start keeps E2, the last.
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
void EventLinker::processSkillTo(Entries batch)
{
    EventEntry& head = *batch.front();
    const auto* toSelf = head.as<fight::SkillToSelf>();
    const auto* toTarget = head.as<fight::SkillToTarget>();
    for (EventEntry* entry : batch) {
        if (entry->as<fight::EndSkill>()) {
            head.endSkill = entry;
        } else if (entry->as<fight::Effect>()) {
            processEffect(mRules, head, *entry);
        } else if (entry->as<fight::MpCostRate>()) {
            head.mpCostRate = entry;
        } else if (entry->as<fight::AddEffect>()) {
            head.addEffects.push_back(entry);
        } else if (entry->as<fight::RemoveEffect>()) {
            head.removeEffects.push_back(entry);
        } else if (const auto* ban = entry->as<fight::BanSkill>()) {
            // A ban on someone other than the skill's target is not linked; a reset below must
            // likewise concern the releaser of a skill on itself.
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

// Ties a fired skill to the round or skill that it interrupts, and tells the scene what it must
// hear of at once.
void EventLinker::announce(EventEntry& head)
{
    if (head.as<fight::BeginRound>()) {
        mLastBeginRound = &head;
        // A manual or unique skill fired between a round start and the next StartSkill then ties
        // to the round, not to a skill of the round before.
        mLastStartSkill = nullptr;
    } else if (head.as<fight::StartSkill>()) {
        mLastStartSkill = &head;
    } else if (const auto* toTarget = head.as<fight::SkillToTarget>()) {
        const int point = mRules.triggerPointOf(toTarget->skillId);
        if (point == TP_Skill_Unique) {
            // Before the first round there is only the start of the duel to hold on to.
            EventEntry* anchor = mLastStartSkill   ? mLastStartSkill
                                 : mLastBeginRound ? mLastBeginRound
                                                   : mLastStartBureau;
            anchor->superSkill = &head;
            mScene.playSuperSkill(head);
        } else if (point == TP_Skill_Manual) {
            linkManualSkill(head, toTarget->releaserId);
        } else if (mLastStartSkill) {
            mLastStartSkill->attackerSkill = &head;
        }
    } else if (const auto* toSelf = head.as<fight::SkillToSelf>()) {
        if (mRules.triggerPointOf(toSelf->skillId) == TP_Skill_Manual)
            linkManualSkill(head, toSelf->releaserId);
    } else if (head.as<fight::SStartBureau>() || head.as<fight::SEndFight>()) {
        mScene.resume();
    }
}

void EventLinker::linkManualSkill(EventEntry& entry, Id releaserId)
{
    if (EventEntry* start = mLastStartSkill) {
        // If fighter 1 started the skill and fighter 2 releases a manual one, it goes to
        // defenderManual.
        const bool own = start->as<fight::StartSkill>()->releaserId == releaserId;
        (own ? start->attackerManual : start->defenderManual).push_back(&entry);
    } else if (EventEntry* round = mLastBeginRound) {
        round->manualSkills.push_back(&entry);
    }
    // Played even when there is neither a skill nor a round to tie it to.
    mScene.playManualSkill(entry);
}

} // namespace battle
