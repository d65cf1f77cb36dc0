#pragma once

#include <vector>

namespace ui {

class Frame;

// The window that shows what the player has just received. A tap on an item opens its card.
class GotItems {
public:
    struct Entry {
        int itemId = 0;
        int num = 1;
    };

    explicit GotItems(Frame& frame) : mFrame(frame) {}

    // Unknown items are logged and left out; with none left, nothing opens.
    void show(const std::vector<Entry>& entries) const;

private:
    Frame& mFrame;
};

} // namespace ui
