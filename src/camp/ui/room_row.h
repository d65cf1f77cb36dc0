#pragma once

#include "engine/controls/button.h"
#include "protocols/camp/messages.h"

namespace ui {
class Frame;
}

// One room in the lobby's list.
namespace camp {

inline constexpr engine::Size kRoomRow{720, 45};

// Gives a new cell its background. Answers the node for the row's content, emptied.
engine::Node& emptyRoomRow(engine::Node& cell);

// Answers the button that joins the room; it is named "enter<owner>".
engine::Button& fillRoomRow(const ui::Frame& frame, engine::Node& content, const Room& room,
                            const std::string& experience);

// Brings the time to join up to date. It never enables the button.
void refreshRoomRow(const ui::Frame& frame, engine::Node& cell, const Room& room);

} // namespace camp
