/*
 * Decides whether a skill can be used, takes its price and carries out what it does. perform()
 * pays for a commanded skill; an automatic one has to pass through start() first and is not
 * charged again. A skill aimed at its own fighter then just releases its effects, while one aimed
 * at the other must hit before its effects and its damage follow. Results go into the SkillTo
 * along the way, and the fall of a fighter during the effects ends the skill before the damage.
 */
#include "battle/logic/skill.h"

#include <algorithm>

#include "base/log.h"
#include "battle/effect/effect.h"
#include "battle/logic/fight.h"
#include "battle/logic/skill_to.h"

namespace battle {
namespace {

bool shareWithin(double value, double maximum, int low, int upper)
{
    // Without a maximum there is nothing to divide by, and only a value of 0 passes. Otherwise the
    // bounds are inclusive and in parts per 10000: 1 of 3 counts as 3333.
    if (maximum == 0)
        return value == 0;
    const double share = std::floor(value / maximum * 10000);
    return share >= low && share <= upper;
}

// Each 100 points of piercing above the defence add 5 %; each 100 below it take 2.5 %.
double defenceFactor(double defence, double deDefence)
{
    if (defence <= deDefence)
        return 1 + (deDefence - defence) / 100 * 0.05;
    // Defence 300 against piercing 100 gives 1 - 2 * 0.025 = 0.95. From 2800 points above the
    // piercing on, the factor stays at 0.3.
    return std::max(1 - (defence - deDefence) / 100 * 0.025, 0.3);
}

double boundDamage(double value, double upper)
{
    if (value > upper)
        return upper;
    // Whatever is left of a blow, even a negative value, does at least 1.
    return value > 1 ? std::floor(value) : 1;
}

} // namespace

Skill::Skill(Fighter& fighter, const CSkill& cskill, const CSkillAi* cskillAi)
    : mFighter(fighter), mCSkill(cskill), mCSkillAi(cskillAi)
{
}

// Answers the first obstacle it meets, so the order of the tests decides which code is given when
// several apply.
SkillUse Skill::usage() const
{
    if (mCSkill.bureauUpperLimit > 0 && mCountOnBureau >= mCSkill.bureauUpperLimit)
        return SU_OverBureauNum;
    if (mBanCount > 0)
        return SU_Ban;
    if (mFighter.mp < mCSkill.mpCostAt(mFighter.mpCostRate) || mFighter.sp < mCSkill.spCost)
        return SU_LessMpSp;
    if (mCSkill.triggerPoint == TP_Skill_Manual && mFighter.manualGlobalCd > 0)
        return SU_CD;
    if (mCurCd > 0)
        return SU_CD;
    if (mFighter.inStatus(FST_Dizzy) && !mCSkill.canUseOnForbidden)
        return SU_TriggerCond;
    return checkSkillTriggerCond() ? SU_Ok : SU_TriggerCond;
}

bool Skill::traceReadiness() const
{
    const SkillUse use = usage();
    if (use != SU_Ok)
        logPrintf("fighter {} cannot use skill {}: code {}", mFighter.id(), id(), int(use));
    return use == SU_Ok;
}

bool Skill::checkSkillTriggerCond() const
{
    const int param = mCSkill.triggerParam;
    switch (mCSkill.triggerCondition) {
    case cfg::CTriggerCondition::NONE:
        return true;
    case cfg::CTriggerCondition::ANY_DOWNSIDE_EFFECT:
        return mFighter.hasDeBuff();
    case cfg::CTriggerCondition::EFFECT_ID:
        return mFighter.attachedEffect(param) != nullptr;
    case cfg::CTriggerCondition::EFFECT_TYPE:
        return mFighter.hasEffectByType(param);
    case cfg::CTriggerCondition::EFFECT_TYPE_NOT_EXIST_ALL:
        return !mFighter.hasEffectByType(param) && !mFighter.counter().hasEffectByType(param);
    case cfg::CTriggerCondition::HP_GRATE:
        return mFighter.hp > param;
    default:
        return false;
    }
}

// The condition looks at the releaser, even for an effect that the target is to hold.
bool Skill::checkEffectTriggerCond(const CEffect& ceffect) const
{
    if (ceffect.triggerParam <= 0 || mFighter.attachedEffect(ceffect.triggerParam))
        return true;
    logPrintf("{} check {} failed, triggerparma {}", id(), ceffect.id, ceffect.triggerParam);
    return false;
}

bool Skill::checkAi0() const
{
    return shareWithin(mFighter.hp, mFighter.hpMax, mCSkillAi->hpLow, mCSkillAi->hpUpper) &&
           shareWithin(mFighter.mp, mFighter.mpMax, mCSkillAi->mpLow, mCSkillAi->mpUpper);
}

bool Skill::checkAi1(const AiSource& source) const
{
    const CSkillAi& ai = *mCSkillAi;
    if (ai.point > 0 && ai.point != source.srcPoint)
        return false;
    // Only the opposite moment is ruled out, so a record that names neither moment answers both
    // before and after the source.
    const int otherMoment = source.beforeSrc ? cfg::CSkillAIBeforeAfter::SKILL_AFTER
                                             : cfg::CSkillAIBeforeAfter::SKILL_BEFORE;
    if (ai.beforeAfter == otherMoment)
        return false;
    if (!ai.skills.empty() && std::ranges::count(ai.skills, source.srcSkillId) == 0)
        return false;
    const bool own = source.srcFighterId == mFighter.id();
    return ai.target == (own ? cfg::CSkillTarget::SELF : cfg::CSkillTarget::ENEMY);
}

std::optional<Skill::Costs> Skill::deMpSp()
{
    const Costs costs{mCSkill.mpCostAt(mFighter.mpCostRate), static_cast<double>(mCSkill.spCost)};
    // Both costs are tested before either is taken, so a failed payment changes nothing.
    if ((costs.mp > 0 && mFighter.mp < costs.mp) || (costs.sp > 0 && mFighter.sp < costs.sp))
        return std::nullopt;
    if (costs.mp > 0)
        mFighter.changeMp(-costs.mp);
    if (costs.sp > 0)
        mFighter.changeSp(-costs.sp);
    return costs;
}

void Skill::addMpSp(Fighter& target, bool hitted, SkillTo& writer)
{
    writer.spChange(mFighter.id(), mFighter.gainSp(mCSkill.spAttackerGet));
    if (hitted)
        writer.spChange(target.id(), target.gainSp(mCSkill.spDefenderGet));
}

std::optional<Skill::Costs> Skill::start()
{
    const auto costs = deMpSp();
    if (costs) {
        ++mCountOnBureau;
        // Set already here, so the skill is not ready again between its start and perform(), which
        // sets the cooldown anew.
        mCurCd = mCSkill.cdTime;
    }
    return costs;
}

void Skill::perform(Fighter& target, SkillTo& writer)
{
    // An automatic skill was started, and paid for, a step earlier.
    if (mCSkill.isCommanded()) {
        const auto costs = start();
        if (!costs)
            return;
        writer.mpChange(mFighter.id(), -std::max(costs->mp, 0.0));
        writer.spChange(mFighter.id(), -std::max(costs->sp, 0.0));
        if (mCSkill.triggerPoint == TP_Skill_Manual)
            mFighter.manualGlobalCd = kManualGlobalCd;
    }

    if (mCSkill.aimsAtSelf()) {
        addMpSp(target, false, writer);
        playEffects(mFighter, {}, writer);
    } else {
        const fight::TargetAction action = hit(target);
        const bool hitted = action == Defender_Injured;
        writer.setTargetAction(action);
        addMpSp(target, hitted, writer);
        // After a miss no effect is released; skillDamage() gets 0 under an id of its own.
        if (!hitted)
            target.skillDamage(0, Evade_Skill_Id, writer);
        else if (!playEffects(target, action, writer))
            damage(target, writer);
    }
    mCurCd = mCSkill.cdTime;
}

fight::TargetAction Skill::hit(Fighter& target)
{
    // No number is drawn in this case, and the effects of additional evasion are not asked either.
    if (mCSkill.cannotEvade || target.inStatus(FST_Dizzy))
        return Defender_Injured;

    FormulaParams params;
    params.set(Param::hit, mFighter.getHit());
    const auto hitValue = mCSkill.hitFormula->evaluate(params);
    if (!hitValue)
        logWarning("{} skill hit formula parse error", id());

    // Hit 300 against evade 1000 gives a lead of -700 and a rate of 900 - 350 = 550; a drawn
    // number of 550 or more is then an evade. A formula that fails counts as a hit value of 0.
    const double lead = makeInt(hitValue.value_or(0)) - target.getEvade();
    const double rate = std::clamp(900 + makeInt(lead / 2), 300.0, 1000.0);
    if (rate <= mFighter.getRandNum(fight::RandHit))
        return Defender_Evade;

    for (const Id adder : target.getStatusAdders(FST_AdditionalEvade)) {
        Effect* effect = target.attachedEffect(adder);
        if (effect && effect->process(id()) == 1)
            return Defender_SkillEvade;
    }
    return Defender_Injured;
}

bool Skill::playEffects(Fighter& target, fight::TargetAction action, SkillTo& writer)
{
    for (const CEffect* ceffect : mCSkill.listReleaserEffect) {
        if (playTargetEffect(*ceffect, mFighter, target, action, writer))
            return true;
    }
    for (const CEffect* ceffect : mCSkill.listTargetEffect) {
        if (playTargetEffect(*ceffect, target, target, action, writer))
            return true;
    }
    if (!mCSkill.isAutomatic())
        return false;

    // Each such effect names one more effect id through process(0); 0 or less appends nothing. The
    // target holds what is appended.
    for (const Id adder : mFighter.getStatusAdders(FST_AutoSkillAppendEffet)) {
        Effect* effect = mFighter.attachedEffect(adder);
        const Id appendedId = effect ? effect->process(0) : 0;
        if (appendedId <= 0)
            continue;
        const CEffect* appended = mFighter.rules().ceffect(appendedId);
        if (!appended)
            logWarning("effect {} appends the unknown effect {}", adder, appendedId);
        else if (playTargetEffect(*appended, target, target, action, writer))
            return true;
    }
    return false;
}

bool Skill::playTargetEffect(const CEffect& ceffect, Fighter& holder, Fighter& target,
                             fight::TargetAction action, SkillTo& writer)
{
    if (!checkEffectTriggerCond(ceffect))
        return false;
    // The fight takes the effect into its keeping, because the holder's list has plain pointers
    // that own nothing.
    Effect* effect = mFighter.fight().keep(newEffect({ceffect, mFighter, mCSkill}));
    if (!effect)
        return false;
    effect->setSkillAction(action);
    if (holder.attachEffect(*effect))
        writer.addEffect(holder.id(), ceffect.id);
    return target.hp <= 0 || mFighter.hp <= 0;
}

void Skill::damage(Fighter& defender, SkillTo& writer)
{
    double value = 0;
    // A skill without damage passes 0 on without boundDamage(), which would make it 1.
    if (mCSkill.dealsDamage()) {
        value = rawDamage(defender);
        if (isCritical(defender)) {
            value = boundDamage(value * 1.5, CRITICAL_DAMAGE_UPPER);
            writer.setTargetAction(Defender_Critical);
        } else {
            value = boundDamage(value, DAMAGE_UPPER);
        }
    }
    defender.skillDamage(value, id(), writer);
}

// The defence factor comes before the defender's modifiers: attack 200 at factor 1, with 500 parts
// per 10000 and a flat 30 added, gives 200 * 1.05 + 30 = 240. A formula that fails counts as an
// attack of 1.
double Skill::rawDamage(const Fighter& defender)
{
    const auto attack = mFighter.parseDamageFormula(*mCSkill.attackFormula);
    if (!attack)
        logWarning("{} skill attack formula {} parse error", id(), mCSkill.attackFormula->text());
    const double factor = defenceFactor(defender.getDefence(), mFighter.deDefence);
    return defender.modifyDamageTaken(attack.value_or(1) * factor);
}

// A lead of 300 gives a chance of 200 + 150 = 350. An attached effect that answers 1 makes the
// critical sure; any other answer sets the chance to 0, but one sure answer outweighs those. No
// number is drawn when the outcome is already settled.
bool Skill::isCritical(const Fighter& defender)
{
    const double lead = mFighter.getCritical() - defender.getTenacity();
    double chance = std::min(200 + makeInt(lead / 2), 1800.0);
    bool sure = false;
    for (const Id adder : mFighter.getStatusAdders(FST_Critical)) {
        Effect* effect = mFighter.attachedEffect(adder);
        if (!effect)
            continue;
        if (effect->process(0) == 1)
            sure = true;
        else
            chance = 0;
    }
    return sure || (chance > 0 && mFighter.getRandNum(fight::RandCritical) < chance);
}

// Bans nest: only the first is announced, and unban() must be called once for each before the
// skill is free again.
void Skill::ban()
{
    if (++mBanCount == 1)
        mFighter.fight().sendProto(fight::BanSkill{.fighterId = mFighter.id(), .skillId = id()});
}

void Skill::unban()
{
    if (--mBanCount == 0)
        mFighter.fight().sendProto(fight::UnbanSkill{.fighterId = mFighter.id(), .skillId = id()});
}

void Skill::resetSkillCd()
{
    const bool running = mCurCd > 0;
    mCurCd = 0;
    if (running)
        mFighter.fight().sendProto(
            fight::ResetSkillCd{.fighterId = mFighter.id(), .skillId = id()});
}

} // namespace battle
