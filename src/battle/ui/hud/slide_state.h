#pragma once

namespace battle {

// Which side panels are open. It outlives a fight, so that the next one opens them again.
struct SlideState {
    bool showLeftAttr = false;
    bool showRightAttr = false;
    bool showRightSkill = false;
};

} // namespace battle
