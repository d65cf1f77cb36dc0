#pragma once

#include "protocols/message.h"

namespace fight {

enum : protocols::TypeId {
    SkillEachType = 501,
    BeginRoundType = 502,
    StartSkillType = 503,
    SkillToSelfType = 504,
    SkillToTargetType = 505,
    EndSkillType = 506,
    EffectType = 507,
    AddEffectType = 508,
    RemoveEffectType = 509,
    BanSkillType = 510,
    UnbanSkillType = 511,
    ResetSkillCdType = 512,
    MpCostRateType = 513,
    FighterDeadType = 514,
    FighterReviveType = 515,
    TimeOverType = 516,

    SStartFightType = 530,
    SStartFightReportType = 531,
    SInvalidFubenReportType = 532,
    SInvalidFightReportType = 533,
    SInitRandNumType = 534,
    SRandNumType = 535,
    SStartBureauType = 536,
    SEndFightType = 537,
    SFightAwardType = 538,
    SPVPFightAwardType = 539,
    SWorldJJCFightAwardType = 540,
    SEndFightReportType = 541,
    SConfirmProtoType = 542,
    SResumeFightType = 543,

    CRandNumType = 560,
    CWillResumeType = 561,
    CFightReportType = 562,
    CFubenFightReportType = 563,
    CStartShowFightType = 564,
};

PROTOCOL_ENUM(FightType, FIGHT_TYPE_PVE, FIGHT_TYPE_FUBEN, FIGHT_TYPE_TRIAL_FB,
              FIGHT_TYPE_MAGIC_ARRAY, FIGHT_TYPE_GUILD_FUBEN, FIGHT_TYPE_GUIDE, FIGHT_TYPE_JJC,
              FIGHT_TYPE_WORDL_JJC, FIGHT_TYPE_WORDL_BOSS, FIGHT_TYPE_FB_BLOOD, FIGHT_TYPE_ROB,
              FIGHT_TYPE_FIRST_GUILD)

PROTOCOL_ENUM(FightResult, FIGHT_RESULT_ACTIVE_WIN, FIGHT_RESULT_ACTIVE_LOSE)

PROTOCOL_ENUM(RandType, RandHit, RandCritical, RandAttack, RandEffect32, RandEffect37, RandEffect41,
              RandEffect48)

PROTOCOL_ENUM(TargetAction, TargetAction_Injured, TargetAction_Critical, TargetAction_Evade,
              TargetAction_Evade_By_Skill)

// Hit points, mana, rage, ratings, and changes of them.
using Amount = std::int64_t;

using ReportId = std::uint64_t;

} // namespace fight
