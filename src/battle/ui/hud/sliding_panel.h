#pragma once

#include "engine/node.h"

namespace battle {

// A panel that rests beyond a side of the window. While it is open its button has slid out of the
// way, and a touch on the panel closes it. It stays where it is for as long as its nodes live.
class SlidingPanel {
public:
    // Opens at once when `shown` is set, and keeps that flag up to date.
    SlidingPanel(engine::Node& panel, engine::Node& button, bool left, bool& shown);
    SlidingPanel(const SlidingPanel&) = delete;
    SlidingPanel& operator=(const SlidingPanel&) = delete;

    void open() { slide(true); }

private:
    void slide(bool in);

    engine::Node& mPanel;
    engine::Node& mButton;
    engine::Vec2 mPanelRest, mButtonRest;
    float mInward;
    bool& mShown;
};

} // namespace battle
