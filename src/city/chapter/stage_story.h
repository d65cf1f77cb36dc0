#pragma once

#include <functional>

namespace ui {
class Frame;
}

namespace city {

// What is told before a stage's first fight: its opening scene, and what the guide has to say about
// a kind of stage that the player meets for the first time. `then` follows, at once if nothing is.
void tellBeforeStage(ui::Frame& frame, int stageId, std::function<void()> then);

// For the first win: the closing scene, then the notice of a function that the stage opens.
void tellAfterStage(ui::Frame& frame, int stageId);

// Whoever ends the game over the result is told at the next visit to the map: `noteFirstTry` keeps
// the stage in mind until `tellAfterStage` has come to its end.
void noteFirstTry(const ui::Frame& frame, int stageId);
void tellWhatIsLeft(ui::Frame& frame);

} // namespace city
