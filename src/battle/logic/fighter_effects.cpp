// A fighter's statuses and its list of effects.
#include "battle/effect/effect.h"
#include "battle/logic/fight.h"
#include "battle/logic/fighter.h"

namespace battle {
namespace {

// What an emptied slot holds. Detaching writes it instead of erasing the entry, so a loop over the
// slots that is still under way keeps its index and skips no effect.
constexpr Effect* NULL_EFFECT = nullptr;

} // namespace

void Fighter::removeStatus(Status kind, Id adderId)
{
    std::vector<Id>& adders = mStatuses[kind];
    if (const auto found = std::ranges::find(adders, adderId); found != adders.end())
        adders.erase(found);
}

// The slot holds good only until the next insertEffect() or collectEffect(), which move the
// entries. Slot 0 is a find too, so callers test the optional and not the number.
std::optional<std::size_t> Fighter::hasEffect(Id effectId) const
{
    for (std::size_t slot = 0; slot < mEffects.size(); ++slot) {
        if (mEffects[slot] && mEffects[slot]->cfgId() == effectId)
            return slot;
    }
    return std::nullopt;
}

Effect* Fighter::attachedEffect(Id effectId) const
{
    const auto slot = hasEffect(effectId);
    return slot ? mEffects[*slot] : nullptr;
}

Effect* Fighter::statusFirstAdder(Status kind) const
{
    for (const Id adder : mStatuses[kind])
        if (Effect* effect = attachedEffect(adder))
            return effect;
    return nullptr;
}

std::vector<Effect*> Fighter::attachedEffects() const
{
    std::vector<Effect*> live = mEffects;
    std::erase(live, NULL_EFFECT);
    return live;
}

bool Fighter::hasEffectByType(int type) const
{
    return std::ranges::any_of(
        mEffects, [type](const Effect* effect) { return effect && effect->type() == type; });
}

bool Fighter::hasDeBuff() const
{
    return std::ranges::any_of(
        mEffects, [](const Effect* effect) { return effect && effect->cfg().isDeBuff; });
}

bool Fighter::isImmuneTo(Id effectId)
{
    for (const Id adder : getStatusAdders(FST_Immune)) {
        Effect* immunity = attachedEffect(adder);
        if (immunity && immunity->process(effectId) == 1)
            return true;
    }
    return false;
}

bool Fighter::attachEffect(Effect& effect)
{
    if (isImmuneTo(effect.cfgId()))
        return false;
    // False is kept for immunity. An effect that refuses the fighter gets no place in the list,
    // yet the answer is true.
    if (!effect.attach(*this))
        return true;

    // A second release of an id takes the first one's place, and no record tells of it.
    if (const auto slot = hasEffect(effect.cfgId())) {
        effect.overlay(*mEffects[*slot]);
        mEffects[*slot]->detach();
        mEffects[*slot] = &effect;
    } else {
        insertEffect(effect);
    }
    return true;
}

// Keeps the list in ascending priority and equals in order of arrival, because only a strictly
// higher priority counts as later: with 1, 3 and 5 held, a new 3 goes in before the 5.
void Fighter::insertEffect(Effect& effect)
{
    const auto later = std::ranges::find_if(
        mEffects, [&](const Effect* held) { return held && held->priority() > effect.priority(); });
    mEffects.insert(later, &effect);
}

// The slot must be filled. It is emptied only after detach(), so meanwhile the effect is still
// found by its id, which is why detachEffectWithId() tests isDetaching().
void Fighter::detachSlot(std::size_t slot)
{
    Effect& effect = *mEffects[slot];
    effect.detach();
    mEffects[slot] = NULL_EFFECT;
    mFight.sendProto(fight::RemoveEffect{.fighterId = id(), .effectId = effect.cfgId()});
}

bool Fighter::detachEffectWithId(Id effectId)
{
    const auto slot = hasEffect(effectId);
    // A chain of links that leads back to an effect on its way out ends there.
    if (!slot || mEffects[*slot]->isDetaching())
        return false;
    detachSlot(*slot);
    return true;
}

void Fighter::detachEffectWithType(std::span<const int> types, double count)
{
    // The count is tested after a detach, not before, so a count of 1.5 takes two matching
    // effects.
    for (std::size_t slot = 0; slot < mEffects.size(); ++slot) {
        if (!mEffects[slot] || std::ranges::count(types, mEffects[slot]->type()) == 0)
            continue;
        detachSlot(slot);
        if (--count <= 0)
            return;
    }
}

// Nothing moves when the receiver already holds the id. The receiver's immunity is not asked.
void Fighter::transferEffect(Id effectId)
{
    Fighter& receiver = counter();
    const auto slot = hasEffect(effectId);
    if (!slot || receiver.attachedEffect(effectId))
        return;

    Effect& effect = *mEffects[*slot];
    // Emptied before detach(), the other way round from detachSlot(): while the effect lets go,
    // this fighter no longer finds it by id.
    mEffects[*slot] = NULL_EFFECT;
    effect.detach();
    // It takes its place even when it refuses the new holder, and then does nothing there.
    effect.attach(receiver);
    receiver.insertEffect(effect);
    mFight.sendProto(fight::RemoveEffect{.fighterId = id(), .effectId = effectId});
    mFight.sendProto(fight::AddEffect{.fighterId = receiver.id(), .effectId = effectId});
}

// Passes the damage through the effects in list order, each seeing what the ones before it left,
// rounded down: 100.9 goes in as 100, and an answer of 50.5 reaches the next effect as 50. No
// answer leaves the value alone.
double Fighter::runDamageHooks(double value, Id skillId, Id effectId)
{
    Damage damage{.value = std::floor(value), .skillId = skillId, .effectId = effectId};
    for (std::size_t slot = 0; slot < mEffects.size(); ++slot) {
        Effect* effect = mEffects[slot];
        // An effect never sees its own damage.
        if (!effect || (!damage.bySkill() && effect->cfgId() == effectId))
            continue;
        if (const auto changed = effect->onDamage(damage))
            damage.value = std::floor(*changed);
    }
    return damage.value;
}

void Fighter::effectOnTime(int delta)
{
    for (std::size_t slot = 0; slot < mEffects.size(); ++slot) {
        if (!mEffects[slot])
            continue;
        mEffects[slot]->onTime(delta);
        if (mFight.bureauOver())
            return;
    }
}

void Fighter::processEffect(int point)
{
    for (std::size_t slot = 0; slot < mEffects.size(); ++slot) {
        if (!mEffects[slot] || mEffects[slot]->cfg().processPoint != point)
            continue;
        mEffects[slot]->process(point);
        if (hp <= 0 || counter().hp <= 0)
            return;
    }
}

void Fighter::collectEffect()
{
    // Between rounds nothing walks the list, so the empty slots can go.
    std::erase(mEffects, NULL_EFFECT);
    mBoundStartEffects.clear();
    mBoundStartEffectIndex = 0;
    // No null test is needed after the erase above. Ids are kept rather than pointers, so an
    // effect that goes before its turn is simply not found.
    for (const Effect* effect : mEffects) {
        if (effect->cfg().processPoint == TP_Effect_RoundStart)
            mBoundStartEffects.push_back(effect->cfgId());
    }
}

// Runs one effect per call, and true means that one has run. The index moves on before process(),
// so no entry is taken twice.
bool Fighter::nextBoundStartEffect()
{
    while (mBoundStartEffectIndex < mBoundStartEffects.size()) {
        if (Effect* effect = attachedEffect(mBoundStartEffects[mBoundStartEffectIndex++])) {
            effect->process(TP_Effect_RoundStart);
            return true;
        }
    }
    return false;
}

} // namespace battle
