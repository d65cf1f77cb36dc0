#pragma once

#include "ui/popup.h"

namespace ui {

// The overlay that takes every touch while the client waits for the server. It shows itself only
// when the wait gets noticeable.
class LoadingUI {
public:
    explicit LoadingUI(Frame& frame) : mFrame(frame) {}

    // With `seconds` it goes by itself after that long. Its sign comes after `patience` seconds.
    void enable(std::optional<double> seconds = {}, double patience = 0.3);
    void disable();
    bool isEnabled() const { return mPopup && mPopup->isOpen(); }

private:
    Frame& mFrame;
    engine::Handle<Popup> mPopup;
    engine::Timer mLimit;
};

} // namespace ui
