#pragma once

#include "protocols/packet.h"

// The player's own role and what changes it.
namespace role {

enum : protocols::TypeId {
    SRoleInfoType = 401,
    CDeviceTokenType = 402,
    SYuanbaoType = 403,
    SDropYuanbaoType = 404,
    SLevelUpType = 405,
};

// Energy grows back by itself until it is full; from empty that takes an hour.
constexpr int kFullEnergy = 120;
constexpr int kSecondsPerEnergy = 30;

struct Item {
    std::uint64_t uuid = 0;
    int itemId = 0;
    int num = 0;
    PROTOCOL_FIELDS(uuid, itemId, num)
};

struct PassedFuben {
    int fubenId = 0;
    int starNum = 0; // the best so far
    PROTOCOL_FIELDS(fubenId, starNum)
};

struct Friend {
    protocols::RoleId roleId = 0;
    std::string name;
    PROTOCOL_FIELDS(roleId, name)
};

// The whole record of a role.
struct RoleInfo {
    std::string name;
    int playerId = 0; // cprotagonist
    int level = 0;
    int exp = 0; // towards the next level
    int vipLevel = 0;
    int yuanbao = 0;
    std::int64_t money = 0;
    int reputation = 0;
    int lightRune = 0; // shining rune pieces
    int energy = 0;
    int energySeconds = 0; // for which the next point had been growing at `serverTime`
    int rank = 0;
    int fightPower = 0;
    int honour = 0;
    int militaryRank = 0; // cjjcmilitaryrank
    int winRate = 0;
    int mainHeroId = 0; // citemcoat
    int mainHeroLevel = 0;
    std::vector<int> mainHeroSkills; // cskill: those that it takes into a fight
    std::vector<Item> items;
    std::vector<PassedFuben> passedFubens;
    std::vector<Friend> friends;
    std::int64_t serverTime = 0; // seconds, when the record was sent
    int serverZoneOffset = 0;    // seconds that the server's zone is ahead of UTC
    PROTOCOL_FIELDS(name, playerId, level, exp, vipLevel, yuanbao, money, reputation, lightRune,
                    energy, energySeconds, rank, fightPower, honour, militaryRank, winRate,
                    mainHeroId, mainHeroLevel, mainHeroSkills, items, passedFubens, friends,
                    serverTime, serverZoneOffset)

    // The best result in a stage; nothing when it has not been passed.
    std::optional<int> starsIn(int fubenId) const;
};

// The record has changed and replaces the one held.
struct SRoleInfo {
    RoleInfo info;
    PROTOCOL_MESSAGE(SRoleInfo, info)
};

struct CDeviceToken {
    std::string os;
    std::string deviceToken;
    std::int64_t mid = 0;
    PROTOCOL_MESSAGE(CDeviceToken, os, deviceToken, mid)
};

struct SYuanbao {
    int num = 0; // the new balance
    PROTOCOL_MESSAGE(SYuanbao, num)
};

struct SDropYuanbao {
    std::vector<int> itemList;
    PROTOCOL_MESSAGE(SDropYuanbao, itemList)
};

struct SLevelUp {
    int level = 0;
    PROTOCOL_MESSAGE(SLevelUp, level)
};

protocols::Factory factory();

} // namespace role
