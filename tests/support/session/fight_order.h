#pragma once

#include "battle/referee/contender.h"
#include "protocols/role/messages.h"

namespace server {

class Game;

// A fight that no request has asked for. Most types have no request, so only a test can reach them.
struct FightOrder {
    fight::FightType type = fight::FIGHT_TYPE_PVE;
    bool isLive = false;
    int resId = 0;        // the stage, which gives map and music
    battle::Team active;  // none: the role's own hero
    battle::Team passive; // none: the stage's monsters
    std::uint64_t seed = 1;

    // Sent as they stand after the end, in this order, whoever has won. The role gets nothing and
    // pays nothing, except that the cards of a live fight's `award` are real.
    std::optional<role::SDropYuanbao> dropYuanbao;
    std::optional<fight::SPVPFightAward> pvpAward;
    std::optional<fight::SWorldJJCFightAward> worldJjcAward;
    std::optional<fight::SFightAward> award;
};

// The id under which a computed fight is stored as a report, and 0 for a live one. Nothing when the
// role is not connected or a side has no fighter.
std::optional<fight::ReportId> startOrderedFight(Game& game, protocols::RoleId roleId,
                                                 FightOrder order);

} // namespace server
