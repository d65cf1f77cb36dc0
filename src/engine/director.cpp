/*
 * Runs the frames of the app and keeps its stack of scenes. A frame waits for its time, takes the
 * window's events, lets time pass in `step` and paints if something changed. Calls that change the
 * stack only move scenes between lists; `settleScenes` delivers the node events afterwards,
 * between the parts of a step. What was removed waits in `mRemoved` until the end of the step, so
 * a callback may remove the very node it runs in.
 */
#include "engine/director.h"

#include "engine/canvas.h"
#include "engine/render/window.h"

#include <chrono>
#include <cmath>
#include <thread>
#include <utility>

namespace engine {
namespace {

// After a stall, animations go on from where they were rather than leap.
constexpr double kLongestStep = 0.25;

} // namespace

Director::Director(DirectorOptions options)
    : mResources(options.resourceFolders), mWindow(std::make_unique<Window>(options))
{
    // Comes before the first scene is made, so that scenes find the true window size and scale.
    windowResized(mWindow->bounds().width, mWindow->bounds().height);
    mOverlay = make<Scene>();
    // The overlay is not on the stack, so `settleScenes` would never enter it.
    mOverlay->enter();
    pushScene(make<Scene>());
    settleScenes();
    // The night sky rather than a black window, while the first screen loads.
    if (!mWindow->isHeadless())
        render();
}

Director::~Director()
{
    // Nodes, and the callbacks that may hold some, go before the services that they use.
    mRemoved.clear();
    mOverlay.reset();
    mLeavingScenes.clear();
    mScenes.clear();
    mAppHandlers.clear();
    mRealTime = {};
    *mScheduler = {};
    *mActionManager = {};
    // Backwards, since a service may use one that was made earlier. `shared` notes a service after
    // its constructor is done, so one that the constructor asked for stands before it.
    for (auto type = mServiceOrder.rbegin(); type != mServiceOrder.rend(); ++type)
        mServices.erase(*type);
}

void Director::pushScene(std::unique_ptr<Scene> scene)
{
    mScenes.push_back(std::move(scene));
}

void Director::replaceScene(std::unique_ptr<Scene> scene)
{
    // With a single scene the stack is empty between these two calls, and `runningScene` must not
    // be used there.
    dropTopScene();
    pushScene(std::move(scene));
}

void Director::popScene()
{
    if (mScenes.size() > 1)
        dropTopScene();
}

void Director::popToRootScene()
{
    while (mScenes.size() > 1)
        dropTopScene();
}

void Director::dropTopScene()
{
    // Kept alive, since the call may come from a callback of this very scene.
    mLeavingScenes.push_back(std::move(mScenes.back()));
    mScenes.pop_back();
}

void Director::clearScenes()
{
    popToRootScene();
    replaceScene(make<Scene>());
    settleScenes();
    mOverlay->removeAllChildren();
    // The list is taken out first, so that anything added to `mRemoved` while these nodes are
    // destroyed lands in a fresh one.
    std::exchange(mRemoved, {}).clear();
}

void Director::settleScenes()
{
    // A handler that calls this again returns here, and the loop below picks up its changes.
    if (std::exchange(mSettling, true))
        return;
    // One event at a time, since each handler may change the stack again.
    while (mEnteredScene != &runningScene() || !mLeavingScenes.empty()) {
        // When B replaces A, three rounds follow: A exits, A is cleaned up, B enters. When B is
        // pushed onto A, the second is left out and A stays on the stack.
        if (mEnteredScene && mEnteredScene != &runningScene()) {
            mInput.cancelTouches();
            std::exchange(mEnteredScene, {})->exit();
        } else if (!mLeavingScenes.empty()) {
            // Out of the leaving list before `cleanup` runs, since that may drop further scenes.
            // The reference is to the scene itself, so it holds even if `mRemoved` grows.
            Node& scene = *mRemoved.emplace_back(std::move(mLeavingScenes.front()));
            mLeavingScenes.erase(mLeavingScenes.begin());
            scene.cleanup();
            scene.expire();
        } else {
            // Noted before `enter`, so that a scene which replaces itself there still gets its
            // exit.
            mEnteredScene = runningScene();
            mEnteredScene->enter();
        }
    }
    mSettling = false;
}

Vec2 Director::windowRoom() const
{
    return {mWindowSize.width - kDesignSize.width, mWindowSize.height - kDesignSize.height};
}

Affine Director::worldToPixels() const
{
    // World y points up and pixel y down, hence the minus; the world's origin is the lower left
    // corner of the visible area.
    return {mPixelsPerUnit, 0, 0, -mPixelsPerUnit, float(mPixels.x), float(mPixels.bottom())};
}

Vec2 Director::toWorld(Vec2 pixel) const
{
    return Vec2{pixel.x - float(mPixels.x), float(mPixels.bottom()) - pixel.y} / mPixelsPerUnit;
}

void Director::windowResized(int pixelWidth, int pixelHeight)
{
    // A window without an area keeps the last measures; a scale of 0 would be divided by below.
    if (pixelWidth <= 0 || pixelHeight <= 0)
        return;
    mWindow->resized(pixelWidth, pixelHeight);
    const Size pixels{float(pixelWidth), float(pixelHeight)};
    // The smaller scale lets the whole design size fit. If that were 400 by 800, a window of 1000
    // by 1600 would get 2 pixels per unit and show 500 by 800. With a largest width of 450 it
    // would show 900 pixels, with 50 left over on either side.
    mPixelsPerUnit = std::min(pixels.width / kDesignSize.width, pixels.height / kDesignSize.height);
    mWindowSize = {
        std::clamp(pixels.width / mPixelsPerUnit, kDesignSize.width, kLargestView.width),
        std::clamp(pixels.height / mPixelsPerUnit, kDesignSize.height, kLargestView.height)};
    const int width = int(std::lround(mWindowSize.width * mPixelsPerUnit));
    const int height = int(std::lround(mWindowSize.height * mPixelsPerUnit));
    mPixels = {(pixelWidth - width) / 2, (pixelHeight - height) / 2, width, height};
    ++mWindowSerial;

    // Scenes further down catch up when they enter.
    for (Node* scene : {mOverlay.get(), mEnteredScene.get()})
        if (scene)
            scene->followWindowRecursive();
}

void Director::pause()
{
    if (std::exchange(mPaused, true))
        return;
    mInput.cancelTouches();
    tell(AppEvent::Pause);
}

void Director::resume()
{
    if (!std::exchange(mPaused, false))
        return;
    // Nothing may have changed meanwhile, and `render` would then paint nothing.
    mWindow->invalidate();
    tell(AppEvent::Resume);
}

void Director::addAppHandler(Handler<void(AppEvent)> handler)
{
    std::erase_if(mAppHandlers, [](const auto& other) { return !other; });
    mAppHandlers.push_back(std::move(handler));
}

void Director::tell(AppEvent event)
{
    // Goes through a copy, since a handler may add another one.
    for (const auto& handler : std::vector(mAppHandlers))
        handler(event);
}

void Director::step(double seconds)
{
    mTime += seconds;
    settleScenes();
    mRealTime.update(seconds);
    settleScenes();
    if (!mPaused) {
        // Held here, since a callback may install another pair.
        const auto scheduler = mScheduler;
        const auto actions = mActionManager;
        // Actions get the time already scaled by the scheduler, while the scheduler itself is
        // given the plain seconds.
        actions->update(scheduler->scaled(seconds));
        settleScenes();
        scheduler->update(seconds);
        settleScenes();
    }
    mInput.update();
    std::exchange(mRemoved, {}).clear();
}

DrawList Director::recordFrame()
{
    DrawList list;
    Canvas canvas(list, {.transform = worldToPixels(), .clip = mPixels});
    runningScene().visit(canvas);
    mOverlay->visit(canvas);
    mTextures.noteFrame();
    return list;
}

bool Director::render()
{
    settleScenes();
    // The order matters: while paused, `mChanged` is not reset, so the change is painted after
    // `resume`.
    if (mPaused || !(std::exchange(mChanged, false) || mWindow->isInvalid()))
        return false;
    return mWindow->show(recordFrame());
}

Image Director::picture()
{
    render();
    return mWindow->picture();
}

void Director::runFrame()
{
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    const auto now = [] { return Seconds(Clock::now().time_since_epoch()).count(); };

    // A late frame moves the beat instead of hurrying the next ones.
    const double due = mLastFrame ? std::max(*mLastFrame + mFrameInterval, now()) : now();
    std::this_thread::sleep_for(Seconds(due - now()));
    const double passed = due - mLastFrame.value_or(due);
    mLastFrame = due;

    mWindow->deliverEvents(*this);
    // After 2.25 seconds, 2 go to the real time alone and the step gets the remaining 0.25, so
    // `mTime` still counts them all.
    if (const double stall = passed - kLongestStep; stall > 0) {
        mTime += stall;
        mRealTime.update(stall);
    }
    step(std::min(passed, kLongestStep));
    render();
}

void Director::run()
{
    while (!mQuitting)
        runFrame();
}

} // namespace engine
