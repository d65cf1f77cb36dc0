#pragma once

#include "engine/sprite.h"

// Figures, animation files and maps: docs/animations.md.
namespace zarn {

// The layer that animations move and scale as their camera.
inline constexpr int CAMERA_TAG = 20140121;
// The figure inside an `ArmatureNodeGrid`.
inline constexpr int REAL_TAG = 20149527;

// None, or an empty frame, when the picture is missing.
std::unique_ptr<engine::Sprite> createSpriteFromPath(engine::Director& director,
                                                     std::string_view path);
engine::SpriteFrame createSpriteFrameFromPath(engine::Director& director, std::string_view path);

// The numbers of the relative positions. Those of fighters lie in the camera layer.
namespace anchor {
inline constexpr int kLeftFighter = 0;
inline constexpr int kRightFighter = 2;
// Where the fighters are at the moment, as the fight reports it; maps lean with them.
inline constexpr int kLeftFighterNow = 4;
inline constexpr int kRightFighterNow = 5;
// Where the camera layer rests, so that the stage is in the middle of a tall window.
inline constexpr int kVisibleOrigin = 7;
inline constexpr int kScreenSize = 9;
} // namespace anchor

// (0, 0) for a number that names no anchor.
engine::Vec2 getRelativePosition(engine::Director& director, int anchor);
void setRelativePosition(engine::Director& director, int anchor, engine::Vec2 position);

// Lets screen documents and animation files hold <figure> and <animation> elements.
void addElementKinds(engine::Director& director);

} // namespace zarn
