#include "engine/text/label.h"

#include "base/utf8.h"
#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/text/fonts.h"
#include "engine/text/markup.h"
#include "engine/text/text_picture.h"

#include <cmath>

namespace engine {
namespace {

// In pixels. The first leaves room for marks and outline in the 8192 that graphics cards take.
constexpr float kLargestPicture = 7000;
constexpr float kLargestLetter = 500;

// The scale at which a label is painted moves in steps, and not at all near 1: a popup that grows
// or a button that is pressed must not paint its texts anew in every frame.
float paintedScale(float scale)
{
    constexpr float kStep = 0.25f, kLargest = 3, kSlack = 0.01f;
    if (scale > 0.76f && scale < 1.15f)
        return 1;
    return std::clamp(std::ceil(scale / kStep - kSlack) * kStep, kStep, kLargest);
}

} // namespace

Label::Label(Director& director, std::string text, TextStyle style)
    : Node(director), mText(std::move(text)), mStyle(style)
{
    setAnchor({0.5f, 0.5f});
    layOut();
}

void Label::setText(std::string text)
{
    if (text == mText)
        return;
    mText = std::move(text);
    layOut();
}

void Label::setStyle(const TextStyle& style)
{
    if (style == mStyle)
        return;
    mStyle = style;
    layOut();
}

void Label::setTextColor(Color color)
{
    TextStyle style = mStyle;
    style.color = color;
    setStyle(style);
}

std::string Label::caption() const
{
    return mStyle.markup ? utf8::encode(parseMarkup(mText).letters) : mText;
}

bool Label::setTextProperty(std::string_view name, std::string_view value)
{
    if (name != "text")
        return Node::setTextProperty(name, value);
    setText(std::string(value));
    return true;
}

void Label::layOut()
{
    mLayout = director().shared<Fonts>().layOut(mText, mStyle);
    mPaintedDensity = 0;
    setContentSize({mLayout.width, mLayout.height});
    markChanged();
}

void Label::paint(float density)
{
    mPaintedDensity = density;
    // A text too large for one texture gets softer rather than lost.
    density = std::min({density, kLargestPicture / std::max(mLayout.width, mLayout.height),
                        kLargestLetter / mLayout.size});
    TextPicture picture = paintText(mLayout, mStyle, density);
    mPictureBox = {picture.left / density, picture.bottom / density, picture.image.width / density,
                   picture.image.height / density};
    mPicture = picture.image.pixels.empty()
                   ? SpriteFrame()
                   : SpriteFrame(Texture::create(std::move(picture.image), density));
}

void Label::draw(Canvas& canvas)
{
    const Affine& toPixels = canvas.state().transform;
    const float pixelsPerUnit = director().pixelsPerUnit();
    const float scale = std::hypot(toPixels.c, toPixels.d) / pixelsPerUnit;
    if (const float density = paintedScale(scale) * pixelsPerUnit; density != mPaintedDensity)
        paint(density);
    canvas.draw(mPicture, mPictureBox);
}

} // namespace engine
