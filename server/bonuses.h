#pragma once

#include "battle/referee/contender.h"
#include "cfg/config.h"
#include "protocols/role/messages.h"

// What raises a hero above its card, its level and its equipment.
namespace server {

// Shares are in parts per 10000.
void raiseHp(fight::FighterDetail& hero, int share);
void raiseAttack(fight::FighterDetail& hero, int share);

// A row of `cfixedattr`, and one of `cpropskill` with all that it lists. A missing row adds
// nothing.
void addFixedAttr(const cfg::Config& config, fight::FighterDetail& hero, int attrId);
void addPackage(const cfg::Config& config, fight::FighterDetail& hero, int proSkillId);

void addMilitaryRank(const cfg::Config& config, fight::FighterDetail& hero, int militaryRank);

// There is no smithy, so the weapon draws on the bag as the hero does for its equipment: it takes
// the best gems that fit it, and is strengthened as far as the enhancing stones reach.
void improveWeapon(const cfg::Config& config, battle::Contender& hero,
                   std::span<const role::Item> bag);

} // namespace server
