#pragma once

#include "ui/story/dialog_line.h"

#include <functional>

namespace ui {

struct Conversation {
    std::vector<DialogLine> lines;
    std::string title; // none for a tip of the guide
    std::string map;   // the path of a map to stand on; none lets the screen show through
};

// Shows the lines over the running scene, one for each tap, with a button that skips the rest.
// `then` runs once when they are over, and at once when there are none.
void playConversation(Frame& frame, Conversation conversation, std::function<void()> then);

// The same for a row of `cscenario`.
void playScenario(Frame& frame, int scenarioId, std::string map, std::function<void()> then);

} // namespace ui
