#pragma once

#include <span>
#include <string>
#include <vector>

namespace ui {

class Frame;

// One line of a conversation, ready to be shown.
struct DialogLine {
    int coatId = 0; // the hero card whose figure speaks
    bool left = true;
    std::string name;
    std::string text;
    bool markup = true; // false where a name has been put into the text
    std::string sound;  // a voice clip, or empty
};

// The rows of `cdialog`, with "@" replaced by the player's name and "#" by the companion's. A key
// without a row is logged and left out.
std::vector<DialogLine> dialogLines(const Frame& frame, std::span<const int> keys);

} // namespace ui
