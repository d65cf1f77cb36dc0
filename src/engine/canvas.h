#pragma once

#include "engine/render/draw_list.h"
#include "engine/texture.h"

namespace engine {

// What nodes draw on, in their own space and in design units. It only takes notes: the window
// paints them afterwards, and only where they differ from those of the frame before.
class Canvas {
public:
    // What holds for all drawing. `Node::visit` sets it up; a `draw` may change it at will.
    struct State {
        // From the present space to the window's pixels.
        Affine transform;
        Color tint;
        float alpha = 1;
        bool grey = false;
        bool additive = false;
        bool glides = false;
        PixelRect clip;
    };

    Canvas(DrawList& list, const State& state) : mList(list), mState(state) {}

    State& state() { return mState; }
    void clipTo(const Rect& rect);

    // Stretches the frame over `target`; a negative width or height mirrors it.
    void draw(const SpriteFrame& frame, const Rect& target, Color tint = {});
    // The frame at its own size with its pivot at the origin of `place`. A node can draw a whole
    // figure or a cloud of sparks this way, without a child for each picture.
    void draw(const SpriteFrame& frame, const Affine& place, Color tint = {});
    // Stretches the middle and keeps the borders, which shrink only where the target is too small.
    void drawSliced(const SpriteFrame& frame, const Insets& insets, const Rect& target,
                    Color tint = {});
    // Of the frame stretched over `target`, only a convex piece. Its corners are shares of the
    // target, (0, 0) at the bottom left; a triangle repeats its last.
    void drawPiece(const SpriteFrame& frame, const Rect& target, const Quad& piece);
    void fill(const Rect& target, Color color);

private:
    void note(const SpriteFrame& frame, Affine squareToPixels, const Quad& piece, Color tint,
              bool maySnap);

    DrawList& mList;
    State mState;
};

} // namespace engine
