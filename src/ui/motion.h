#pragma once

#include "engine/node.h"

namespace ui {

// Runs the action by the wall clock. What lies over a fight must neither race with it nor freeze
// with the clocks of its pause.
engine::Timer runInRealTime(engine::Node& node, const engine::Action& action);

// How every panel of the game arrives.
void growIn(engine::Node& panel);
void fadeIn(engine::Node& node);

// Above the others of its z order.
void bringToFront(engine::Node& node);

} // namespace ui
