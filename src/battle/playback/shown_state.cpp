/*
 * Keeps the two copied battlers and the stage in step with a duel's entries, whether these are
 * played, skipped or shown again. An entry given to process is sorted by its kind; bans, effects,
 * values and mana cost rates must then pass isNews, which compares the entry's index with the one
 * in mLatest. The bars take another path: getHpMpSp reads back through the fight's list, and the
 * stage does its own check by index. startBureau has to come before the rest, since it fills the
 * battlers and empties mLatest.
 */
#include "battle/playback/shown_state.h"

namespace battle {
namespace {

constexpr int kBurning = 11;
constexpr int kFullRate = 10000;

// What the entry says of the fighter's values, if anything.
std::optional<Vitals> valuesOn(const EventEntry& entry, Id fighterId)
{
    if (const auto* bureau = entry.as<fight::SStartBureau>()) {
        for (const auto* detail : {&bureau->activeFighterInfo, &bureau->passiveFighterInfo}) {
            if (detail->fighterId == fighterId)
                return Vitals::of(*detail);
        }
    } else if (entry.as<fight::Effect>() || entry.as<fight::FighterDead>() ||
               entry.as<fight::FighterRevive>()) {
        // These records speak for the fighter they act on, so the releaser is not asked and the
        // chain ends here even when the ids differ.
        if (entry.fighterId() == fighterId)
            return entry.display;
    } else if (!entry.as<fight::EndSkill>() && entry.releaserId() == fighterId && fighterId != 0) {
        // An EndSkill is passed over, so a search backwards goes on to an older entry. The test
        // for 0 keeps a query for fighter 0 from matching an entry whose releaser is 0.
        return entry.display;
    } else if (const auto* hit = entry.as<fight::SkillToTarget>()) {
        // The releaser was answered by the branch above, so only the target is left to look for,
        // and its values are kept apart in targetDisplay.
        if (hit->targetId == fighterId)
            return entry.targetDisplay;
    }
    return std::nullopt;
}

} // namespace

ShownState::ShownState(FightData& data, const Rulebook& rules, Stage& stage)
    : mData(data), mRules(rules), mStage(stage)
{
}

void ShownState::startBureau(const EventEntry& bureau, const Battler& active,
                             const Battler& passive)
{
    const auto& start = *bureau.as<fight::SStartBureau>();
    mActiveFighter = active;
    mPassiveFighter = passive;
    mActiveFighter.initDetailInfo(start.activeFighterInfo, mRules);
    mPassiveFighter.initDetailInfo(start.passiveFighterInfo, mRules);
    // Indices of the duel shown before would otherwise turn away entries of this one that stand at
    // the same or a lower index. It must happen before updateFighter below, which already asks
    // isNews.
    mLatest.clear();
    for (Battler* battler : {&mActiveFighter, &mPassiveFighter}) {
        battler->resetSkillInfo();
        // The copied battler may carry a rate from a duel that is further ahead; the full rate
        // holds until an MpCostRate entry sets another.
        battler->setMpCostRate(kFullRate);
    }
    updateFighter(bureau);
}

bool ShownState::isLeft(Id fighterId) const
{
    const Battler* battler = mData.getFighter(fighterId);
    return battler && battler->active;
}

bool ShownState::isNews(Aspect aspect, bool left, Id id, int index)
{
    // A missing key starts at 0, so an index must be at least 1 to count. If 5 has been
    // remembered, 3 and a second 5 are refused, while 7 is accepted and replaces it.
    int& latest = mLatest[{aspect, left, id}];
    if (index <= latest)
        return false;
    latest = index;
    return true;
}

void ShownState::updateFighter(const EventEntry& entry)
{
    for (Battler* battler : {&mActiveFighter, &mPassiveFighter}) {
        const auto values = valuesOn(entry, battler->pubInfo.fighterId);
        // The values are tested first, so that an entry which says nothing of this fighter does
        // not claim the index and shut out an earlier one that does. Hit points, mana and the
        // third value are replaced together, hence one key per side with id 0.
        if (values && isNews(Aspect::Values, battler->active, 0, entry.index))
            battler->shown = values;
    }
}

void ShownState::showValues(const Vitals& values, bool left, int index)
{
    // No isNews here: the bars themselves drop a value when they already show that of a later
    // entry.
    mStage.hpChange(values.hp, left, index);
    mStage.mpChange(values.mp, left, index);
    mStage.spChange(values.sp, left, index);
}

void ShownState::showValuesAt(int index)
{
    // The values are looked up in the list instead of taken from battler->shown, which may already
    // hold those of a later entry.
    for (const Battler* battler : {&mActiveFighter, &mPassiveFighter})
        showValues(getHpMpSp(battler->pubInfo.fighterId, index), battler->active, index);
}

void ShownState::showFallenAt(int index)
{
    for (const Battler* battler : {&mActiveFighter, &mPassiveFighter}) {
        if (getHpMpSp(battler->pubInfo.fighterId, index).hp <= 0)
            mStage.layDown(battler->active);
    }
}

Vitals ShownState::getHpMpSp(Id fighterId, int index) const
{
    // Indices count from 1, so entry 7 lies in slot 6, and the search goes on to slots 5, 4 and so
    // on until one names the fighter. An index outside the list is not clamped: the loop is
    // skipped and default values come back.
    for (; index >= 1 && index <= std::ssize(mData.fightProto); --index) {
        if (const auto values = valuesOn(mData.fightProto[index - 1], fighterId))
            return *values;
    }
    return {};
}

void ShownState::process(const EventEntry::List& entries)
{
    for (EventEntry* entry : entries)
        process(entry);
}

void ShownState::process(EventEntry* entry)
{
    if (!entry)
        return;
    const bool left = isLeft(entry->fighterId());
    if (const auto* added = entry->as<fight::AddEffect>()) {
        setEffect(added->effectId, left, true, entry->index);
    } else if (const auto* removed = entry->as<fight::RemoveEffect>()) {
        setEffect(removed->effectId, left, false, entry->index);
    } else if (entry->as<fight::BanSkill>() || entry->as<fight::UnbanSkill>()) {
        // as gives null for an UnbanSkill, which turns into false and so lifts the ban.
        setBan(*entry, entry->as<fight::BanSkill>());
    } else if (entry->as<fight::ResetSkillCd>()) {
        // This reset does not go through isNews; the played mark alone keeps a repeated entry from
        // wiping a cooldown that has begun since.
        if (!entry->played)
            fighter(left)->resetSkillCd(entry->skillId());
    } else if (const auto* cost = entry->as<fight::MpCostRate>()) {
        if (isNews(Aspect::MpCostRate, left, 0, entry->index))
            fighter(left)->setMpCostRate(cost->rate);
    } else {
        updateFighter(*entry);
        processAddedEffects(*entry);
    }
    // Set only after the branches, because the cooldown reset above reads it.
    entry->played = true;
}

void ShownState::setBan(const EventEntry& entry, bool banned)
{
    const bool left = isLeft(entry.fighterId());
    // Ban and unban share one key per skill. If the unban at index 9 is applied before the ban at
    // index 4, the ban is refused and the skill stays free.
    if (isNews(Aspect::Ban, left, entry.skillId(), entry.index))
        fighter(left)->setSkillBanned(entry.skillId(), banned);
}

void ShownState::setEffect(Id effectId, bool left, bool held, int index)
{
    // Gain and loss of an effect share one key too, so a late gain cannot bring back a loop that a
    // later entry has removed.
    if (!isNews(Aspect::Effect, left, effectId, index))
        return;
    if (!held)
        mStage.removeEffectCA(effectId, left);
    else if (const AnimationPtr loop = mStage.add(Cue::createEffectCA, left, effectId))
        loop->play({});
}

void ShownState::processAddedEffects(const EventEntry& skill)
{
    const bool left = isLeft(skill.releaserId());
    const auto add = [&](const fight::Change& change, bool side) {
        for (const Id effectId : change.addedEffects)
            setEffect(effectId, side, true, skill.index);
    };
    if (const auto* each = skill.as<fight::SkillEach>()) {
        processDuelStartEffects(*each, skill.index);
    } else if (const auto* toSelf = skill.as<fight::SkillToSelf>()) {
        add(toSelf->result, left);
    } else if (const auto* toTarget = skill.as<fight::SkillToTarget>()) {
        add(toTarget->releaserResult, left);
        // The target's side is taken as the opposite of the releaser's, without looking up
        // targetId.
        add(toTarget->targetResult, !left);
    }
}

// The record has one list for both fighters; only the skill's row tells who holds which.
void ShownState::processDuelStartEffects(const fight::SkillEach& skill, int index)
{
    const CSkill* cskill = mRules.cskill(skill.skillId);
    for (const Id effectId : skill.result.addedEffects) {
        // Without a row, or with a skill aimed at its own releaser, each effect stays with the
        // releaser.
        const bool onOpponent =
            cskill && !cskill->aimsAtSelf() &&
            std::ranges::count(cskill->listTargetEffect, effectId, &CEffect::id);
        // The comparison flips the side only for an opponent's effect: a left releaser gives true
        // != true, which is the right side, and a right releaser gives false != true, the left.
        setEffect(effectId, isLeft(skill.releaserId) != onOpponent, true, index);
    }
}

void ShownState::processEffects(const EventEntry::List& effects)
{
    for (EventEntry* entry : effects) {
        // The list must hold Effect entries and no null: process would accept others, but the two
        // calls after it dereference the entry and its Effect record.
        process(entry);
        showValues(entry->display, isLeft(entry->fighterId()), entry->index);
        floatNumbers(*entry->as<fight::Effect>());
    }
}

void ShownState::floatNumbers(const fight::Effect& effect)
{
    const bool left = isLeft(effect.fighterId);
    const CEffect* ceffect = mRules.ceffect(effect.effectId);
    // An effect without a row in the tables falls to the ordinary number.
    if (ceffect && ceffect->type == kBurning)
        mStage.playBurnHpCA(effect.hpChange, left);
    else
        mStage.playEffectHpCA(effect.hpChange, left);
    mStage.playMpCA(effect.mpChange, left);
    mStage.playSpCA(effect.spChange, left);
}

} // namespace battle
