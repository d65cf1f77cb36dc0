#pragma once

#include "protocols/packet.h"

// Achievements and titles.
namespace achievement {

enum : protocols::TypeId {
    CAchvInfoType = 1001,
    CAchvTitleType = 1002,
    CGetAchvRewardType = 1003,
    CTitleUpType = 1004,
    CGetTitleRewardType = 1005,
    SAchvInfoType = 1006,
    SAchvTitleType = 1007,
    SResultCodeType = 1008,
    STitleUpType = 1009,
    SGetAchvRewardType = 1010,
    SGetTitleRewardType = 1011,
    SNewAchvType = 1012,
};

// REFUSED is any other refusal, and shows nothing: the screens check before they ask.
PROTOCOL_ENUM(ResultCode, PKG_FULL, REFUSED)

struct Progress {
    int achvId = 0;
    int step = 0;
    std::int64_t curValue = 0;
    bool getReward = false; // it has been claimed
    PROTOCOL_FIELDS(achvId, step, curValue, getReward)
};

struct CAchvInfo {
    int showType = 0;
    PROTOCOL_MESSAGE(CAchvInfo, showType)
};

struct CAchvTitle {
    PROTOCOL_MESSAGE(CAchvTitle)
};

struct CGetAchvReward {
    int achvId = 0;
    PROTOCOL_MESSAGE(CGetAchvReward, achvId)
};

struct CTitleUp {
    PROTOCOL_MESSAGE(CTitleUp)
};

struct CGetTitleReward {
    int titleId = 0;
    PROTOCOL_MESSAGE(CGetTitleReward, titleId)
};

struct SAchvInfo {
    int showType = 0;
    std::vector<Progress> achvList;
    PROTOCOL_MESSAGE(SAchvInfo, showType, achvList)
};

struct SAchvTitle {
    int titleId = 0;
    int allAchv = 0;
    bool getReward = false; // the title's gift has been claimed
    PROTOCOL_MESSAGE(SAchvTitle, titleId, allAchv, getReward)
};

struct SResultCode {
    ResultCode result{};
    PROTOCOL_MESSAGE(SResultCode, result)
};

struct STitleUp {
    int newTitleId = 0;
    PROTOCOL_MESSAGE(STitleUp, newTitleId)
};

struct SGetAchvReward {
    int achvId = 0;
    PROTOCOL_MESSAGE(SGetAchvReward, achvId)
};

struct SGetTitleReward {
    int titleId = 0;
    PROTOCOL_MESSAGE(SGetTitleReward, titleId)
};

// A step has been finished. Without one, it only says that a reward still waits.
struct SNewAchv {
    int achvId = 0;
    int step = 0;
    PROTOCOL_MESSAGE(SNewAchv, achvId, step)
};

protocols::Factory factory();

} // namespace achievement
