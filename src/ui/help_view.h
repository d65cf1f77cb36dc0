#pragma once

#include <string_view>

namespace ui {

class Frame;

// Shows a page of cfg/chelp.tsv in a window over the running scene.
class HelpView {
public:
    explicit HelpView(Frame& frame) : mFrame(frame) {}

    // An unknown name is logged.
    void show(std::string_view pageName) const;

private:
    Frame& mFrame;
};

} // namespace ui
