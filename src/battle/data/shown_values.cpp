/*
 * Prepares a list of fight events for display in two stages. First, deaths are tied to their
 * causes and revivals to their deaths by pointers set on the earlier entry. Then one running set
 * of values for each side is carried through the list, and a snapshot is written on the entries
 * that change it. The second stage reads the links of the first, so all linking must be done
 * before it starts.
 */
#include "battle/data/shown_values.h"

namespace battle {
namespace {

constexpr int kReboundDamage = 22;
constexpr int kReboundDamageDe = 32;

void linkDeath(Entries earlier, EventEntry& entry, const fight::FighterDead& death)
{
    // The search runs backwards so that the latest match wins when the same skill or effect has
    // struck this fighter before. The reason may be a skill id or an effect id, so both kinds of
    // record are compared. Without a match the death stays unlinked.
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

void linkRevival(Entries earlier, EventEntry& entry, const fight::FighterRevive& revival)
{
    for (auto at = earlier.rbegin(); at != earlier.rend(); ++at) {
        const auto* death = (*at)->as<fight::FighterDead>();
        if (death && death->fighterId == revival.fighterId) {
            (*at)->fighterRevive = &entry;
            return;
        }
    }
}

} // namespace

void processFighterDead(Entries entries)
{
    // Only the entries before the current one are searched, so a link points forward in the list.
    // The entries must keep their addresses, since plain pointers to them are stored.
    for (std::size_t at = 0; at < entries.size(); ++at) {
        EventEntry& entry = *entries[at];
        if (const auto* death = entry.as<fight::FighterDead>())
            linkDeath(entries.first(at), entry, *death);
        else if (const auto* revival = entry.as<fight::FighterRevive>())
            linkRevival(entries.first(at), entry, *revival);
    }
}

// The entry must hold an effect record, as the result of `as` is used unchecked. An effect that
// the rules do not know counts as type 0 and joins the ordinary list. The head has one place for
// each rebound type, so a later one of the same type replaces the earlier.
void processEffect(const Rulebook& rules, EventEntry& head, EventEntry& effect)
{
    const CEffect* ceffect = rules.ceffect(effect.as<fight::Effect>()->effectId);
    const int type = ceffect ? ceffect->type : 0;
    if (type != kReboundDamage && type != kReboundDamageDe) {
        head.effects.push_back(&effect);
        return;
    }
    (type == kReboundDamage ? head.reboundEffect22 : head.reboundEffect32) = &effect;
    if (effect.fighterDead)
        head.releaserDead = effect.fighterDead;
}

Vitals& ShownValues::valuesOf(Id fighterId)
{
    const Battler* battler = mData.getFighter(fighterId);
    return battler && battler->active ? mActiveValue : mPassiveValue;
}

// Changes the running values and returns a copy of them. Without the fighter's details there are
// no maxima to hold the values within, so the entry gets zeros and the running values stay as they
// are.
template <typename Source>
Vitals ShownValues::show(Id fighterId, const Source& source)
{
    const Battler* battler = mData.getFighter(fighterId);
    if (!battler || !battler->detailInfo)
        return {};
    return valuesOf(fighterId).changeValue(source, *battler->detailInfo);
}

void ShownValues::processFighterHpMpSp(EventEntry& entry)
{
    // Sets hit points and mana outright instead of adding a change, and carries rage over.
    const auto rise = [&](Id fighterId, Amount hp, Amount mp) {
        Vitals& values = valuesOf(fighterId);
        entry.display = values = {hp, mp, values.sp};
    };

    if (const auto* bureau = entry.as<fight::SStartBureau>()) {
        // A new duel replaces both running sets, so nothing carries over except what its message
        // brings. The entry itself gets no display values.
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
        // A death already shows the values after revival: those of the linked revival if there is
        // one, else those in the death record. The revival entry later sets its own figures again,
        // so coming to both does not add them twice.
        const auto* kept =
            entry.fighterRevive ? entry.fighterRevive->as<fight::FighterRevive>() : nullptr;
        rise(death->fighterId, kept ? kept->hp : death->revivedHp,
             kept ? kept->mp : death->revivedMp);
    } else if (const auto* revival = entry.as<fight::FighterRevive>()) {
        rise(revival->fighterId, revival->hp, revival->mp);
    }
}

} // namespace battle
