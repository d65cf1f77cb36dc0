/*
 * Keeps the tree of nodes: ownership, the order of siblings, and the enter, exit and cleanup
 * events that follow a node in and out of the running scene. Entering goes from parent to
 * children, leaving from children to parent. Removal runs exit, cleanup, taking out and expiry in
 * that order, since the event walks go by handles, which must read until the end. Actions and
 * timers are handed to the shared action manager and scheduler, with the node passed along.
 */
#include "engine/node.h"

#include "engine/director.h"

#include <utility>

namespace engine {

Node::Node(Director& director)
    : mDirector(director), mScheduler(director.scheduler()),
      mActionManager(director.actionManager()), mHangRoom(director.windowRoom()),
      mWindowSerial(director.mWindowSerial)
{
}

Node::~Node()
{
    expireHandles();
}

void Node::adopt(std::unique_ptr<Node> child, std::optional<int> z, std::optional<int> tag)
{
    Node& added = *child;
    added.mZOrder = z.value_or(added.mZOrder);
    added.mTag = tag.value_or(added.mTag);
    insertInOrder(std::move(child));
    if (mRunning)
        added.enter();
}

void Node::insertInOrder(std::unique_ptr<Node> child)
{
    // Behind equals: a child of order 0 added to 0, 0, 1 goes to index 2. The search relies on
    // `mChildren` being sorted.
    const auto place = std::ranges::upper_bound(mChildren, child->mZOrder, {}, &Node::mZOrder);
    child->mParent = this;
    mChildren.insert(place, std::move(child));
    markChanged();
}

std::unique_ptr<Node> Node::takeFromParent()
{
    if (!mParent)
        return nullptr;
    auto& siblings = mParent->mChildren;
    const auto place = std::ranges::find(siblings, this, &std::unique_ptr<Node>::get);
    std::unique_ptr<Node> self = std::move(*place);
    siblings.erase(place);
    // The parent is marked because after `exit` this node no longer runs, and its own mark would
    // do nothing.
    mParent->markChanged();
    mParent = nullptr;
    return self;
}

void Node::removeFromParent()
{
    if (!mParent)
        return;
    exit();
    cleanup();
    // A handler of those two events may have removed the node already.
    if (auto self = takeFromParent())
        mDirector.mRemoved.push_back(std::move(self));
    // `this` is still alive here even if a handler removed it, as `mRemoved` holds the memory
    // until after the frame.
    expire();
}

void Node::removeAllChildren()
{
    for (const Handle<Node>& child : childHandles())
        if (child && child->mParent == this)
            child->removeFromParent();
}

void Node::removeChildByTag(int tag)
{
    if (Node* child = tagged(tag))
        child->removeFromParent();
}

std::unique_ptr<Node> Node::detach()
{
    if (mParent)
        exit();
    // No cleanup and no expiry: handles stay good, and `enter` works again under a new parent.
    return takeFromParent();
}

Node* Node::tagged(int tag) const
{
    const auto child = std::ranges::find(mChildren, tag, &Node::mTag);
    return child == mChildren.end() ? nullptr : child->get();
}

Node* Node::named(std::string_view name) const
{
    std::vector<const Node*> parents{this};
    // Breadth first, so a child is found before a grandchild of the same name. The list grows
    // during the walk, hence the index.
    for (std::size_t next = 0; next < parents.size(); ++next) {
        for (const auto& child : parents[next]->mChildren) {
            if (child->mName == name)
                return child.get();
            parents.push_back(child.get());
        }
    }
    return nullptr;
}

bool Node::isInside(const Node& ancestor) const
{
    return mParent && (mParent == &ancestor || mParent->isInside(ancestor));
}

void Node::setZOrder(int z)
{
    if (z == mZOrder)
        return;
    mZOrder = z;
    // Taking out clears `mParent`, so it is kept first. No events are sent, and the node lands in
    // front of siblings that share its new order.
    if (Node* parent = mParent)
        parent->insertInOrder(takeFromParent());
}

bool Node::isShown() const
{
    return mRunning && mVisible && (!mParent || mParent->isShown());
}

// Handlers of node events add and remove nodes, so every walk that calls them goes by handles.
std::vector<Handle<Node>> Node::childHandles() const
{
    std::vector<Handle<Node>> handles;
    handles.reserve(mChildren.size());
    for (const auto& child : mChildren)
        handles.emplace_back(child.get());
    return handles;
}

void Node::enter()
{
    if (mRunning || mCleanedUp)
        return;
    // Set before the handlers: a child that `onEnter` adds is entered by `adopt` at once, and the
    // walk below then has no effect on it.
    mRunning = true;
    markChanged();
    followWindow();
    onEnter();
    mEventHandler(NodeEvent::Enter);
    for (const Handle<Node>& child : childHandles())
        if (mRunning && child && child->mParent == this)
            child->enter();
}

void Node::exit()
{
    if (!mRunning)
        return;
    mRunning = false;
    for (const Handle<Node>& child : childHandles())
        if (child && child->mParent == this)
            child->exit();
    onExit();
    mEventHandler(NodeEvent::Exit);
}

void Node::cleanup()
{
    // A handler may remove an ancestor in the middle of these events. That second walk must reach
    // whatever the first has not, because all handles expire when it ends.
    const bool isFirst = !std::exchange(mCleanedUp, true);
    exit();
    for (const Handle<Node>& child : childHandles())
        if (child && child->mParent == this)
            child->cleanup();
    if (isFirst) {
        onCleanup();
        mEventHandler(NodeEvent::Cleanup);
    }
}

void Node::expire()
{
    expireHandles();
    // No handler runs here, so the children can be walked directly.
    for (const auto& child : mChildren)
        child->expire();
}

void Node::markChanged()
{
    // Changes outside the running scene need no drawing; `enter` marks the node when it comes in.
    mDirector.mChanged |= mRunning;
}

void Node::runAction(Action action, int tag)
{
    mActionManager->run(*this, std::move(action), tag);
}

void Node::stopAction(int tag)
{
    ++mActionStops;
    mActionManager->stop(*this, tag);
}

void Node::stopAllActions()
{
    ++mActionStops;
    mActionManager->stop(*this);
}

int Node::runningActionCount() const
{
    return mActionManager->countOf(*this);
}

Timer Node::schedule(Scheduler::Tick tick, double interval)
{
    return mScheduler->schedule(std::move(tick), interval, this);
}

Timer Node::scheduleOnce(std::function<void()> call, double delay)
{
    return mScheduler->scheduleOnce(std::move(call), delay, this);
}

Timer Node::scheduleUpdate(Scheduler::Tick tick, int priority)
{
    return mScheduler->schedule(std::move(tick), 0, this, priority);
}

void Node::pauseRecursive()
{
    pause();
    for (const auto& child : mChildren)
        child->pauseRecursive();
}

void Node::resumeRecursive()
{
    // Also wakes nodes that were paused on their own before `pauseRecursive`.
    resume();
    for (const auto& child : mChildren)
        child->resumeRecursive();
}

void Node::setTouchListener(TouchListener listener)
{
    // Touches already claimed keep the copy that `Input` took of the old listener.
    mTouchListener = std::make_unique<TouchListener>(std::move(listener));
}

Scene::Scene(Director& director) : Node(director)
{
    setContentSize(director.windowSize());
}

void Scene::onWindowChanged()
{
    setContentSize(director().windowSize());
}

} // namespace engine
