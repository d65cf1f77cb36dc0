#pragma once

#include "engine/texture.h"

#include <array>

namespace engine {

using Quad = std::array<Vec2, 4>;

// One convex patch of the window, filled with a picture or a plain colour.
struct DrawCommand {
    // None for a plain colour.
    TexturePtr texture;
    // The texels that belong to the picture.
    PixelRect source;
    // From a point of the window to a point of the texture, both in pixels.
    Affine toTexture;
    // In the window's pixels.
    Quad corners;
    // The pixels that may be touched: the box around the corners, cut to the clip.
    PixelRect bounds;
    Color tint;
    bool additive = false;

    bool operator==(const DrawCommand&) const = default;
};

// A whole frame, back to front.
using DrawList = std::vector<DrawCommand>;

// A few boxes that do not overlap and cover every pixel in which the two frames can differ.
std::vector<PixelRect> damageBetween(const DrawList& before, const DrawList& after);

} // namespace engine
