#pragma once

#include "engine/sprite.h"

namespace engine {

// A window onto something larger, which a finger drags and flings and a mouse wheel turns. Its
// content size is the size of the window; what is shown goes into `container`. A drag may begin on
// a button inside, which then lets go.
class ScrollView : public Node {
public:
    enum class Direction { Vertical, Horizontal, Both };
    using ScrollHandler = Handler<void(ScrollView&)>;

    explicit ScrollView(Director& director, Size viewSize = {},
                        Direction direction = Direction::Vertical);

    Node& container() const { return mContainer; }
    Node& contentNode() override { return mContainer; }
    Direction direction() const { return mDirection; }
    // Shows the beginning: the top left corner.
    void setContainerSize(Size size);

    // Where the container's lower left corner lies in the view. It is taken as given, also beyond
    // the limits, and ends a fling.
    Vec2 contentOffset() const { return mContainer.position(); }
    void setContentOffset(Vec2 offset);
    // The nearest offset within the limits. What is smaller than the view rests at its top left.
    Vec2 clamped(Vec2 offset) const;

    // Whether a drag may go beyond the ends and spring back, as it may at first.
    void setBounces(bool bounces) { mBounces = bounces; }
    void setTouchEnabled(bool enabled) { mTouchEnabled = enabled; }
    // A bar along the right edge that tells how much there is, when there is more than fits.
    void setScrollBar(std::string_view image);

    // At every change of the offset, and once when the movement of a drag or a wheel has stopped.
    void setScrollHandler(ScrollHandler handler) { mScrollHandler = std::move(handler); }
    void setEndScrollHandler(ScrollHandler handler) { mEndScrollHandler = std::move(handler); }

protected:
    void onContentSizeChanged() override;
    // Whether what is at the top stays there when a height changes.
    virtual bool fillsFromTop() const { return true; }
    // A handler may remove the view; those that would have come after it are not called.
    template <class Signature, class... Arguments>
    void tell(const Handler<Signature>& handler, Arguments&... arguments) const
    {
        if (!isExpired())
            handler(arguments...);
    }

    virtual void onScrolled() {}
    // A finger has come down that no control inside took, at a point of the container. It is a tap
    // if it lifts without having dragged.
    virtual void onPressed(Vec2) {}
    virtual void onReleased(bool /*tapped*/) {}

private:
    struct Drag {
        bool moving = false;
        bool interrupted = false; // it stopped a movement, which must still come to its end
        Vec2 offset;              // where the container would be without the pull of its ends
        Vec2 unmeasured;          // the way since `time`, when the speed was last taken
        double time = 0;
    };

    bool touchBegan(const Touch& touch);
    void touchMoved(const Touch& touch);
    void touchEnded(const Touch& touch, bool lifted);
    void wheelTurned(Vec2 notches);
    void startGlide();
    void glide(float seconds);
    void moveTo(Vec2 offset);
    Vec2 alongDirection(Vec2 step) const;
    void placeBar();

    Direction mDirection;
    Node& mContainer;
    float mViewHeight;
    Handle<NineSlice> mBar;
    bool mBounces = true;
    bool mTouchEnabled = true;
    ScrollHandler mScrollHandler;
    ScrollHandler mEndScrollHandler;

    std::optional<Drag> mDrag;
    Vec2 mVelocity;
    Timer mGlide;
};

} // namespace engine
