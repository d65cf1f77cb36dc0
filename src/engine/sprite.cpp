/*
 * Draws pictures and plain rectangles as nodes, and plays frame animations on sprites. A picture
 * given by its path is fetched from the director's textures and then goes through setFrame like
 * any other, which also settles the content size. The draw methods fill whatever that size is, so
 * stretching needs no state of its own.
 */
#include "engine/sprite.h"

#include "engine/canvas.h"
#include "engine/director.h"

namespace engine {

Sprite::Sprite(Director& director, SpriteFrame frame) : Node(director)
{
    // Read before the frame is moved away. setFrame leaves the anchor alone, so later pictures do
    // not bring their pivot along.
    setAnchor(frame.pivot);
    setFrame(std::move(frame));
}

Sprite::Sprite(Director& director, std::string_view path)
    : Sprite(director, director.textures().frame(path))
{
}

void Sprite::setFrame(SpriteFrame frame)
{
    restyle(mFrame, frame);
    if (!mKeepsSize)
        setContentSize(frame.size());
}

void Sprite::setImage(std::string_view path)
{
    setFrame(director().textures().frame(path));
}

void Sprite::keepSize(Size size)
{
    mKeepsSize = true;
    setContentSize(size);
}

bool Sprite::setTextProperty(std::string_view name, std::string_view value)
{
    if (name != "image")
        return Node::setTextProperty(name, value);
    setImage(value);
    return true;
}

void Sprite::draw(Canvas& canvas)
{
    // A flipped picture starts at the far edge and runs back: at width 40 it begins at x 40 with
    // width -40, and so covers the same box.
    const auto [width, height] = contentSize();
    canvas.draw(mFrame, Rect{mFlippedX ? width : 0, mFlippedY ? height : 0,
                             mFlippedX ? -width : width, mFlippedY ? -height : height});
}

NineSlice::NineSlice(Director& director, SpriteFrame frame, Size size) : Node(director)
{
    setAnchor({0.5f, 0.5f});
    // Has to precede setFrame, which takes the picture's size only while the content size is still
    // zero.
    setContentSize(size);
    setFrame(std::move(frame));
}

NineSlice::NineSlice(Director& director, std::string_view path, Size size)
    : NineSlice(director, director.textures().frame(path), size)
{
}

void NineSlice::setFrame(SpriteFrame frame)
{
    restyle(mFrame, frame);
    // This replaces insets that were set by hand, so setInsets has to be called after a change of
    // picture, not before.
    setInsets(frame.sliceInsets());
    if (contentSize() == Size{})
        setContentSize(frame.size());
}

void NineSlice::setImage(std::string_view path)
{
    setFrame(director().textures().frame(path));
}

bool NineSlice::setTextProperty(std::string_view name, std::string_view value)
{
    if (name != "image")
        return Node::setTextProperty(name, value);
    setImage(value);
    return true;
}

void NineSlice::draw(Canvas& canvas)
{
    canvas.drawSliced(mFrame, mInsets, Rect::of(contentSize()));
}

ColorLayer::ColorLayer(Director& director, Color color, Size size) : Node(director)
{
    setColor(color);
    setOpacity(color.a);
    setContentSize(size);
    // What stands on a dark veil is not to be dark itself.
    setCascades(false);
}

void ColorLayer::draw(Canvas& canvas)
{
    // The colour and its alpha were given to the node by the constructor, so the fill itself is
    // plain white.
    canvas.fill(Rect::of(contentSize()), colors::kWhite);
}

Action act::animate(FrameAnimation animation)
{
    if (animation.frames.empty())
        return delay(0);
    std::vector<Action> steps;
    for (const SpriteFrame& frame : animation.frames) {
        // The picture changes as the step starts, and the step then only lasts its time: three
        // frames at 0.1 make a round of 0.3 seconds. A node that is not a sprite just waits as
        // long.
        steps.push_back(tween(animation.delayPerFrame, [frame](Node& node) {
            if (auto* sprite = dynamic_cast<Sprite*>(&node))
                sprite->setFrame(frame);
            return [](float) {};
        }));
    }
    const Action all = repeat(sequence(std::move(steps)), animation.loops);
    if (!animation.restoresOriginalFrame)
        return all;

    // Wrapped so that the original frame is read when the action starts on a node, not when the
    // action is built. It is put back once all rounds are over.
    return Action([all](Node& node) {
        auto* sprite = dynamic_cast<Sprite*>(&node);
        if (!sprite)
            return all.start(node);
        const auto restore = [sprite, original = sprite->frame()] { sprite->setFrame(original); };
        return sequence({all, call(restore)}).start(node);
    });
}

} // namespace engine
