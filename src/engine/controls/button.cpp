#include "engine/controls/button.h"

#include "engine/canvas.h"
#include "engine/director.h"

#include <cmath>

namespace engine {
namespace {

constexpr float kSmallestTouchArea = 60;
constexpr float kSlackWhileHeld = 16; // a finger rolls a little as it lifts
constexpr float kTitleMargin = 14;
constexpr float kIconGap = 6;
constexpr int kZoomAction = 0x200B;

} // namespace

Button::Button(Director& director, std::string_view image, Size size) : Control(director)
{
    setAnchor({0.5f, 0.5f});
    setContentSize(size);
    if (!image.empty())
        setBackground(State::Normal, image);
    setTouchListener({
        .began = [this](const Touch& touch) { return touchBegan(touch); },
        .moved = [this](const Touch& touch) { touchMoved(touch); },
        .ended =
            [this](const Touch& touch) {
                touchEnded(reaches(touch.location, kSlackWhileHeld) ? ControlEvent::TouchUpInside
                                                                    : ControlEvent::TouchUpOutside);
            },
        .cancelled = [this](const Touch&) { touchEnded(ControlEvent::TouchCancel); },
    });
}

void Button::setBackground(State state, SpriteFrame frame)
{
    if (state == State::Normal && contentSize() == Size())
        setContentSize(frame.size());
    restyle(look(state).background, frame);
}

void Button::setBackground(State state, std::string_view image)
{
    setBackground(state, director().textures().frame(image));
}

void Button::setTitle(std::string title)
{
    if (!mTitle)
        mTitle = add<Label>();
    mTitle->setText(std::move(title));
    arrange();
}

void Button::setTitleStyle(State state, const TextStyle& style)
{
    look(state).titleStyle = style;
    arrange();
}

void Button::setIcon(std::string_view image, float size)
{
    if (!mIcon)
        mIcon = add<Sprite>();
    mIcon->keepSize({size, size});
    mIcon->setImage(image);
    arrange();
}

void Button::setTitleOffset(Vec2 offset)
{
    mTitleOffset = offset;
    arrange();
}

void Button::setSelected(bool selected)
{
    restyle(mSelected, selected);
    arrange();
}

Button::State Button::state() const
{
    if (!isEnabled())
        return State::Disabled;
    return mSelected ? State::Selected : mHighlighted ? State::Highlighted : State::Normal;
}

std::string Button::caption() const
{
    return mTitle ? mTitle->caption() : std::string();
}

void Button::draw(Canvas& canvas)
{
    const SpriteFrame& own = look(state()).background;
    const SpriteFrame& frame = own ? own : look(State::Normal).background;
    if (frame.insets == Insets())
        canvas.draw(frame, Rect::of(contentSize()));
    else
        canvas.drawSliced(frame, frame.insets, Rect::of(contentSize()));
}

void Button::onEnabledChanged()
{
    setHighlighted(false);
    markChanged();
    arrange();
}

bool Button::reaches(Vec2 world, float slack) const
{
    const Rect box = worldBox();
    const Vec2 way = world - box.centre();
    return !box.isEmpty() &&
           std::abs(way.x) <= std::max(box.width, kSmallestTouchArea) / 2 + slack &&
           std::abs(way.y) <= std::max(box.height, kSmallestTouchArea) / 2 + slack;
}

bool Button::touchBegan(const Touch& touch)
{
    if (mHeld || !isEnabled() || !reaches(touch.location, 0))
        return false;
    mHeld = true;
    setHighlighted(true);
    sendEvent(ControlEvent::TouchDown);
    return true;
}

void Button::touchMoved(const Touch& touch)
{
    const bool wasInside = mHighlighted;
    const bool inside = isEnabled() && reaches(touch.location, kSlackWhileHeld);
    setHighlighted(inside);
    if (inside)
        sendEvent(wasInside ? ControlEvent::DragInside : ControlEvent::DragEnter);
    else
        sendEvent(wasInside ? ControlEvent::DragExit : ControlEvent::DragOutside);
}

void Button::touchEnded(ControlEvent event)
{
    mHeld = false;
    setHighlighted(false);
    sendEvent(event);
}

void Button::setHighlighted(bool highlighted)
{
    if (highlighted == mHighlighted)
        return;
    restyle(mHighlighted, highlighted);
    arrange();
    if (mPressedZoom == 1)
        return;

    mRestScale = mRestScale.value_or(scale());
    stopAction(kZoomAction);
    if (highlighted)
        runAction(act::scaleTo(0.06, *mRestScale * mPressedZoom, Ease::Out), kZoomAction);
    else
        runAction(act::sequence({act::scaleTo(0.15, *mRestScale, Ease::BackOut),
                                 act::call([this] { mRestScale.reset(); })}),
                  kZoomAction);
}

void Button::arrange()
{
    const bool titled = mTitle && !mTitle->text().empty();
    const float iconRoom = mIcon ? mIcon->contentSize().width + (titled ? kIconGap : 0) : 0;
    if (mTitle) {
        TextStyle style =
            look(state()).titleStyle.value_or(look(State::Normal).titleStyle.value_or(TextStyle()));
        style.fitWidth = contentSize().width - 2 * kTitleMargin - iconRoom;
        mTitle->setStyle(style);
    }

    const Vec2 middle = contentSize().centre() + mTitleOffset;
    if (mTitle)
        mTitle->setPosition(middle + Vec2{iconRoom / 2, 0});
    if (mIcon) {
        const float titleRoom = titled ? mTitle->contentSize().width + kIconGap : 0;
        mIcon->setPosition(middle - Vec2{titleRoom / 2, 0});
        mIcon->setAlpha(isEnabled() ? 1 : 0.45f);
    }
}

} // namespace engine
