#pragma once

#include "protocols/packet.h"

// Rankings.
namespace ranklist {

enum : protocols::TypeId {
    CRanklistType = 901,
    SRanklistType = 902,
};

PROTOCOL_ENUM(RanklistType, WinStreakRankList)

// In the win-streak ranking the values are the streak and the hero card.
struct Entry {
    std::string name;
    int level = 0;
    int value0 = 0;
    int value1 = 0;
    PROTOCOL_FIELDS(name, level, value0, value1)
};

struct CRanklist {
    RanklistType ranklistType{};
    int iStart = 0;
    int iEnd = 0;
    PROTOCOL_MESSAGE(CRanklist, ranklistType, iStart, iEnd)
};

struct SRanklist {
    RanklistType ranklistType{};
    std::vector<Entry> content;
    PROTOCOL_MESSAGE(SRanklist, ranklistType, content)
};

protocols::Factory factory();

} // namespace ranklist
