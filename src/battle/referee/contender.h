#pragma once

#include <vector>

#include "protocols/fight/messages.h"

namespace battle {

// A fighter as the server knows it before a fight.
struct Contender {
    fight::FighterPublic pubInfo;
    fight::FighterDetail detailInfo;
};

// One side of a fight, in the order in which its fighters enter.
using Team = std::vector<Contender>;

} // namespace battle
