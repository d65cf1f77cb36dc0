#include "engine/canvas.h"

#include <cmath>

namespace engine {
namespace {

constexpr Quad kWhole{{{0, 0}, {1, 0}, {1, 1}, {0, 1}}};
// Below this many pixels a texel, the picture at half its size looks smoother.
constexpr float kHalveBelow = 0.6f;
constexpr float kFarAway = 1e6f;

constexpr Affine squareTo(const Rect& rect)
{
    return {rect.width, 0, 0, rect.height, rect.x, rect.y};
}

// The pixels whose middles lie inside.
PixelRect pixelsOf(float left, float top, float right, float bottom)
{
    const auto edge = [](float at) {
        return int(std::ceil(std::clamp(at, -kFarAway, kFarAway) - 0.5f));
    };
    return {edge(left), edge(top), edge(right) - edge(left), edge(bottom) - edge(top)};
}

PixelRect pixelsOf(const Quad& q)
{
    const auto [left, right] = std::minmax({q[0].x, q[1].x, q[2].x, q[3].x});
    const auto [top, bottom] = std::minmax({q[0].y, q[1].y, q[2].y, q[3].y});
    return pixelsOf(left, top, right, bottom);
}

// Goes down to the copy of the texture whose texels are about as large as the window's pixels.
void pickResolution(DrawCommand& command)
{
    Affine& map = command.toTexture;
    const auto texelsAPixel = [&map] {
        return std::min(Vec2{map.a, map.c}.length(), Vec2{map.b, map.d}.length());
    };
    while (texelsAPixel() * kHalveBelow > 1 && command.source.width > 2 &&
           command.source.height > 2) {
        const PixelRect was = command.source;
        command.source = {was.x / 2, was.y / 2, (was.right() + 1) / 2 - was.x / 2,
                          (was.bottom() + 1) / 2 - was.y / 2};
        command.texture = command.texture->halved();
        map = Affine::scaling(0.5f, 0.5f) * map;
    }
    command.texture->keepForPainting();
}

// Moves an upright picture of just its own size onto whole pixels.
void snap(DrawCommand& command)
{
    Affine& map = command.toTexture;
    const auto isOwnSize = [](float texelsAPixel, int texels) {
        return std::abs(std::abs(texelsAPixel) - 1) * float(texels) < 0.25f;
    };
    if (map.b != 0 || map.c != 0 || !isOwnSize(map.a, command.source.width) ||
        !isOwnSize(map.d, command.source.height))
        return;

    const Vec2 corner = command.corners[0];
    const Vec2 texel = map.apply(corner);
    map.a = std::copysign(1.0f, map.a);
    map.d = std::copysign(1.0f, map.d);
    // A picture of odd size in the middle of something lies just between two pixels: always
    // deciding the same way keeps it from trembling.
    map.tx = std::floor(texel.x - map.a * corner.x + 0.51f);
    map.ty = std::floor(texel.y - map.d * corner.y + 0.51f);
    const Vec2 moved{(texel.x - map.tx) * map.a - corner.x, (texel.y - map.ty) * map.d - corner.y};
    for (Vec2& each : command.corners)
        each += moved;
}

// The four lines of a nine-slice along one axis.
std::array<float, 4> cuts(float start, float length, float first, float last)
{
    const float shrink = first + last > length ? length / (first + last) : 1;
    return {start, start + first * shrink, start + length - last * shrink, start + length};
}

// The same in texels. At least one texel is left for the middle.
std::array<int, 4> texelCuts(int start, int length, float first, float last)
{
    const int before = std::clamp(int(std::lround(first)), 0, length - 1);
    const int after = std::clamp(int(std::lround(last)), 0, length - 1 - before);
    return {start, start + before, start + length - after, start + length};
}

} // namespace

void Canvas::clipTo(const Rect& rect)
{
    const Rect box = mState.transform.apply(rect);
    mState.clip = mState.clip.intersected(pixelsOf(box.x, box.y, box.right(), box.top()));
}

void Canvas::draw(const SpriteFrame& frame, const Rect& target, Color tint)
{
    if (frame)
        note(frame, mState.transform * squareTo(target), kWhole, tint, !mState.glides);
}

void Canvas::draw(const SpriteFrame& frame, const Affine& place, Color tint)
{
    const Size size = frame.size();
    const Rect target{-frame.pivot.x * size.width, -frame.pivot.y * size.height, size.width,
                      size.height};
    if (frame)
        note(frame, mState.transform * place * squareTo(target), kWhole, tint, !mState.glides);
}

void Canvas::drawPiece(const SpriteFrame& frame, const Rect& target, const Quad& piece)
{
    if (frame)
        note(frame, mState.transform * squareTo(target), piece, {}, !mState.glides);
}

void Canvas::fill(const Rect& target, Color color)
{
    note({}, mState.transform * squareTo(target), kWhole, color, false);
}

void Canvas::drawSliced(const SpriteFrame& frame, const Insets& insets, const Rect& target,
                        Color tint)
{
    if (!frame || frame.pixels.isEmpty() || target.isEmpty())
        return;
    const float density = frame.texture->density();
    const PixelRect& all = frame.pixels;
    const auto us = texelCuts(all.x, all.width, insets.left * density, insets.right * density);
    const auto vs = texelCuts(all.y, all.height, insets.top * density, insets.bottom * density);
    auto xs = cuts(target.x, target.width, insets.left, insets.right);
    auto ys = cuts(target.y, target.height, insets.bottom, insets.top);

    // Upright, the lines go onto whole pixels: sharp borders, and no seam between the slices.
    Affine toPixels = mState.transform;
    if (toPixels.b == 0 && toPixels.c == 0) {
        for (float& x : xs)
            x = std::floor(toPixels.a * x + toPixels.tx + 0.51f);
        for (float& y : ys)
            y = std::floor(toPixels.d * y + toPixels.ty + 0.51f);
        toPixels = {};
    }

    SpriteFrame slice = frame;
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            slice.pixels = {us[column], vs[2 - row], us[column + 1] - us[column],
                            vs[3 - row] - vs[2 - row]};
            const Rect place{xs[column], ys[row], xs[column + 1] - xs[column],
                             ys[row + 1] - ys[row]};
            note(slice, toPixels * squareTo(place), kWhole, tint, false);
        }
    }
}

void Canvas::note(const SpriteFrame& frame, Affine squareToPixels, const Quad& piece, Color tint,
                  bool maySnap)
{
    DrawCommand command{.tint = tint * mState.tint, .additive = mState.additive};
    command.tint.a = std::uint8_t(command.tint.a * std::clamp(mState.alpha, 0.0f, 1.0f) + 0.5f);
    const auto pixelsToSquare = squareToPixels.inverted();
    if (command.tint.a == 0 || !pixelsToSquare ||
        !std::isfinite(squareToPixels.tx + squareToPixels.ty))
        return;
    for (std::size_t corner = 0; corner < piece.size(); ++corner)
        command.corners[corner] = squareToPixels.apply(piece[corner]);
    if (pixelsOf(command.corners).intersected(mState.clip).isEmpty())
        return;

    if (mState.grey)
        command.tint = Color::rgb(command.tint.brightness() * 0x010101u, command.tint.a);
    if (frame) {
        const PixelRect& source = frame.pixels;
        command.source = source.intersected(frame.texture->bounds());
        if (command.source.isEmpty())
            return;
        command.texture = frame.texture;
        command.toTexture = squareTo({float(source.x), float(source.bottom()), float(source.width),
                                      float(-source.height)}) *
                            *pixelsToSquare;
        pickResolution(command);
        if (mState.grey)
            command.texture = command.texture->greyed();
        if (maySnap)
            snap(command);
    }
    command.bounds = pixelsOf(command.corners).intersected(mState.clip);
    mList.push_back(std::move(command));
}

} // namespace engine
