/*
 * Draws the share of a picture that a percentage stands for, as a bar or as the sweep of a clock's
 * hand. setPercent and the property "percent" lead to the same clamped value, which draw turns
 * into a width or an angle. progressTo animates it through the property alone.
 */
#include "engine/progress.h"

#include "engine/canvas.h"
#include "engine/director.h"

#include <cmath>

namespace engine {

Progress::Progress(Director& director, SpriteFrame frame, Shape shape)
    : Node(director), mShape(shape)
{
    setAnchor({0.5f, 0.5f});
    setFrame(std::move(frame));
}

Progress::Progress(Director& director, std::string_view path, Shape shape)
    : Progress(director, director.textures().frame(path), shape)
{
}

void Progress::setFrame(SpriteFrame frame)
{
    restyle(mFrame, frame);
    if (contentSize() == Size{})
        setContentSize(frame.size());
}

void Progress::setPercent(float percent)
{
    // A share of nothing is not a number, and shows as empty.
    restyle(mPercent, percent > 0 ? std::min(percent, 100.0f) : 0);
}

bool Progress::setProperty(std::string_view name, float value)
{
    if (name != "percent")
        return Node::setProperty(name, value);
    setPercent(value);
    return true;
}

std::optional<float> Progress::property(std::string_view name) const
{
    return name == "percent" ? mPercent : Node::property(name);
}

void Progress::draw(Canvas& canvas)
{
    mShape == Shape::Radial ? drawRadial(canvas) : drawBar(canvas);
}

void Progress::drawBar(Canvas& canvas) const
{
    const Rect whole = Rect::of(contentSize());
    const float width = whole.width * mPercent / 100;
    const Rect filled{mReversed ? whole.width - width : 0, 0, width, whole.height};
    if (mShape == Shape::Stretch)
        return canvas.drawSliced(mFrame, mFrame.sliceInsets(), filled);

    // The picture is laid out at full size and cut by the clip, so its borders are not squeezed.
    // Node::visit puts the clip back after draw.
    if (mFrame.insets != Insets{}) {
        canvas.clipTo(filled);
        return canvas.drawSliced(mFrame, mFrame.insets, whole);
    }
    // At 30 percent reversed, the shares run from 0.7 to 1.
    const float from = mReversed ? 1 - mPercent / 100 : 0;
    const float to = from + mPercent / 100;
    canvas.drawPiece(mFrame, whole, {{{from, 0}, {to, 0}, {to, 1}, {from, 1}}});
}

void Progress::drawRadial(Canvas& canvas) const
{
    // Where a clock's hand at that angle leaves the square.
    const auto rim = [this](float degrees) {
        const Vec2 hand{std::sin(radians(degrees)) * (mReversed ? -1.0f : 1.0f),
                        std::cos(radians(degrees))};
        // Dividing by the larger part puts the point on the edge of the unit square: 45 degrees
        // gives (1, 1), 90 gives (1, 0.5).
        return Vec2{0.5f, 0.5f} + hand / (2 * std::max(std::abs(hand.x), std::abs(hand.y)));
    };
    const float sweep = mPercent * 3.6f;
    // Each piece covers at most a quarter, with the square's corner at from + 45. 40 percent is
    // 144 degrees: rim points 0, 45, 90, then 90, 135, 144.
    for (float from = 0; from < sweep; from += 90) {
        const float to = std::min(from + 90, sweep);
        canvas.drawPiece(mFrame, Rect::of(contentSize()),
                         {Vec2{0.5f, 0.5f}, rim(from), rim(std::min(from + 45, to)), rim(to)});
    }
}

Action act::progressTo(double seconds, float percent, Ease ease)
{
    const auto begin = [percent](Node& node) {
        // The starting value is read when `begin` gets its node, not when the action is made.
        return [&node, percent, from = node.property("percent").value_or(0)](float share) {
            node.setProperty("percent", mix(from, percent, share));
        };
    };
    return tween(seconds, begin, ease);
}

} // namespace engine
