#pragma once

#include "protocols/fight/events.h"
#include "protocols/packet.h"

// Starting, feeding, confirming and ending fights.
namespace fight {

struct ModelInfo {
    int modelId = 0; // citemcoat
    int modelLevel = 0;
    int weaponId = 0;                    // citemequip
    std::vector<int> weaponInlaidStones; // citemgem; 0 is an empty socket
    int weaponStrengthLevel = 0;
    PROTOCOL_FIELDS(modelId, modelLevel, weaponId, weaponInlaidStones, weaponStrengthLevel)
};

// What everybody may know of a fighter.
struct FighterPublic {
    int fighterId = 0;
    std::string name;
    int level = 0;
    int monsterIdOrType = 0; // cmonster; 0 for a player's hero
    ModelInfo modelInfo;
    PROTOCOL_FIELDS(fighterId, name, level, monsterIdOrType, modelInfo)
};

// A fighter's figures at the start of a duel.
struct FighterDetail {
    int fighterId = 0;
    Amount hp = 0;
    Amount hpMax = 0;
    Amount mp = 0;
    Amount mpMax = 0;
    Amount sp = 0;
    Amount spMax = 0;
    Amount velocity = 0;
    Amount attackLow = 0;
    Amount attackHigh = 0;
    Amount defence = 0;
    Amount deDefence = 0;
    Amount hit = 0;
    Amount evade = 0;
    Amount critical = 0;
    Amount tenacity = 0;
    std::vector<int> carriedSkill; // the last is the normal attack
    PROTOCOL_FIELDS(fighterId, hp, hpMax, mp, mpMax, sp, spMax, velocity, attackLow, attackHigh,
                    defence, deDefence, hit, evade, critical, tenacity, carriedSkill)
};

struct SStartFight {
    int fightId = 0;
    int resId = 0; // the stage of a stage fight
    FightType fightType{};
    bool isManualFight = false; // the client simulates it
    std::vector<FighterPublic> activeFighters;
    std::vector<FighterPublic> passiveFighters;
    PROTOCOL_MESSAGE(SStartFight, fightId, resId, fightType, isManualFight, activeFighters,
                     passiveFighters)
};

// The next SStartFight is a stored report.
struct SStartFightReport {
    PROTOCOL_MESSAGE(SStartFightReport)
};

struct SInvalidFubenReport {
    PROTOCOL_MESSAGE(SInvalidFubenReport)
};

struct SInvalidFightReport {
    PROTOCOL_MESSAGE(SInvalidFightReport)
};

struct SInitRandNum {
    int fighter = 0;
    RandType randType{};
    std::vector<int> nums;
    PROTOCOL_MESSAGE(SInitRandNum, fighter, randType, nums)
};

struct SRandNum {
    int fighter = 0;
    RandType randType{};
    std::vector<int> nums;
    PROTOCOL_MESSAGE(SRandNum, fighter, randType, nums)
};

struct SStartBureau {
    FighterDetail activeFighterInfo;
    FighterDetail passiveFighterInfo;
    int bureauNum = 0; // from 0
    FightResult lastBureauResult{};
    int subjuate = 0;
    PROTOCOL_MESSAGE(SStartBureau, activeFighterInfo, passiveFighterInfo, bureauNum,
                     lastBureauResult, subjuate)
};

struct SEndFight {
    int starNum = 0;
    FightResult result{};
    FightResult lastBureauResult{};
    PROTOCOL_MESSAGE(SEndFight, starNum, result, lastBureauResult)
};

struct SFightAward {
    int money = 0;
    int exp = 0;
    std::vector<std::string> itemIds; // uuids in hexadecimal
    std::vector<int> cardItemIds;
    PROTOCOL_MESSAGE(SFightAward, money, exp, itemIds, cardItemIds)
};

struct SPVPFightAward {
    int oldRank = 0;
    int changeRank = 0;
    int oldHonor = 0;
    int changeHonor = 0;
    int oldReputation = 0;
    int changeReputation = 0;
    int oldMilitaryRankId = 0;
    int newMilitaryRankId = 0;
    PROTOCOL_MESSAGE(SPVPFightAward, oldRank, changeRank, oldHonor, changeHonor, oldReputation,
                     changeReputation, oldMilitaryRankId, newMilitaryRankId)
};

struct SWorldJJCFightAward {
    int getMedal = 0;
    int oldRank = 0;
    int newRank = 0;
    int oldGroup = 0;
    int newGroup = 0;
    PROTOCOL_MESSAGE(SWorldJJCFightAward, getMedal, oldRank, newRank, oldGroup, newGroup)
};

struct SEndFightReport {
    ReportId uuid = 0;
    PROTOCOL_MESSAGE(SEndFightReport, uuid)
};

struct SConfirmProto {
    int sn = 0; // how many events the server holds
    PROTOCOL_MESSAGE(SConfirmProto, sn)
};

struct SResumeFight {
    bool ok = false;
    int willRecvSn = 0;
    PROTOCOL_MESSAGE(SResumeFight, ok, willRecvSn)
};

struct CRandNum {
    RandType randType{};
    int fighter = 0;
    PROTOCOL_MESSAGE(CRandNum, randType, fighter)
};

struct CWillResume {
    bool resume = false;
    int fightId = 0;
    PROTOCOL_MESSAGE(CWillResume, resume, fightId)
};

struct CFightReport {
    ReportId uuid = 0;
    PROTOCOL_MESSAGE(CFightReport, uuid)
};

struct CFubenFightReport {
    int fubenId = 0;
    PROTOCOL_MESSAGE(CFubenFightReport, fubenId)
};

struct CStartShowFight {
    PROTOCOL_MESSAGE(CStartShowFight)
};

protocols::Factory factory();

} // namespace fight
