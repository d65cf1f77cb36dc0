#pragma once

#include "engine/node.h"
#include "role/components.h"

namespace ui {

class Frame;

// The card of an item: head in its quality, its numbers, its description. It is as high as what it
// has to say. With a `rival`, arrows tell where the item is better and where worse.
std::unique_ptr<engine::Node> createItemCard(Frame& frame, const role::ItemObject& item,
                                             const std::optional<role::ItemObject>& rival);

// The narrower, silver card of what the player already has.
std::unique_ptr<engine::Node> createOwnedItemCard(Frame& frame, const role::ItemObject& item);

} // namespace ui
