/*
 * Replays a duel's reported events into the values of both fighters and a loser. follow passes
 * each record to the overload of on for its type, and these share the side numbers 0 and 1, the
 * pending hit and the mark of a running skill. A skill's damage is held back from its
 * SkillToTarget until EndSkill, so records must be followed in the order in which they were sent.
 */
#include "battle/referee/bureau_watch.h"

namespace battle {

BureauWatch::BureauWatch(const fight::SStartBureau& start)
    : mStart(start),
      mVitals{Vitals::of(start.activeFighterInfo), Vitals::of(start.passiveFighterInfo)}
{
}

void BureauWatch::follow(const fight::Event& event)
{
    // What arrives before the first record of a duel is the tail of the duel before it. That may
    // hold rounds without an attacker, with which no duel begins.
    const auto* skillEach = std::get_if<fight::SkillEach>(&event);
    const auto* round = std::get_if<fight::BeginRound>(&event);
    mOpened = mOpened || (round && round->attackerId != 0) ||
              (skillEach && sideOf(skillEach->releaserId));
    // Overload resolution prefers the exact record types; the empty template takes the others.
    if (mOpened)
        std::visit([this](const auto& record) { on(record); }, event);
}

std::optional<fight::FightResult> BureauWatch::result() const
{
    // A death inside a skill may still turn out to be half of a double knock-out.
    if (!mLoser || mInSkill)
        return std::nullopt;
    return *mLoser == 0 ? fight::FIGHT_RESULT_ACTIVE_LOSE : fight::FIGHT_RESULT_ACTIVE_WIN;
}

std::optional<int> BureauWatch::sideOf(Id fighterId) const
{
    if (fighterId == mStart.activeFighterInfo.fighterId)
        return 0;
    if (fighterId == mStart.passiveFighterInfo.fighterId)
        return 1;
    return std::nullopt;
}

template <typename Source>
void BureauWatch::change(Id fighterId, const Source& source)
{
    // A fighter who is not in this duel is ignored.
    if (const auto side = sideOf(fighterId))
        mVitals[*side].changeValue(source,
                                   *side ? mStart.passiveFighterInfo : mStart.activeFighterInfo);
}

void BureauWatch::on(const fight::SkillEach&)
{
    mInSkill = true;
}

void BureauWatch::on(const fight::StartSkill& record)
{
    change(record.releaserId, record);
}

void BureauWatch::on(const fight::SkillToSelf& record)
{
    mInSkill = true;
    change(record.releaserId, record.result);
}

void BureauWatch::on(const fight::SkillToTarget& record)
{
    mInSkill = true;
    const fight::Change& hit = record.targetResult;
    change(record.releaserId, record.releaserResult);
    // Only mana and the third value change now. A hit of -300 waits in mPendingHit, so the effects
    // reported in between work on the hit points from before it.
    change(record.targetId, fight::Change{.mpChange = hit.mpChange, .spChange = hit.spChange});
    mPendingHit = {record.skillId, record.targetId, hit.hpChange};
}

void BureauWatch::on(const fight::EndSkill&)
{
    mInSkill = false;
    // When no hit is pending, this asks for a change of 0 on fighter 0 and alters nothing.
    change(mPendingHit.targetId, fight::Change{.hpChange = mPendingHit.hpChange});
    mPendingHit = {};
}

void BureauWatch::on(const fight::Effect& record)
{
    change(record.fighterId, record);
}

void BureauWatch::on(const fight::FighterDead& record)
{
    const auto side = sideOf(record.fighterId);
    if (!side)
        return;
    // The killing skill's damage is already accounted for by this death. Left pending, a hit of
    // -300 would be taken at EndSkill from the 200 points with which a fighter has just revived.
    if (record.fighterId == mPendingHit.targetId && record.reason == mPendingHit.skillId)
        mPendingHit = {};
    mVitals[*side].hp = record.revivedHp;
    if (record.revivedHp > 0)
        mVitals[*side].mp = record.revivedMp;
    else if (!mLoser)
        mLoser = side;
}

void BureauWatch::on(const fight::FighterRevive& record)
{
    if (const auto side = sideOf(record.fighterId)) {
        mVitals[*side].hp = record.hp;
        mVitals[*side].mp = record.mp;
        // Whoever is revived by this record wins, even if named the loser before: for side 1 the
        // loser becomes 1 - 1 = 0.
        mLoser = 1 - *side;
    }
}

void BureauWatch::on(const fight::TimeOver&)
{
    // A death that was reported earlier outweighs the time-out.
    if (!mLoser)
        mLoser = 0;
}

} // namespace battle
