#pragma once

#include "city/chapter/chapter_map.h"
#include "engine/node.h"

namespace ui {
class Frame;
}

namespace city {

// Lays one page of stages on the road that every land has, with the player's lead on the next one.
// A stage's button is named "stage<id>".
void layRoad(ui::Frame& frame, engine::Node& road, const ChapterMap& map, int page,
             const std::function<void(const MapStage&)>& onStageClick);

// "ด่านที่ 8", or what the elite stage is called.
std::string titleOf(const ui::Frame& frame, const MapStage& stage);

} // namespace city
