#pragma once

#include "zarn/role_armature.h"

namespace cfg {
class Row;
}
namespace role {
class OwnRole;
}

// What several screens show in the same way.
namespace ui {

class Frame;

inline constexpr int kMostStars = 3;

// "118/120".
std::string energyText(const role::OwnRole& self);
// "พลัง 12,400".
std::string powerText(const Frame& frame, int power);
// "25 EXP".
std::string expText(const Frame& frame, int exp);

// A row of `cfuben` names its place in colour, with the difficulty right behind; here a blank parts
// them.
std::string stageName(const cfg::Row& stage);

// The hero card that models the player's lead; 0 without one.
int leadCardOf(const role::OwnRole& self);
// Makes the figure look as the hero card does. An unknown card changes nothing.
void dressAs(const Frame& frame, zarn::RoleArmature& figure, int cardId);

// The portrait of a hero card in its border, around the origin of `place`.
void addHead(const Frame& frame, engine::Node& place, int cardId);

// Three stars around the origin of `place`, with dark sockets for those not earned.
void addStars(engine::Node& place, int earned, float size);

// A row of items whose first stands at the origin of `place`; a tap opens an item's card. Answers
// the distance from the first to the last.
float addItems(Frame& frame, engine::Node& place, std::span<const int> itemIds);

} // namespace ui
