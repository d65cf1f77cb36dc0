#pragma once

#include "ui/screen.h"

namespace ui {

// "guideTipUI": the guide speaks the pages of a row of cfg/cguidetip.tsv, one for each tap.
// "popup" takes the row's id and a function.
class GuideTipUI : public Screen {
public:
    explicit GuideTipUI(Frame& frame);

    // `onClosed` runs once, after the last page; at once when there is no such tip.
    void popup(int tipId, const std::function<void()>& onClosed);
};

} // namespace ui
