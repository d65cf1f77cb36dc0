// The fixed vocabulary that the rules, the exchange and the playback of a fight share.
#pragma once

#include <cmath>
#include <cstdint>
#include <memory>

#include "cfg/enums.h"
#include "protocols/fight/messages.h"

namespace battle {

using fight::Amount;
// The id of a fighter, a skill, an effect or a monster.
using Id = int;
// One event is shared by the rules that fill it, the queue that resends it and the scene.
using EventPtr = std::shared_ptr<const fight::Event>;

enum Status {
    FST_Dizzy,
    FST_AdditionalEvade,
    FST_Immune,
    FST_ReboundEffect,
    FST_MpCostDetach,
    FST_DescendDebufTime,
    FST_SkillDisable,
    FST_PreventDamage,
    FST_PreventDamageWithCount,
    FST_Critical,
    FST_AddActiveSkillProb,
    FST_ContinueActiveAttackProb,
    FST_Firing,
    FST_AutoSkillAppendEffet,
    kStatusCount
};

// Why a skill can or cannot be used now.
enum SkillUse {
    SU_Ok = 0,
    SU_OverBureauNum = -1,
    SU_Ban = -2,
    SU_LessMpSp = -3,
    SU_TriggerCond = -4,
    SU_CD = -5
};

inline constexpr int TP_Skill_BureauStart = cfg::CSkillTriggerPoint::BUREAU_START;
inline constexpr int TP_Skill_Attack = cfg::CSkillTriggerPoint::ATTACK;
inline constexpr int TP_Skill_Append = cfg::CSkillTriggerPoint::ATTACK_APPEND;
inline constexpr int TP_Skill_Beatback = cfg::CSkillTriggerPoint::BEAT_BACK;
inline constexpr int TP_Skill_Manual = cfg::CSkillTriggerPoint::MANUAL;
inline constexpr int TP_Skill_Unique = cfg::CSkillTriggerPoint::UNIQUE;
inline constexpr int TP_Effect_RoundStart = cfg::CEffectProcessPoint::ROUND_START;
inline constexpr int TP_Effect_Deaded = cfg::CEffectProcessPoint::DEADED;

inline constexpr auto Defender_Injured = fight::TargetAction_Injured;
inline constexpr auto Defender_Critical = fight::TargetAction_Critical;
inline constexpr auto Defender_Evade = fight::TargetAction_Evade;
inline constexpr auto Defender_SkillEvade = fight::TargetAction_Evade_By_Skill;

inline constexpr double DAMAGE_UPPER = 200000000;
inline constexpr double CRITICAL_DAMAGE_UPPER = 300000000;

// A miss reaches the target's effects as a damage of 0 under this skill id.
inline constexpr Id Evade_Skill_Id = 1;
inline constexpr Id Block_Skill_Id = 2;
inline constexpr int EffectType_Revive = 37;

// The normal attacks, one for each weapon kind, follow this id; no button shows them.
inline constexpr Id kNormalAttackBase = 50000;
inline constexpr Id kLastNormalAttack = 50006;
inline constexpr Id kFirstBannableSkill = 51000;
inline constexpr int kManualGlobalCd = 1000;
// How far the clock moves in a round in which neither fighter can act.
inline constexpr int kIdleRoundTime = 1000;

// Tips of the guide fight.
inline constexpr int FGS_HELP = 28003;
inline constexpr int FGS_MANUAL = 28004;
inline constexpr int FGS_SUPER = 28005;
inline constexpr int FGS_FREE = 28006;
inline constexpr int FGS_EVADE = 28050;
inline constexpr int FGS_DEAD = 28103;
inline constexpr int FGS_DONE = 28104;

// Unknown fight types count as fights between players.
constexpr bool isPvPFight(fight::FightType type)
{
    using enum fight::FightType;
    return type != FIGHT_TYPE_PVE && type != FIGHT_TYPE_FUBEN && type != FIGHT_TYPE_TRIAL_FB &&
           type != FIGHT_TYPE_MAGIC_ARRAY && type != FIGHT_TYPE_GUILD_FUBEN &&
           type != FIGHT_TYPE_GUIDE;
}

// In a blood fight the fighters meet pair by pair and the duels are counted.
constexpr bool isBloodFight(fight::FightType type)
{
    using enum fight::FightType;
    return type == FIGHT_TYPE_FB_BLOOD || type == FIGHT_TYPE_WORDL_JJC || type == FIGHT_TYPE_ROB;
}

// The time limit of one duel in milliseconds, which depends on the kind of fight.
constexpr int MAX_BUREAU_TIME(fight::FightType type)
{
    return isPvPFight(type) ? 200000 : 80000;
}

inline double makeInt(double n)
{
    return std::trunc(n);
}

// A value of the rules as a record carries it. Absurd figures from outside saturate where a double
// stops counting exactly, so that neither the conversion nor a later sum can overflow.
inline Amount toAmount(double value)
{
    constexpr double kLimit = 9007199254740992.0;
    if (std::isnan(value))
        return 0;
    return static_cast<Amount>(value < -kLimit ? -kLimit : value > kLimit ? kLimit : value);
}

// Unlike std::clamp this is defined for a maximum below 0, which a message may bring.
inline double holdWithin(double value, double maximum)
{
    if (value > maximum)
        value = maximum;
    return value < 0 ? 0 : value;
}

} // namespace battle
