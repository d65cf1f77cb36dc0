#pragma once

#include "ui/screen.h"

namespace ui {

// "guideTipUI": the guide speaks a row of cfg/cguidetip.tsv: the `lines` of `cdialog` that it
// lists, or else its own `text`. "popup" takes the row's id and a function.
class GuideTipUI : public Screen {
public:
    explicit GuideTipUI(Frame& frame);

    // `onClosed` runs once, after the last line; at once when there is no such tip.
    void popup(int tipId, const std::function<void()>& onClosed);
};

} // namespace ui
