#pragma once

#include "protocols/fight/types.h"
#include "protocols/packet.h"

// The arena ladder.
namespace jjc {

enum : protocols::TypeId {
    CJJCBaseInfoType = 801,
    CJJCFighterInfoType = 802,
    CUpdateJJCFighterType = 803,
    CBuyChallengeType = 804,
    CPropertyUpType = 805,
    CJJCFightType = 806,
    CFightRecordListType = 807,
    CRevengeType = 808,
    CGetDailyWinRewardType = 809,
    CGetWeeklyRewardType = 810,
    SJJCBaseInfoType = 811,
    SJJCFighterInfoType = 812,
    SUpdateJJCFighterType = 813,
    SBuyChallengeType = 814,
    SPropertyUpType = 815,
    SJJCFightType = 816,
    SFightRecordListType = 817,
    SRevengeType = 818,
    SGetDailyWinRewardType = 819,
    SGetWeeklyRewardType = 820,
    SResultCodeType = 821,
};

// REFUSED is any other refusal, and shows nothing: the screens check before they ask.
PROTOCOL_ENUM(ResultCode, PKG_FULL, REFUSED)

PROTOCOL_ENUM(JJCRecordType, JJCRECORD_TYPE_CHALLENGE, JJCRECORD_TYPE_UNDER, JJCRECORD_TYPE_REVENGE)

// The values of `Opponent::status`.
enum OpponentStatus { NotFought, Beaten, Victorious };

struct Opponent {
    protocols::RoleId roleId = 0;
    int level = 0;
    int coatId = 0;
    std::string name;
    int militaryRank = 0;
    int honor = 0;
    int winRate = 0; // hundredths of a percent
    int status = NotFought;
    int rank = 0;
    int fightPower = 0;
    PROTOCOL_FIELDS(roleId, level, coatId, name, militaryRank, honor, winRate, status, rank,
                    fightPower)
};

struct FightRecord {
    protocols::RoleId targetRoleId = 0;
    std::string targetName;
    std::int64_t time = 0; // server seconds
    bool result = false;
    JJCRecordType recordType{};
    int changeHonor = 0;
    fight::ReportId reportId = 0;
    bool revenge = false;
    bool costRevenge = false;
    PROTOCOL_FIELDS(targetRoleId, targetName, time, result, recordType, changeHonor, reportId,
                    revenge, costRevenge)
};

// Only a defence that was lost, and only once.
inline bool canBeAvenged(const FightRecord& record)
{
    return record.recordType == JJCRECORD_TYPE_UNDER && !record.result && !record.revenge;
}

struct CJJCBaseInfo {
    PROTOCOL_MESSAGE(CJJCBaseInfo)
};

struct CJJCFighterInfo {
    int num = 0; // section 1 to 3
    PROTOCOL_MESSAGE(CJJCFighterInfo, num)
};

struct CUpdateJJCFighter {
    int num = 0;
    PROTOCOL_MESSAGE(CUpdateJJCFighter, num)
};

struct CBuyChallenge {
    PROTOCOL_MESSAGE(CBuyChallenge)
};

struct CPropertyUp {
    PROTOCOL_MESSAGE(CPropertyUp)
};

struct CJJCFight {
    protocols::RoleId roleId = 0;
    PROTOCOL_MESSAGE(CJJCFight, roleId)
};

struct CFightRecordList {
    PROTOCOL_MESSAGE(CFightRecordList)
};

struct CRevenge {
    int index = 0; // place in the list of records, from 1
    PROTOCOL_MESSAGE(CRevenge, index)
};

struct CGetDailyWinReward {
    int num = 0; // 1 to 5
    PROTOCOL_MESSAGE(CGetDailyWinReward, num)
};

struct CGetWeeklyReward {
    PROTOCOL_MESSAGE(CGetWeeklyReward)
};

struct SJJCBaseInfo {
    bool getWeekReward = false; // it waits to be claimed
    bool newReport = false;
    int proAddNum = 0;
    std::int64_t proAddTime = 0;
    int flashPrice = 0;
    int challengeNum = 0;
    int buyChallengeNum = 0;
    int winReward = 0; // one bit a claimed reward
    int WeekRewardRank = 0;
    int revengeNum = 0;
    int winNum = 0;
    int curWinStreak = 0;
    int maxWinStreak = 0;
    PROTOCOL_MESSAGE(SJJCBaseInfo, getWeekReward, newReport, proAddNum, proAddTime, flashPrice,
                     challengeNum, buyChallengeNum, winReward, WeekRewardRank, revengeNum, winNum,
                     curWinStreak, maxWinStreak)
};

struct SJJCFighterInfo {
    int num = 0;
    std::vector<Opponent> fighterList;
    std::int64_t nextUpdateTime = 0; // server seconds
    PROTOCOL_MESSAGE(SJJCFighterInfo, num, fighterList, nextUpdateTime)
};

struct SUpdateJJCFighter {
    int num = 0;
    int nextFlashPrice = 0;
    std::vector<Opponent> fighterList;
    PROTOCOL_MESSAGE(SUpdateJJCFighter, num, nextFlashPrice, fighterList)
};

struct SBuyChallenge {
    int challengeNum = 0;
    int buyNum = 0;
    PROTOCOL_MESSAGE(SBuyChallenge, challengeNum, buyNum)
};

struct SPropertyUp {
    int proAddNum = 0;
    std::int64_t proAddTime = 0;
    PROTOCOL_MESSAGE(SPropertyUp, proAddNum, proAddTime)
};

struct SJJCFight {
    protocols::RoleId roleId = 0;
    bool result = false;
    int rank = 0;
    int changeHonor = 0;
    PROTOCOL_MESSAGE(SJJCFight, roleId, result, rank, changeHonor)
};

struct SFightRecordList {
    std::vector<FightRecord> recordList;
    PROTOCOL_MESSAGE(SFightRecordList, recordList)
};

struct SRevenge {
    int rank = 0;
    int changeHonor = 0;
    PROTOCOL_MESSAGE(SRevenge, rank, changeHonor)
};

struct SGetDailyWinReward {
    int winReward = 0;
    PROTOCOL_MESSAGE(SGetDailyWinReward, winReward)
};

struct SGetWeeklyReward {
    int giftId = 0;
    PROTOCOL_MESSAGE(SGetWeeklyReward, giftId)
};

struct SResultCode {
    ResultCode resultCode{};
    PROTOCOL_MESSAGE(SResultCode, resultCode)
};

protocols::Factory factory();

} // namespace jjc
