/*
 * Plays what `CABuilder` has built. In each update it advances the clock, the repeating cycles and
 * the main timeline, and then `sync` brings gates, slots, cameras, layers and nested animations up
 * to date, in that order. Events of the timeline go to the script handler as signals. A handler
 * may hold, restart or destroy the animation, so the advancing code looks at a handle to itself
 * before it goes on. Nested animations have no timer of their own and are advanced by the one
 * around them.
 */
#include "zarn/ca.h"

#include "base/strings.h"
#include "engine/canvas.h"
#include "zarn/animation/ca_builder.h"
#include "zarn/animation/camera.h"
#include "zarn/animation/fighter_slot.h"
#include "zarn/library.h"

#include <utility>

namespace zarn {

using namespace engine;

namespace {

// After the figures, so that what sits on a bone is not a frame late.
constexpr int kUpdatePriority = 1;

} // namespace

std::unique_ptr<CA> CA::create(Director& director, std::string_view path)
{
    return CABuilder::build(director, path);
}

CA::CA(Director& director)
    : Node(director), mFile(std::make_shared<AnimationFile>()), mContent(add())
{
    mContent.setVisible(false);
    mPlayer.setEventHandler([this](const Timeline::Event& event) {
        // The value is the index that the file's reader wrote, so it parses and lies within
        // `signals`.
        tell(mFile->signals[*parseNumber<std::size_t>(event.value)]);
    });
    mPlayer.setEndHandler([this] {
        // The last moment is applied before the handler hears of the end, because it may play the
        // animation anew or remove it.
        sync(0);
        tell({mFile->path, "ca_end"});
    });
    mTimer = scheduleUpdate([this](float seconds) { advance(seconds); }, kUpdatePriority);
}

void CA::centre()
{
    using enum AnimationFile::Centred;
    const Vec2 room = director().windowRoom() / 2;
    if (mFile->centred != No)
        mContent.setPosition({room.x, mFile->centred == InWindow ? room.y : 0});
    // This replaces a position that `centred` has set.
    if (const auto& still = mFile->growsFrom) {
        // With 500 from the fixed point to the design's top and 50 of room, the scale is 1.1 and
        // the top comes to lie 550 from the point. The position below keeps the point itself in
        // place.
        const float scale = 1 + room.y / (kDesignSize.height - still->y);
        mContent.setScale(scale);
        mContent.setPosition(*still * (1 - scale));
    }
}

void CA::play()
{
    const auto piece = [this](std::string_view id) {
        const auto found = mPieces.find(id);
        return found == mPieces.end() ? nullptr : found->second.get();
    };
    mClock = 0;
    mHeld = false;
    mContent.setVisible(true);
    // `sync` begins each of them again once the clock reaches its `from`.
    for (Nested& nested : mNested)
        nested.started = false;
    for (Cycle& cycle : mCycles)
        cycle.player->play(cycle.timeline, piece);
    // The pointer leads to the timeline but shares ownership of the whole file, so the timeline
    // cannot go while the player holds it.
    mPlayer.play({mFile, &mFile->timeline}, piece);
    sync(0);
}

void CA::pausePlay()
{
    // A second call changes nothing, so what the slots noted at the first one stays as it was.
    if (std::exchange(mHeld, true))
        return;
    mPlayer.interrupt();
    for (Slot& slot : mSlots) {
        if (slot.node)
            slot.node->hold();
    }
}

void CA::resumePlay()
{
    mHeld = false;
    for (Slot& slot : mSlots) {
        if (slot.node)
            slot.node->goOn();
    }
}

void CA::registerScriptHandler(ScriptHandler handler, bool ofNode)
{
    (ofNode ? mNodeHandler : mHandler) = std::move(handler);
}

void CA::activeSession(int session, bool on)
{
    if (on)
        mSessions.insert(session);
    else
        mSessions.erase(session);
    for (Slot& slot : mSlots) {
        if (slot.node)
            slot.node->setActing(isOn(slot.session));
    }
    // Of all sessions only `kHitSession` is passed on to nested animations.
    for (const Nested& nested : mNested) {
        if (nested.animation && session == kHitSession)
            nested.animation->activeSession(session, on);
    }
}

void CA::advance(float seconds)
{
    if (!isPlaying())
        return;
    const Handle<CA> alive(this);
    mClock += seconds;
    for (Cycle& cycle : mCycles)
        cycle.player->advance(seconds);
    advanceTimeline(seconds);
    if (alive)
        sync(seconds);
}

// Splits a frame wherever it crosses the end of the loop. With a loop from 2 until 5, a time of
// 4.75 and a frame of 0.5, the first 0.25 reach the end, the player goes back to 2 and the rest
// takes it to 2.25. A frame longer than the loop goes round several times.
void CA::advanceTimeline(float seconds)
{
    const Handle<CA> alive(this);
    const auto& loop = mFile->loop;
    while (loop && mPlayer.time() <= loop->until) {
        if (isOn(kEndingSession)) {
            // An opening plays out; a loop is left at once.
            if (mPlayer.time() >= loop->from)
                mPlayer.skipTo(loop->until);
            break;
        }
        const float left = loop->until - mPlayer.time();
        if (seconds < left)
            break;
        mPlayer.advance(left);
        // A handler may have held the animation, or begun it anew.
        if (!alive || !isPlaying() || mPlayer.time() + kTimeSlack < loop->until)
            return;
        seconds -= left;
        mPlayer.skipTo(loop->from);
    }
    mPlayer.advance(seconds);
}

void CA::sync(float seconds)
{
    const float time = mPlayer.time();
    // The start is included and the end is not: a piece from 1 until 2 shows at 1 but not at 2,
    // where another can take over without both showing.
    for (const auto& [node, piece] : mGates) {
        if (node)
            node->setVisible(isOn(piece->session) && time >= piece->from &&
                             (!piece->until || time < *piece->until));
    }
    for (const Slot& slot : mSlots) {
        if (!slot.node)
            continue;
        // The slot comes before its bones, because it may move the fighter whose figure they are
        // placed on.
        slot.node->sync(mClock);
        for (const auto& bone : slot.bones) {
            if (bone)
                bone->sync(slot.node->figure());
        }
    }
    // Cameras go before the layers, which read the scale and position of the camera layer.
    for (const auto& camera : mCameras) {
        if (camera)
            camera->sync();
    }
    for (const auto& layer : mLayers) {
        if (layer)
            layer->sync(seconds);
    }
    // By index: a nested animation's handler may add another.
    for (std::size_t i = 0; i < mNested.size(); ++i) {
        // A copy, because a reference would dangle once a handler lets `mNested` grow. For the
        // same reason `started` is set before anything is played.
        const Nested nested = mNested[i];
        if (!nested.animation || mClock < nested.from)
            continue;
        mNested[i].started = true;
        if (!nested.started)
            nested.animation->play();
        // One that is due at 2 and first met at 2.25 is advanced by 0.25 at once, so it does not
        // lag behind by part of a frame.
        nested.animation->advance(nested.started ? seconds : mClock - nested.from);
    }
    // What its layer draws for it does not count as shown.
    if (!mBehind.empty())
        markChanged();
}

void CA::tell(const AnimationFile::Signal& signal)
{
    if (isOn(signal.session))
        mHandler(signal.name, signal.event, *this);
}

void CA::onExit()
{
    mNodeHandler(mFile->path, "exit", *this);
}

void CA::onCleanup()
{
    mPlayer.stop();
    mNodeHandler(mFile->path, "cleanup", *this);
}

// Whatever held the slot before is let go first, even when `node` is null. Without a place the new
// node is destroyed on return.
void CA::put(std::string_view slot, std::unique_ptr<Node> node, Node* place)
{
    deactiveTarget(slot);
    if (node && place)
        mTargets[std::string(slot)] = place->addChild(std::move(node));
}

void CA::addTarget(std::string_view slot, std::unique_ptr<Node> node)
{
    if (node)
        node->setAnchor({0.5f, 0.5f});
    // An unknown name gets an empty handle from the map, and `put` then drops the node.
    put(slot, std::move(node), mNamed[std::string(slot)].get());
}

void CA::addArmatureTarget(std::string_view name, Node& fighter)
{
    // Several slots may bear the same name, and each of them is bound.
    for (Slot& slot : mSlots) {
        if (slot.node && slot.node->name() == name)
            slot.node->bind(&fighter);
    }
}

void CA::addArmatureTarget(std::string_view slot, std::unique_ptr<Node> fighter)
{
    // Tells afterwards whether the fighter found a place. Binding has to follow `put`, which
    // unbinds all slots of that name.
    const Handle<Node> added(fighter.get());
    put(slot, std::move(fighter), mNamed[std::string(slot)].get());
    if (added)
        addArmatureTarget(slot, *added);
}

void CA::addChildTarget(std::string_view slot, std::unique_ptr<CA> child,
                        std::string_view parentSlot, bool inStep)
{
    // From now on the parent's `sync` drives the child, beginning at the present clock. If `put`
    // finds no place for it, the handle is empty and the entry is passed over.
    if (child && inStep) {
        child->mTimer.cancel();
        mNested.push_back({child.get(), mClock});
    }
    put(slot, std::move(child), mNamed[std::string(parentSlot)].get());
}

void CA::deactiveTarget(std::string_view name)
{
    // The slots let go before the node is removed, so that they can still unfreeze and recolour
    // its figure.
    for (Slot& slot : mSlots) {
        if (slot.node && slot.node->name() == name)
            slot.node->bind(nullptr);
    }
    if (const auto target = mTargets.find(name); target != mTargets.end() && target->second)
        target->second->removeFromParent();
}

// Hides the covers here and in nested animations. `drawBehind` draws only nodes whose cover is
// hidden, so without this call they appear in their usual turn.
void CA::leaveBehindToLayer()
{
    for (const auto& behind : mBehind)
        behind->parent()->setVisible(false);
    for (const Nested& nested : mNested) {
        if (nested.animation)
            nested.animation->leaveBehindToLayer();
    }
}

void CA::drawBehind(Canvas& canvas, const Node& layer)
{
    const Canvas::State outside = canvas.state();
    for (const auto& behind : mBehind) {
        // Its parent is the cover that hides it from the usual turn.
        if (!behind || behind->parent()->isVisible())
            continue;
        Affine toLayer;
        float alpha = 1;
        // The climb starts above the cover, whose own invisibility would otherwise make the alpha
        // 0. Two ancestors at 0.5 each leave 0.25, and a hidden one leaves nothing to draw.
        const Node* above = behind->parent()->parent();
        for (; above && above != &layer; above = above->parent()) {
            toLayer = above->toParentTransform() * toLayer;
            alpha *= above->isVisible() ? above->alpha() : 0;
        }
        // Reaching the root without meeting `layer` means that the node lies outside it, where the
        // gathered transform would have no meaning.
        if (!above || alpha == 0)
            continue;
        canvas.state().transform = outside.transform * toLayer;
        canvas.state().alpha = outside.alpha * alpha;
        behind->visit(canvas);
        // Restored for each node, so that the next one starts from the caller's transform and
        // alpha.
        canvas.state() = outside;
    }
    for (const Nested& nested : mNested) {
        if (nested.animation)
            nested.animation->drawBehind(canvas, layer);
    }
}

} // namespace zarn
