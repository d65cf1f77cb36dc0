#pragma once

#include "protocols/fight/types.h"

#include <variant>

// The events of a fight: built by the rules, and sent one by one by whoever ran them.
namespace fight {

// What one skill did to one fighter; the sums start at 0.
struct Change {
    Amount hpChange = 0;
    Amount mpChange = 0;
    Amount spChange = 0;
    std::vector<int> addedEffects;
    PROTOCOL_FIELDS(hpChange, mpChange, spChange, addedEffects)
};

// A skill that fires at the start of a duel.
struct SkillEach {
    int releaserId = 0;
    int skillId = 0;
    Change result;
    PROTOCOL_MESSAGE(SkillEach, releaserId, skillId, result)
};

struct BeginRound {
    int attackerId = 0; // 0 when nobody can act
    PROTOCOL_MESSAGE(BeginRound, attackerId)
};

// An automatic skill starts; the changes are its costs.
struct StartSkill {
    int releaserId = 0;
    int skillId = 0;
    Amount mpChange = 0;
    Amount spChange = 0;
    PROTOCOL_MESSAGE(StartSkill, releaserId, skillId, mpChange, spChange)
};

struct SkillToSelf {
    int timePoint = 0; // ms
    int releaserId = 0;
    int skillId = 0;
    Change result;
    PROTOCOL_MESSAGE(SkillToSelf, timePoint, releaserId, skillId, result)
};

struct SkillToTarget {
    int timePoint = 0; // ms
    int releaserId = 0;
    int skillId = 0;
    int targetId = 0;
    TargetAction targetAction{};
    Change releaserResult;
    Change targetResult;
    PROTOCOL_MESSAGE(SkillToTarget, timePoint, releaserId, skillId, targetId, targetAction,
                     releaserResult, targetResult)
};

struct EndSkill {
    int releaserId = 0;
    int skillId = 0;
    PROTOCOL_MESSAGE(EndSkill, releaserId, skillId)
};

struct Effect {
    int fighterId = 0;
    int effectId = 0;
    Amount hpChange = 0;
    Amount mpChange = 0;
    Amount spChange = 0;
    PROTOCOL_MESSAGE(Effect, fighterId, effectId, hpChange, mpChange, spChange)
};

struct AddEffect {
    int fighterId = 0;
    int effectId = 0;
    PROTOCOL_MESSAGE(AddEffect, fighterId, effectId)
};

struct RemoveEffect {
    int fighterId = 0;
    int effectId = 0;
    PROTOCOL_MESSAGE(RemoveEffect, fighterId, effectId)
};

struct BanSkill {
    int fighterId = 0;
    int skillId = 0;
    PROTOCOL_MESSAGE(BanSkill, fighterId, skillId)
};

struct UnbanSkill {
    int fighterId = 0;
    int skillId = 0;
    PROTOCOL_MESSAGE(UnbanSkill, fighterId, skillId)
};

struct ResetSkillCd {
    int fighterId = 0;
    int skillId = 0;
    PROTOCOL_MESSAGE(ResetSkillCd, fighterId, skillId)
};

struct MpCostRate {
    int fighterId = 0;
    std::int64_t rate = 0; // parts per 10000
    PROTOCOL_MESSAGE(MpCostRate, fighterId, rate)
};

struct FighterDead {
    int fighterId = 0;
    int reason = 0; // the skill or effect that dealt the last damage
    Amount revivedHp = 0;
    Amount revivedMp = 0;
    PROTOCOL_MESSAGE(FighterDead, fighterId, reason, revivedHp, revivedMp)
};

// After both fell, the side that is kept comes back.
struct FighterRevive {
    int fighterId = 0;
    Amount hp = 0;
    Amount mp = 0;
    PROTOCOL_MESSAGE(FighterRevive, fighterId, hp, mp)
};

struct TimeOver {
    PROTOCOL_MESSAGE(TimeOver)
};

using Event = std::variant<SkillEach, BeginRound, StartSkill, SkillToSelf, SkillToTarget, EndSkill,
                           Effect, AddEffect, RemoveEffect, BanSkill, UnbanSkill, ResetSkillCd,
                           MpCostRate, FighterDead, FighterRevive, TimeOver>;

} // namespace fight
