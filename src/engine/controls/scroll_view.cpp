/*
 * Moves a container inside a clipped window. A touch opens a `Drag`, which shifts the container
 * once the finger has gone far enough; lifting it leaves the last speed in `mVelocity` to glide(),
 * which runs until the container rests within its limits. A wheel turn just sets a speed for the
 * same glide. Each new offset goes through moveTo(), which also places the bar and informs the
 * subclass and the scroll handler. While a `Drag` exists, further touches and wheel turns are
 * refused.
 */
#include "engine/controls/scroll_view.h"

#include "engine/director.h"

#include <cmath>
#include <utility>

namespace engine {
namespace {

constexpr float kDragThreshold = 10;
constexpr float kPullBeyondEnds = 0.4f;
constexpr float kFriction = 4;     // a fling goes its speed divided by this far
constexpr float kSpring = 14;      // the same, for the way back from beyond an end
constexpr float kRestingSpeed = 8; // units a second
constexpr float kFastestFling = 5000;
constexpr float kStopsWithoutTap = 120; // a touch on a list faster than this only halts it
constexpr double kFlingMemory = 0.1;    // a finger that rested longer flings nothing
constexpr float kWheelStep = 90;
constexpr float kShortestBar = 36;

} // namespace

ScrollView::ScrollView(Director& director, Size viewSize, Direction direction)
    : Node(director), mDirection(direction), mContainer(add()), mViewHeight(viewSize.height)
{
    // `mViewHeight` and the container already have the view's size when the view gets it, so
    // onContentSizeChanged() finds no growth and the offset stays zero.
    mContainer.setContentSize(viewSize);
    setContentSize(viewSize);
    setClips(true);
    setTouchListener({
        .overhearsChildren = true,
        .began = [this](const Touch& touch) { return touchBegan(touch); },
        .moved = [this](const Touch& touch) { touchMoved(touch); },
        .ended = [this](const Touch& touch) { touchEnded(touch, true); },
        .cancelled = [this](const Touch& touch) { touchEnded(touch, false); },
        .wheel = [this](Vec2 notches) { wheelTurned(notches); },
    });
}

void ScrollView::setContainerSize(Size size)
{
    mContainer.setContentSize(size);
    // Puts the container's top at the view's top: a height of 1000 in a view of 300 gives y =
    // -700.
    setContentOffset({0, contentSize().height - size.height});
}

void ScrollView::setContentOffset(Vec2 offset)
{
    mGlide.cancel();
    mVelocity = {};
    // A drag under way goes on from the new offset; otherwise the next move would jump back.
    if (mDrag)
        mDrag->offset = offset;
    moveTo(offset);
}

Vec2 ScrollView::clamped(Vec2 offset) const
{
    const Size view = contentSize(), whole = mContainer.contentSize();
    // With a view of 300 and a container of 1000, y may go from -700 to 0. With a container of 200
    // both limits are 100, which holds it at the top.
    const float top = view.height - whole.height;
    return {std::clamp(offset.x, std::min(0.0f, view.width - whole.width), 0.0f),
            std::clamp(offset.y, top, std::max(top, 0.0f))};
}

void ScrollView::setScrollBar(std::string_view image)
{
    mBar = add<NineSlice>(image);
    mBar->setAnchor({1, 0});
    placeBar();
}

void ScrollView::onContentSizeChanged()
{
    // Offsets count from the bottom, so the growth is added to keep the top in place: from 300 to
    // 350, an offset of -700 becomes -650.
    const float growth = contentSize().height - std::exchange(mViewHeight, contentSize().height);
    setContentOffset(clamped(contentOffset() + Vec2{0, fillsFromTop() ? growth : 0}));
}

bool ScrollView::touchBegan(const Touch& touch)
{
    if (!mTouchEnabled || mDrag || !containsWorldPoint(touch.location))
        return false;
    // Must be read before the speed is cleared and the glide cancelled. A touch that halts starts
    // out as `moving`, so it needs no threshold and never becomes a tap.
    const bool halts = mGlide.isActive() && mVelocity.length() > kStopsWithoutTap;
    mDrag = Drag{halts, mGlide.isActive(), contentOffset(), {}, touch.time};
    mVelocity = {};
    mGlide.cancel();
    if (halts)
        director().input().capture(touch, *this);
    else if (!director().input().isSwallowed(touch))
        onPressed(mContainer.toNodeSpace(touch.location));
    return true;
}

void ScrollView::touchMoved(const Touch& touch)
{
    if (!mDrag->moving) {
        if (alongDirection(touch.location - touch.start).length() < kDragThreshold)
            return;
        mDrag->moving = true;
        director().input().capture(touch, *this);
        // The press ends before the container moves, so a drag is not taken for a tap.
        onReleased(false);
        if (!mDrag) // a handler has ended the touch
            return;
    }
    const Vec2 step = alongDirection(toNodeSpace(touch.location) - toNodeSpace(touch.previous));
    mDrag->offset += step;
    mDrag->unmeasured += step;
    // Several moves may come within one frame, all with the same time.
    if (const auto seconds = float(touch.time - mDrag->time); seconds > 0) {
        // The newest measurement counts for 0.7, which evens out jerky moves: 100 followed by 200
        // gives 170.
        mVelocity = mix(mVelocity, mDrag->unmeasured / seconds, 0.7f);
        mDrag->unmeasured = {};
        mDrag->time = touch.time;
    }

    const Vec2 inside = clamped(mDrag->offset);
    // Dropping the excess lets the container follow at once when the finger turns back.
    if (!mBounces)
        mDrag->offset = inside;
    // A finger 50 beyond an end moves the container just 20 beyond it.
    moveTo(mix(inside, mDrag->offset, kPullBeyondEnds));
}

void ScrollView::touchEnded(const Touch& touch, bool lifted)
{
    // The drag is over before any handler runs, so a handler that sets the offset no longer meets
    // it.
    const Drag drag = *std::exchange(mDrag, std::nullopt);
    if (!lifted || touch.time - drag.time > kFlingMemory)
        mVelocity = {};
    if (const float speed = mVelocity.length(); speed > kFastestFling)
        mVelocity = mVelocity * (kFastestFling / speed);
    // Needed even at zero speed: the glide brings the container back from beyond an end and tells
    // the end handler. It starts before onReleased(), so that setting the offset there cancels it.
    if (drag.moving || drag.interrupted)
        startGlide();
    if (!drag.moving)
        onReleased(lifted && containsWorldPoint(touch.location));
}

void ScrollView::wheelTurned(Vec2 notches)
{
    if (!mTouchEnabled || mDrag)
        return;
    const Vec2 way =
        mDirection == Direction::Horizontal ? Vec2{notches.y - notches.x, 0} : -notches;
    // Adds the way the present glide still has to go, so quick notches add up. From rest, one
    // notch means 90 units and a speed of 360; if 45 of them remain at the next notch, the goal is
    // 135 away and the speed 540.
    const Vec2 goal = contentOffset() + mVelocity / kFriction + alongDirection(way) * kWheelStep;
    mVelocity = (clamped(goal) - contentOffset()) * kFriction;
    startGlide();
}

void ScrollView::startGlide()
{
    mGlide.cancel();
    mGlide = scheduleUpdate([this](float seconds) { glide(seconds); });
}

void ScrollView::glide(float seconds)
{
    // Speed decays exponentially and the way is its exact integral, so a fling goes equally far at
    // any frame rate: 400 units a second end after about 100 units.
    const float slowed = std::exp(-kFriction * seconds), sprung = std::exp(-kSpring * seconds);
    Vec2 offset = contentOffset() + mVelocity * ((1 - slowed) / kFriction);
    mVelocity = mVelocity * slowed;

    const Vec2 inside = clamped(offset);
    if (offset != inside) {
        mVelocity = mVelocity * (mBounces ? sprung * sprung : 0);
        offset = mix(inside, offset, mBounces ? sprung : 0);
    }
    // Both conditions count: a container without speed may still be on its way back from beyond an
    // end.
    const bool rests = mVelocity.length() < kRestingSpeed && (offset - inside).length() < 0.5f;
    if (!rests)
        return moveTo(offset);
    // Cancels the glide before the end handler is told, so the handler may start a new movement.
    setContentOffset(inside);
    tell(mEndScrollHandler, *this);
}

void ScrollView::moveTo(Vec2 offset)
{
    // The bar and onScrolled() are served even if the offset is the same, since sizes or entries
    // may have changed.
    const bool changes = offset != contentOffset();
    mContainer.setPosition(offset);
    placeBar();
    onScrolled();
    if (changes)
        tell(mScrollHandler, *this);
}

Vec2 ScrollView::alongDirection(Vec2 step) const
{
    return {mDirection == Direction::Vertical ? 0 : step.x,
            mDirection == Direction::Horizontal ? 0 : step.y};
}

void ScrollView::placeBar()
{
    if (!mBar)
        return;
    const float view = contentSize().height, whole = mContainer.contentSize().height;
    mBar->setVisible(whole > view);
    if (whole <= view)
        return;
    const float length = std::max(kShortestBar, view * view / whole);
    // The share is 1 at the top and 0 at the bottom. With a view of 300 and a container of 1000
    // the bar is 90 long and lies at 210 when the top is shown. The clamped offset keeps it inside
    // the view during a pull.
    const float share = clamped(contentOffset()).y / (view - whole);
    mBar->setContentSize({mBar->contentSize().width, length});
    mBar->setPosition({contentSize().width, share * (view - length)});
}

} // namespace engine
