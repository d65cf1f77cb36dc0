#pragma once

#include "protocols/packet.h"

// Stages.
namespace fuben {

enum : protocols::TypeId {
    CEnterFubenType = 601,
    SResultCodeType = 602,
    CYBTurnCardType = 603,
    SYBTurnCardType = 604,
};

// The last three refuse a paid card flip; REFUSED shows nothing.
PROTOCOL_ENUM(ResultCode, FUBEN_NOT_OPEN, FUBEN_NO_ENERGY, FUBEN_NO_YUANBAO, PKG_FULL, REFUSED)

// Answered by the start of a live fight, or by a result code.
struct CEnterFuben {
    int fubenId = 0;
    PROTOCOL_MESSAGE(CEnterFuben, fubenId)
};

struct SResultCode {
    ResultCode result{};
    PROTOCOL_MESSAGE(SResultCode, result)
};

struct CYBTurnCard {
    PROTOCOL_MESSAGE(CYBTurnCard)
};

struct SYBTurnCard {
    PROTOCOL_MESSAGE(SYBTurnCard)
};

protocols::Factory factory();

} // namespace fuben
