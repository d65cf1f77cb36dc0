// What fighters, skills and effects ask of their fight: damage, healing, deaths and failures.
#include "base/log.h"
#include "battle/effect/effect.h"
#include "battle/logic/fight.h"

namespace battle {
namespace {

constexpr std::size_t kEventsPerBlock = 64;
// A free revival and a poison that strikes at each death would call each other for ever.
constexpr int kMaxNestedDeaths = 500;

} // namespace

// A block that has room for one more event without moving the others.
std::vector<fight::Event>& Fight::eventBlock()
{
    if (!mEventBlock || mEventBlock->size() == kEventsPerBlock) {
        mEventBlock = std::make_shared<std::vector<fight::Event>>();
        mEventBlock->reserve(kEventsPerBlock);
    }
    return *mEventBlock;
}

Fighter* Fight::getFighter(Id fighterId) const
{
    for (Fighter* fighter : {activeFighter(), passiveFighter()}) {
        if (fighter && fighter->id() == fighterId)
            return fighter;
    }
    return nullptr;
}

Fighter& Fight::oppositeFighter(const Fighter& fighter) const
{
    return &fighter == activeFighter() ? *mPassiveFighter : *mActiveFighter;
}

Effect* Fight::keep(std::unique_ptr<Effect> effect)
{
    return effect ? mEffects.emplace_back(std::move(effect)).get() : nullptr;
}

double Fight::effectDamage(const CEffect& source, Fighter& fighter, double value)
{
    if (fighter.hp <= 0)
        return 0;
    const double damage = fighter.effectDamage(value, source.id);
    const double spGain = source.spGet > 0 ? fighter.gainSp(source.spGet) : 0;
    sendProto(fight::Effect{.fighterId = fighter.id(),
                            .effectId = source.id,
                            .hpChange = toAmount(-damage),
                            .spChange = toAmount(spGain)});
    if (fighter.hp <= 0)
        fighterOnDead(fighter, source.id);
    return damage;
}

// The record carries the value asked for, not the part of it that fitted.
void Fight::effectChangeHp(Id effectId, Fighter& fighter, double value)
{
    fighter.hp += value;
    if (effectId > 0) {
        sendProto(fight::Effect{
            .fighterId = fighter.id(), .effectId = effectId, .hpChange = toAmount(value)});
    }
    if (value >= 0 && fighter.hp >= fighter.hpMax)
        fighter.hp = fighter.hpMax;
}

void Fight::fighterOnDead(Fighter& fighter, Id reason)
{
    fight::FighterDead record{.fighterId = fighter.id(), .reason = reason};
    fighter.hp = 0;
    if (++mNestedDeaths <= kMaxNestedDeaths)
        fighter.processEffect(TP_Effect_Deaded);
    else
        alertBattle(fmt::format("fighter {} dies and rises without end", fighter.id()));
    --mNestedDeaths;
    if (fighter.hp > 0) {
        record.revivedHp = toAmount(fighter.hp);
        record.revivedMp = toAmount(fighter.mp);
    } else {
        mBureauOver = true;
        if (!mBureauLoser)
            mBureauLoser = &fighter;
    }
    sendProto(record);
}

// The passive fighter stays in, unless only the active one holds a revival.
void Fight::settleDoubleKnockOut()
{
    const bool activeStays = mActiveFighter->hasEffectByType(EffectType_Revive) &&
                             !mPassiveFighter->hasEffectByType(EffectType_Revive);
    Fighter& kept = activeStays ? *mActiveFighter : *mPassiveFighter;
    mBureauOver = true;
    mBureauLoser = &kept.counter();
    kept.hp = std::floor(kept.hpMax * 0.1);
    sendProto(fight::FighterRevive{
        .fighterId = kept.id(), .hp = toAmount(kept.hp), .mp = toAmount(kept.mp)});
}

void Fight::reportError(const std::string& what) const
{
    logWarning("fight {}: {}", mFightId, what);
}

void Fight::alertBattle(const std::string& why)
{
    if (mAlerted)
        return;
    mAlerted = true;
    logError("fight {} cannot go on: {}", mFightId, why);
    mHost.alertBattle();
}

} // namespace battle
