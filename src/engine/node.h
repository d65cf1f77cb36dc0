#pragma once

#include "engine/actions.h"
#include "engine/color.h"
#include "engine/geometry.h"
#include "engine/handle.h"
#include "engine/input.h"
#include "engine/scheduler.h"

#include <memory>
#include <span>
#include <string>
#include <vector>

namespace engine {

class Canvas;
class Director;

// "exit" comes whenever a node leaves the running scene, also when another scene is pushed above;
// "cleanup" follows when it is removed for good.
enum class NodeEvent { Enter, Exit, Cleanup };

// The window edges that a node keeps its distance to when the window is larger than the design.
// Between two opposite edges it stretches.
struct Hang {
    bool left = false;
    bool right = false;
    bool top = false;
    bool bottom = false;

    bool operator==(const Hang&) const = default;
};
inline constexpr Hang kFillWindow{true, true, true, true};

// A place in the scene. A parent owns its children; everybody else keeps a `Handle`.
//
// Every node's constructor takes the director first: `auto& star = parent.add<Sprite>("a.png")`,
// or `director.make<Sprite>("a.png")` for one that has no parent yet.
class Node : public Tracked {
public:
    static constexpr int kNoTag = -1;

    explicit Node(Director& director);
    virtual ~Node();

    Director& director() const { return mDirector; }

    // The tree

    template <class T = Node, class... Arguments>
    T& add(Arguments&&... arguments)
    {
        return addChild(std::make_unique<T>(mDirector, std::forward<Arguments>(arguments)...));
    }
    // Z order and tag stay the child's own unless given.
    template <class T>
    T& addChild(std::unique_ptr<T> child, std::optional<int> z = {}, std::optional<int> tag = {})
    {
        T& added = *child;
        adopt(std::move(child), z, tag);
        return added;
    }
    // Sends "exit" and "cleanup". Handles to the node and all below it read as none from then on;
    // the memory is freed after the frame, so a callback may remove the node that called it.
    void removeFromParent();
    void removeAllChildren();
    void removeChildByTag(int tag);
    // Takes the node out alive, with its actions and timers, to be added elsewhere.
    [[nodiscard]] std::unique_ptr<Node> detach();

    Node* parent() const { return mParent; }
    // Back to front: by z order, then as added. Copy what you need before adding or removing.
    std::span<const std::unique_ptr<Node>> children() const { return mChildren; }
    // The first child with the tag, if it is a T.
    template <class T = Node>
    T* childByTag(int tag) const
    {
        return dynamic_cast<T*>(tagged(tag));
    }
    // The nearest node of that name below this one, if it is a T.
    template <class T = Node>
    T* find(std::string_view name) const
    {
        return dynamic_cast<T*>(named(name));
    }
    bool isInside(const Node& ancestor) const;

    int tag() const { return mTag; }
    void setTag(int tag) { mTag = tag; }
    const std::string& name() const { return mName; }
    void setName(std::string name) { mName = std::move(name); }
    // Children below 0 are drawn behind their parent.
    int zOrder() const { return mZOrder; }
    void setZOrder(int z);

    // Place and shape. A node's own space has its origin at the bottom left of its content.

    Vec2 position() const { return mPosition; }
    void setPosition(Vec2 position) { reshape(mPosition, position); }
    // The share of the content that lies at `position`: (0, 0) for plain nodes, the middle for
    // pictures.
    Vec2 anchor() const { return mAnchor; }
    void setAnchor(Vec2 anchor) { reshape(mAnchor, anchor); }
    Vec2 scale() const { return mScale; }
    void setScale(Vec2 scale) { reshape(mScale, scale); }
    void setScale(float scale) { setScale(Vec2{scale, scale}); }
    // Degrees, clockwise.
    float rotation() const { return mRotation; }
    void setRotation(float degrees) { reshape(mRotation, degrees); }
    // Degrees: x leans upright lines to the right, y lifts level ones.
    Vec2 skew() const { return mSkew; }
    void setSkew(Vec2 degrees) { reshape(mSkew, degrees); }
    Size contentSize() const { return mContentSize; }
    void setContentSize(Size size);

    // For a node in a centred view. `position` stays the place in the design; the way to the
    // window's edge is added to it.
    void setHang(Hang hang);
    // The content size without what a hang between two edges has added.
    Size designSize() const;
    // Puts a view of the design size into the middle of the window, now and after every resize.
    void centreInWindow();

    const Affine& toParentTransform() const;
    Affine toWorldTransform() const;
    Vec2 toWorldSpace(Vec2 own) const { return toWorldTransform().apply(own); }
    Vec2 toNodeSpace(Vec2 world) const;
    // The upright box around the content, in the parent's space and in the world's.
    Rect boundingBox() const { return toParentTransform().apply(Rect::of(mContentSize)); }
    Rect worldBox() const { return toWorldTransform().apply(Rect::of(mContentSize)); }
    bool containsWorldPoint(Vec2 world) const;

    // Looks

    bool isVisible() const { return mVisible; }
    void setVisible(bool visible) { restyle(mVisible, visible); }
    // In the running scene, and visible with all its ancestors.
    bool isShown() const;
    // Multiplies what the node draws. Its alpha is ignored: that is `alpha`.
    Color color() const { return mColor; }
    void setColor(Color color) { restyle(mColor, color.withAlpha(255)); }
    // One value in two measures: alpha from 0 to 1, opacity from 0 to 255.
    float alpha() const { return mAlpha; }
    void setAlpha(float alpha) { restyle(mAlpha, std::clamp(alpha, 0.0f, 1.0f)); }
    int opacity() const { return int(mAlpha * 255 + 0.5f); }
    void setOpacity(int opacity) { setAlpha(float(opacity) / 255); }
    // Whether colour and alpha pass on to the children, as they do at first.
    void setCascades(bool cascades) { restyle(mCascades, cascades); }
    // Grey and additive hold for everything below the node as well.
    bool isGrey() const { return mGrey; }
    void setGrey(bool grey) { restyle(mGrey, grey); }
    bool isAdditive() const { return mAdditive; }
    void setAdditive(bool additive) { restyle(mAdditive, additive); }
    // Upright pictures at their own size sit on whole pixels, which is sharp and fast. Below a
    // node that glides they move between pixels instead: for the parts of a figure.
    void setGlides(bool glides) { restyle(mGlides, glides); }
    // Cuts drawing and touches of everything below to the content's upright box.
    bool clips() const { return mClips; }
    void setClips(bool clips) { restyle(mClips, clips); }

    // Time. A node keeps the scheduler and the action manager that were installed when it was made.

    void runAction(Action action, int tag = kNoTag);
    void stopAction(int tag);
    void stopAllActions();
    int runningActionCount() const;
    // Counts the two calls that stop actions, so that a sequence notices one made by its callback.
    unsigned actionStops() const { return mActionStops; }
    Timer schedule(Scheduler::Tick tick, double interval);
    Timer scheduleOnce(std::function<void()> call, double delay);
    // Every frame, lower priorities first.
    Timer scheduleUpdate(Scheduler::Tick tick, int priority = 0);
    // Stops the node's own actions and timers until `resume`.
    void pause() { mPaused = true; }
    void resume() { mPaused = false; }
    void pauseRecursive();
    void resumeRecursive();
    // Between "enter" and "exit".
    bool isRunning() const { return mRunning; }
    // Whether its actions and timers go on.
    bool isTicking() const { return mRunning && !mPaused; }

    // Events. A node has one handler of each kind; an empty one takes it off.

    void setEventHandler(Handler<void(NodeEvent)> handler) { mEventHandler = std::move(handler); }
    void setTouchListener(TouchListener listener);
    void removeTouchListener() { mTouchListener.reset(); }
    const TouchListener* touchListener() const { return mTouchListener.get(); }
    // Answers whether it used the key.
    void setKeyHandler(Handler<bool(KeyCode)> handler) { mKeyHandler = std::move(handler); }
    const Handler<bool(KeyCode)>& keyHandler() const { return mKeyHandler; }

    // For kinds of nodes

    // The words that the node shows, without mark-up: a scripted finger finds it by them.
    virtual std::string caption() const { return {}; }
    // Where a document puts the element's children: a scroll view answers its container.
    virtual Node& contentNode() { return *this; }
    // What timelines change, by name. A kind adds its own and passes the rest on; false or none
    // for a name that it lacks. See timeline.h for the names that every node has.
    virtual bool setProperty(std::string_view name, float value);
    virtual std::optional<float> property(std::string_view name) const;
    virtual bool setTextProperty(std::string_view name, std::string_view value);

    // Draws the node and all below it, on a canvas that stands in the parent's space.
    void visit(Canvas& canvas);

protected:
    // Draws the node itself in its own space; colour and alpha are already on the canvas.
    virtual void draw(Canvas&) {}
    // Says that `draw` would now draw something else. Nothing is drawn until a node says so.
    void markChanged();

    virtual void onEnter() {}
    virtual void onExit() {}
    virtual void onCleanup() {}
    virtual void onContentSizeChanged() {}
    // The window's size or its pixels a unit are not what they were when the node was last shown.
    virtual void onWindowChanged() {}

    // Sets a member that `draw` reads.
    template <class T>
    void restyle(T& member, const T& value)
    {
        if (member == value)
            return;
        member = value;
        markChanged();
    }

private:
    friend class Director;

    template <class T>
    void reshape(T& member, const T& value)
    {
        mTransformIsStale |= !(member == value);
        restyle(member, value);
    }

    void adopt(std::unique_ptr<Node> child, std::optional<int> z, std::optional<int> tag);
    void insertInOrder(std::unique_ptr<Node> child);
    std::unique_ptr<Node> takeFromParent();
    Node* tagged(int tag) const;
    Node* named(std::string_view name) const;
    std::vector<Handle<Node>> childHandles() const;
    void enter();
    void exit();
    void cleanup();
    void expire();
    Size stretchedBy(Vec2 room) const;
    void followWindow();
    void followWindowRecursive();

    Director& mDirector;
    std::shared_ptr<Scheduler> mScheduler;
    std::shared_ptr<ActionManager> mActionManager;
    Node* mParent = nullptr;
    std::vector<std::unique_ptr<Node>> mChildren;
    std::string mName;
    int mTag = kNoTag;
    int mZOrder = 0;

    Vec2 mPosition;
    Vec2 mAnchor;
    Vec2 mScale{1, 1};
    Vec2 mSkew;
    float mRotation = 0;
    Size mContentSize;
    mutable Affine mTransform;
    mutable bool mTransformIsStale = false;

    Hang mHang;
    Vec2 mHangRoom; // what the window has beyond the design, as far as the node has followed
    bool mCentred = false;
    int mWindowSerial;

    Color mColor;
    float mAlpha = 1;
    bool mVisible = true;
    bool mCascades = true;
    bool mGrey = false;
    bool mAdditive = false;
    bool mGlides = false;
    bool mClips = false;

    unsigned mActionStops = 0;
    bool mRunning = false;
    bool mPaused = false;
    bool mCleanedUp = false;
    Handler<void(NodeEvent)> mEventHandler;
    Handler<bool(KeyCode)> mKeyHandler;
    std::unique_ptr<TouchListener> mTouchListener;
};

// The root of what the window shows. It always has the window's size.
class Scene : public Node {
public:
    explicit Scene(Director& director);

protected:
    void onWindowChanged() override;
};

} // namespace engine
