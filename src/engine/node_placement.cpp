// Where a node is, and how it and its children reach the canvas.

#include "engine/canvas.h"
#include "engine/director.h"
#include "engine/node.h"

#include <cmath>
#include <limits>

namespace engine {
namespace {

// The share of the window's extra room by which a node moves along one axis.
float hangShift(bool low, bool high, float anchor)
{
    // A node held at both ends also grows by the whole room (see stretchedBy). Its anchor point
    // then has to move by room * (anchor - 0.5) for both edges to go out evenly: with room 100,
    // anchor 0 moves -50 and anchor 1 moves 50.
    if (low && high)
        return anchor - 0.5f;
    return low ? -0.5f : high ? 0.5f : 0;
}

} // namespace

void Node::setContentSize(Size size)
{
    if (size == mContentSize)
        return;
    reshape(mContentSize, size);
    onContentSizeChanged();
}

void Node::setHang(Hang hang)
{
    // The stretch of the old hang is taken off before the new one is put on, or the size would
    // keep room that the new hang does not claim.
    setContentSize(designSize());
    reshape(mHang, hang);
    setContentSize(stretchedBy(mHangRoom));
}

Size Node::stretchedBy(Vec2 room) const
{
    return {mContentSize.width + (mHang.left && mHang.right ? room.x : 0),
            mContentSize.height + (mHang.top && mHang.bottom ? room.y : 0)};
}

Size Node::designSize() const
{
    return stretchedBy(-mHangRoom);
}

void Node::centreInWindow()
{
    followWindow();
    mCentred = true;
    setPosition(mHangRoom / 2 +
                Vec2{mAnchor.x * mContentSize.width, mAnchor.y * mContentSize.height});
}

void Node::followWindow()
{
    if (mWindowSerial == mDirector.mWindowSerial)
        return;
    mWindowSerial = mDirector.mWindowSerial;

    // Measured before mHangRoom takes the new room, as only the difference is added. From room 100
    // to 160, a node held left and right grows 60 wider and a centred one moves by 30.
    const Vec2 growth = mDirector.windowRoom() - mHangRoom;
    reshape(mHangRoom, mDirector.windowRoom());
    setContentSize(stretchedBy(growth));
    if (mCentred)
        setPosition(mPosition + growth / 2);
    onWindowChanged();
}

void Node::followWindowRecursive()
{
    followWindow();
    // A child whose handle is empty by its turn is passed over.
    for (const Handle<Node>& child : childHandles())
        if (child)
            child->followWindowRecursive();
}

const Affine& Node::toParentTransform() const
{
    if (!mTransformIsStale)
        return mTransform;
    mTransformIsStale = false;

    const Vec2 shift{mHangRoom.x * hangShift(mHang.left, mHang.right, mAnchor.x),
                     mHangRoom.y * hangShift(mHang.bottom, mHang.top, mAnchor.y)};
    mTransform = Affine::placing(mPosition + shift, mRotation);
    if (mSkew != Vec2{})
        mTransform = mTransform * Affine{1, std::tan(radians(mSkew.y)), std::tan(radians(mSkew.x))};
    const Vec2 pivot{mAnchor.x * mContentSize.width, mAnchor.y * mContentSize.height};
    // The rightmost factor acts first: pivot to the origin, scale, skew, rotate, place. So all of
    // them work about the anchor point, which lands on mPosition + shift.
    mTransform = mTransform * Affine::scaling(mScale.x, mScale.y) * Affine::translation(-pivot);
    return mTransform;
}

Affine Node::toWorldTransform() const
{
    return mParent ? mParent->toWorldTransform() * toParentTransform() : toParentTransform();
}

Vec2 Node::toNodeSpace(Vec2 world) const
{
    // No point lies inside a node that is scaled to nothing.
    constexpr float kNowhere = std::numeric_limits<float>::lowest();
    const auto inverse = toWorldTransform().inverted();
    return inverse ? inverse->apply(world) : Vec2{kNowhere, kNowhere};
}

bool Node::containsWorldPoint(Vec2 world) const
{
    return Rect::of(mContentSize).contains(toNodeSpace(world));
}

void Node::visit(Canvas& canvas)
{
    if (!mVisible || (mAlpha == 0 && mCascades))
        return;

    Canvas::State& state = canvas.state();
    // A copy, because `state` refers into the canvas and is overwritten below. Putting it back at
    // the end also undoes the clip.
    const Canvas::State outer = state;
    state.transform = outer.transform * toParentTransform();
    state.grey |= mGrey;
    state.additive |= mAdditive;
    state.glides |= mGlides;
    if (mClips)
        canvas.clipTo(Rect::of(mContentSize));

    Canvas::State own = state;
    own.tint = outer.tint * mColor;
    own.alpha = outer.alpha * mAlpha;
    // `state` still has the outer tint and alpha. With both alphas at 0.5 the node draws at 0.25,
    // and its children start from 0.25 if it cascades, else from 0.5.
    const Canvas::State forChildren = mCascades ? own : state;

    std::size_t next = 0;
    state = forChildren;
    // Relies on mChildren being sorted by mZOrder: this loop stops at the first child that is not
    // negative, and the later one draws the rest over the node.
    while (next < mChildren.size() && mChildren[next]->mZOrder < 0)
        mChildren[next++]->visit(canvas);
    state = own;
    draw(canvas);
    state = forChildren;
    while (next < mChildren.size())
        mChildren[next++]->visit(canvas);
    state = outer;
}

} // namespace engine
