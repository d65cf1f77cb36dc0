#pragma once

#include "protocols/packet.h"

// The rooms of the training camp.
namespace camp {

enum : protocols::TypeId {
    CRoomListType = 1101,
    CFriendRoomListType = 1102,
    CEnterRoomType = 1103,
    CCreateRoomType = 1104,
    SRoomListType = 1105,
    SFriendRoomListType = 1106,
    SCurrentRoomType = 1107,
    SCampInfoType = 1108,
    SResultCodeType = 1109,
};

// REFUSED is any other refusal, and shows nothing: the screens check before they ask.
PROTOCOL_ENUM(ResultCode, CAMP_ENTER_ROOM_FAILED_TIME_OUT, CAMP_CREATE_ROOM_FAILED_NUM_LIMT,
              CAMP_ENTER_ROOM_FAILED_FULL, CAMP_ENTER_ROOM_FALIED_NUM_LIMIT, REFUSED)

struct Room {
    protocols::RoleId roleId = 0; // its owner
    std::string name;
    int profitRate = 0;       // percent
    int num = 0;              // members
    std::int64_t endTime = 0; // server seconds
    PROTOCOL_FIELDS(roleId, name, profitRate, num, endTime)
};

struct Member {
    protocols::RoleId roleId = 0;
    int coatId = 0;
    int weaponId = 0;
    std::string name;
    int level = 0;
    PROTOCOL_FIELDS(roleId, coatId, weaponId, name, level)
};

struct CRoomList {
    int num = 0;
    PROTOCOL_MESSAGE(CRoomList, num)
};

struct CFriendRoomList {
    PROTOCOL_MESSAGE(CFriendRoomList)
};

struct CEnterRoom {
    protocols::RoleId roleId = 0;
    PROTOCOL_MESSAGE(CEnterRoom, roleId)
};

struct CCreateRoom {
    PROTOCOL_MESSAGE(CCreateRoom)
};

struct SRoomList {
    std::vector<Room> rooms;
    PROTOCOL_MESSAGE(SRoomList, rooms)
};

struct SFriendRoomList {
    std::vector<Room> rooms;
    PROTOCOL_MESSAGE(SFriendRoomList, rooms)
};

struct SCurrentRoom {
    std::int64_t endTime = 0;    // 0 when in no room
    std::vector<Member> members; // the owner first
    std::int64_t lastEnterTime = 0;
    int profitRate = 0;
    PROTOCOL_MESSAGE(SCurrentRoom, endTime, members, lastEnterTime, profitRate)
};

struct SCampInfo {
    int trainNum = 0;
    PROTOCOL_MESSAGE(SCampInfo, trainNum)
};

struct SResultCode {
    ResultCode result{};
    PROTOCOL_MESSAGE(SResultCode, result)
};

protocols::Factory factory();

} // namespace camp
