#pragma once

#include "base/hash.h"
#include "battle/referee/auto_fight.h"

namespace battle {

// A hash of every field, the same on every machine. Pass an earlier result to go on from it.
std::uint64_t hashOfEvent(const fight::Event& event, std::uint64_t hash = kEmptyHash);
std::uint64_t hashOfFight(const PlayedFight& played, std::uint64_t hash = kEmptyHash);

} // namespace battle
