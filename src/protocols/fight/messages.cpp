#include "protocols/fight/messages.h"

#include "protocols/codec.h"

protocols::Factory fight::factory()
{
    return protocols::factoryOf<
        SkillEach, BeginRound, StartSkill, SkillToSelf, SkillToTarget, EndSkill, Effect, AddEffect,
        RemoveEffect, BanSkill, UnbanSkill, ResetSkillCd, MpCostRate, FighterDead, FighterRevive,
        TimeOver, SStartFight, SStartFightReport, SInvalidFubenReport, SInvalidFightReport,
        SInitRandNum, SRandNum, SStartBureau, SEndFight, SFightAward, SPVPFightAward,
        SWorldJJCFightAward, SEndFightReport, SConfirmProto, SResumeFight, CRandNum, CWillResume,
        CFightReport, CFubenFightReport, CStartShowFight>();
}
