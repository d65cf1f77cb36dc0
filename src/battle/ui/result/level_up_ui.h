#pragma once

#include <functional>

namespace ui {
class Frame;
}

namespace battle {

// Congratulates the player over the running scene. One fight can bring several levels, so it names
// the role's present level where that is higher than `level`.
void showInBattle(ui::Frame& frame, int level, std::function<void()> onClosed);

} // namespace battle
