// A fighter's figures, formulas, damage and skills. Its effect list is in fighter_effects.cpp.
#include "battle/logic/fighter.h"

#include "base/log.h"
#include "battle/effect/effect.h"
#include "battle/logic/fight.h"
#include "battle/logic/skill_to.h"

namespace battle {
namespace {

// Holds a fighter's figures and turns them into formula parameters, attack values, hp loss and
// skill choices. initInfo fills the figures and the skill list before anything else is of use.
// Formulas see the figures of both fighters, this one's own and the opponent's, and attack draws
// take numbers from the fighter's own queue. Damage goes through the effects' hooks before hp
// falls; skillDamage then reports a death itself, while effectDamage leaves that to the fight.
template <typename Set>
void offerParams(const Fighter& fighter, Set set)
{
    set(Param::hp, fighter.hp);
    set(Param::mp, fighter.mp);
    set(Param::sp, fighter.sp);
    set(Param::hpMax, fighter.hpMax);
    set(Param::mpMax, fighter.mpMax);
    set(Param::spMax, fighter.spMax);
    set(Param::hit, fighter.getHit());
    set(Param::evade, fighter.getEvade());
    set(Param::attack, fighter.attackLow);
    set(Param::defence, fighter.getDefence());
    set(Param::critical, fighter.getCritical());
    set(Param::tenacity, fighter.getTenacity());
    set(Param::velocity, fighter.velocity);
    set(Param::deDefence, fighter.deDefence);
    set(Param::modelLevel, fighter.modelLevel);
}

} // namespace

void Fighter::initInfo(const fight::FighterPublic& pubInfo, const fight::FighterDetail& detailInfo)
{
    fighterId = pubInfo.fighterId;
    modelLevel = pubInfo.modelInfo.modelLevel;
    hp = detailInfo.hp;
    hpMax = detailInfo.hpMax;
    mp = detailInfo.mp;
    mpMax = detailInfo.mpMax;
    sp = detailInfo.sp;
    spMax = detailInfo.spMax;
    velocity = detailInfo.velocity;
    attackLow = detailInfo.attackLow;
    attackHigh = detailInfo.attackHigh;
    defence = detailInfo.defence;
    deDefence = detailInfo.deDefence;
    hit = detailInfo.hit;
    evade = detailInfo.evade;
    critical = detailInfo.critical;
    tenacity = detailInfo.tenacity;

    const Id monsterId = pubInfo.monsterIdOrType;
    if (monsterId != 0 && !rules().hasMonster(monsterId))
        mFight.reportError(fmt::format("fighter {} is the unknown monster {}", id(), monsterId));

    // Carried order is kept because it carries meaning: pickSkill takes the first ready match, and
    // normalAttackSkill takes the last entry. An unknown skill is reported and left out.
    mSkills.reserve(detailInfo.carriedSkill.size());
    for (const Id skillId : detailInfo.carriedSkill) {
        const CSkill* cskill = rules().cskill(skillId);
        if (!cskill) {
            mFight.reportError(
                fmt::format("fighter {} carries the unknown skill {}", id(), skillId));
            continue;
        }
        const CSkillAi* ai =
            cskill->isCommanded() ? &rules().getCSkillAi(monsterId, skillId) : nullptr;
        mSkills.emplace_back(*this, *cskill, ai);
    }
    // These pointers lead into mSkills, so they are gathered only once it is complete; a later
    // insertion could leave them dangling.
    for (const int triggerPoint : {TP_Skill_Unique, TP_Skill_Manual}) {
        for (Skill& skill : mSkills) {
            if (skill.cskill().triggerPoint == triggerPoint)
                mAiSkills.push_back(&skill);
        }
    }
}

const Rulebook& Fighter::rules() const
{
    return mFight.rules();
}

Fighter& Fighter::counter() const
{
    return mFight.oppositeFighter(*this);
}

double Fighter::getRandNum(fight::RandType type)
{
    // Tested for equality before the take, so a draining queue asks once as it passes the mark,
    // not again at each lower size.
    if (mRandNumMap.size(type) == NumberQueues::kRefillMark)
        mFight.host().requestNumbers({.randType = type, .fighter = id()});
    if (const auto number = mRandNumMap.take(type))
        return *number;
    // The alert stops the fight, but the current step still runs to its end, so the caller gets a
    // usable 0.
    mFight.alertBattle(
        fmt::format("fighter {} has no {} number left", id(), protocols::nameOf(type)));
    return 0;
}

// With bounds 100 and 150 and a drawn 20, the modifier receives 120. Equal bounds consume no
// number.
double Fighter::getAttack()
{
    double attack = attackLow;
    if (attackLow != attackHigh)
        attack = std::min(attackLow, attackHigh) + getRandNum(fight::RandAttack);
    return attackModifier.exact(attack);
}

FormulaParams Fighter::getAttackParam() const
{
    FormulaParams params;
    offerParams(*this, [&](Param name, double value) { params.set(name, value); });
    offerParams(counter(), [&](Param name, double value) { params.setOpponent(name, value); });
    return params;
}

std::optional<double> Fighter::parseFormula(const Formula& formula) const
{
    // Most formulas of effects are plain numbers.
    if (!formula.namesParams())
        return formula.evaluate({});
    // Attack stands for attackLow on both sides here, so evaluating an effect's formula uses up no
    // random numbers.
    return formula.evaluate(getAttackParam());
}

std::optional<double> Fighter::parseDamageFormula(const Formula& formula)
{
    // Both attack values are drawn whether or not the formula names them.
    FormulaParams params = getAttackParam();
    // Replaces the attackLow values that getAttackParam put in.
    params.set(Param::attack, getAttack());
    params.setOpponent(Param::attack, counter().getAttack());
    return formula.evaluate(params);
}

double Fighter::parseFormulaForTime(const Formula& formula, bool isDebuf, double high) const
{
    // A formula without a result counts as 0. The limit applies before the reducers do.
    double time = holdWithin(parseFormula(formula).value_or(0), high);
    if (isDebuf) {
        // Reducers multiply instead of adding up: two factors of 0.5 turn 4000 into 1000. Adders
        // that are not attached effects are passed over.
        for (const Id adder : mStatuses[FST_DescendDebufTime]) {
            if (const Effect* reducer = attachedEffect(adder))
                time = time * (reducer->progArg() / 10000);
        }
    }
    return std::floor(time);
}

void Fighter::skillDamage(double value, Id skillId, SkillTo& writer)
{
    const double damage = runDamageHooks(value, skillId, 0);
    if (damage > 0) {
        // hp may drop below zero here; fighterOnDead sets it back to 0.
        hp -= damage;
        lastSkillDamage = damage;
        writer.hpChange(id(), -damage);
    }
    if (hp <= 0)
        mFight.fighterOnDead(*this, skillId);
    // Asked again because fighterOnDead may have revived this fighter. Only when both are still
    // down does the fight settle who stays in.
    if (hp <= 0 && counter().hp <= 0)
        mFight.settleDoubleKnockOut();
}

double Fighter::effectDamage(double value, Id effectId)
{
    const double damage = runDamageHooks(value, 0, effectId);
    if (damage <= 0)
        return 0;
    // The answer is the full damage, not the hp lost: with 30 hp and 50 damage, hp becomes 0 and
    // 50 is returned for the record.
    hp = std::max(hp - damage, 0.0);
    return damage;
}

void Fighter::changeMpCostRate(double partsPer10000)
{
    // Changes accumulate, and the record carries the new total: 2500 on a rate of 1 gives 1.25,
    // sent as 12500.
    mpCostRate += partsPer10000 / 10000;
    mFight.sendProto(
        fight::MpCostRate{.fighterId = id(), .rate = toAmount(std::floor(mpCostRate * 10000))});
}

Skill* Fighter::getSkill(Id skillId)
{
    const auto found = std::ranges::find(mSkills, skillId, &Skill::id);
    return found == mSkills.end() ? nullptr : &*found;
}

Skill* Fighter::pickSkill(int triggerPoint)
{
    if (inStatus(FST_SkillDisable))
        return nullptr;
    for (Skill& skill : mSkills) {
        if (skill.cskill().triggerPoint == triggerPoint && skill.canPerform())
            return &skill;
    }
    return nullptr;
}

Skill* Fighter::trySkillAi(const AiSource& source)
{
    if (manualGlobalCd > 0)
        return nullptr;
    // Ultimate skills come first in this list, so they win over manual ones that are ready too.
    for (Skill* skill : mAiSkills) {
        // An ultimate skill never answers a manual one.
        if (skill->cskill().triggerPoint == TP_Skill_Unique && source.srcPoint == TP_Skill_Manual)
            continue;
        if (!skill->canPerform() || !skill->checkAi0())
            continue;
        // A skill that fails its draw for any opportunity gets another for this particular one.
        const CSkillAi& ai = *skill->cskillAi();
        // With a prob of 3000, numbers 0 to 2999 succeed; a prob of 0 never does. The host's
        // generator serves here, so the fighters' queues are untouched.
        const auto draw = [&] { return mFight.host().drawOwnNumber() < ai.prob; };
        if ((ai.isAny && draw()) || (skill->checkAi1(source) && draw())) {
            logPrintf("AI record {} of fighter {} fires skill {}", ai.id, id(), skill->id());
            return skill;
        }
    }
    return nullptr;
}

// Unknown skills and ids below kFirstBannableSkill are ignored.
void Fighter::banSkill(Id skillId)
{
    if (Skill* skill = getSkill(skillId); skill && skillId >= kFirstBannableSkill)
        skill->ban();
}

void Fighter::unbanSkill(Id skillId)
{
    if (Skill* skill = getSkill(skillId); skill && skillId >= kFirstBannableSkill)
        skill->unban();
}

void Fighter::resetSkillCd(int category, Id exceptSkill)
{
    // Only the skills' own cooldowns are reset; manualGlobalCd keeps running.
    for (Skill& skill : mSkills) {
        if (skill.id() != exceptSkill && (category == 0 || skill.cskill().category == category))
            skill.resetSkillCd();
    }
}

void Fighter::deSkillCd(int delta)
{
    // Stops at 0, so a delta of 500 with 300 left does not go negative.
    manualGlobalCd = std::max(manualGlobalCd - delta, 0);
    for (Skill& skill : mSkills)
        skill.deSkillCd(delta);
}

} // namespace battle
