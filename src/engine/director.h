#pragma once

#include "engine/node.h"
#include "engine/render/draw_list.h"
#include "engine/resources.h"
#include "engine/texture.h"

#include <typeindex>

namespace engine {

class Window;

struct DirectorOptions {
    std::vector<std::filesystem::path> resourceFolders = {};
    // Without a window: frames are painted in memory, the same on every machine.
    bool headless = true;
    // Paints a window without the graphics card, as it does anyway where there is none.
    bool softwareOnly = false;
    std::string title = {};
    // In pixels. 0 is the design size, or less where the screen has no room for it.
    int width = 0;
    int height = 0;
};

enum class AppEvent { Pause, Resume };

// Owns the window, the stack of scenes, time and input. It starts with one empty scene.
class Director {
public:
    explicit Director(DirectorOptions options);
    ~Director();

    template <class T = Node, class... Arguments>
    std::unique_ptr<T> make(Arguments&&... arguments)
    {
        return std::make_unique<T>(*this, std::forward<Arguments>(arguments)...);
    }

    const Resources& resources() const { return mResources; }
    TextureCache& textures() { return mTextures; }
    Input& input() { return mInput; }
    OwnerTags& ownerTags() { return mOwnerTags; }
    Window& window() { return *mWindow; }
    // The director's one T, made from the director at first use and gone after the last node: the
    // home of what all nodes of a kind share, such as fonts or skeletons.
    template <class T>
    T& shared()
    {
        std::shared_ptr<void>& service = mServices[typeid(T)];
        if (!service) {
            service = std::make_shared<T>(*this);
            mServiceOrder.push_back(typeid(T));
        }
        return *static_cast<T*>(service.get());
    }

    // Scenes. The stack changes at once; the node events follow when the running callback is over,
    // before the next thing happens: "exit", "cleanup" of scenes that left, then "enter".

    Scene& runningScene() const { return *mScenes.back(); }
    Scene& rootScene() const { return *mScenes.front(); }
    std::size_t sceneCount() const { return mScenes.size(); }
    void pushScene(std::unique_ptr<Scene> scene);
    void replaceScene(std::unique_ptr<Scene> scene);
    // The last scene stays.
    void popScene();
    void popToRootScene();
    // Drawn above every scene, and there through all their changes.
    Scene& overlay() const { return *mOverlay; }

    // Time

    // The installed pair, which new nodes take. To freeze a fight keep the pair, install a fresh
    // one, and later put the old one back.
    const std::shared_ptr<Scheduler>& scheduler() const { return mScheduler; }
    const std::shared_ptr<ActionManager>& actionManager() const { return mActionManager; }
    void setScheduler(std::shared_ptr<Scheduler> scheduler) { mScheduler = std::move(scheduler); }
    void setActionManager(std::shared_ptr<ActionManager> actions)
    {
        mActionManager = std::move(actions);
    }
    // Never scaled and never replaced, and it goes on in the background: for the network.
    Scheduler& realTime() { return mRealTime; }
    // Real seconds since the start.
    double time() const { return mTime; }
    double frameInterval() const { return mFrameInterval; }
    void setFrameInterval(double seconds) { mFrameInterval = seconds; }

    // The window

    // The visible area in design units: the design size, and more in one direction, up to
    // `kLargestView`.
    Size windowSize() const { return mWindowSize; }
    // What the window has beyond the design size.
    Vec2 windowRoom() const;
    float pixelsPerUnit() const { return mPixelsPerUnit; }
    // Between the window's pixels, y down, and world space.
    Vec2 toWorld(Vec2 pixel) const;
    Affine worldToPixels() const;
    // The window calls it; without one, a test may.
    void windowResized(int pixelWidth, int pixelHeight);

    // The life of the app

    // In the background nothing is drawn, and only `realTime` goes on.
    void pause();
    void resume();
    bool isPaused() const { return mPaused; }
    void addAppHandler(Handler<void(AppEvent)> handler);
    void quit() { mQuitting = true; }
    bool isQuitting() const { return mQuitting; }

    // Frames

    // Lets time pass: timers, actions, scene changes; then frees the removed nodes.
    void step(double seconds);
    // Paints what changed since the last time. Answers whether there was anything.
    bool render();
    // The present frame.
    Image picture();
    // Sleeps until the next frame is due, takes the window's events, steps and renders.
    void runFrame();
    // Frame after frame, until `quit`.
    void run();
    // Removes every scene with its events, so that nodes go before what their handlers refer to.
    void clearScenes();
    // Delivers the node events of scene changes now. Input and `step` do it by themselves.
    void settleScenes();

private:
    friend class Node;

    void dropTopScene();
    DrawList recordFrame();
    void tell(AppEvent event);

    Resources mResources;
    std::unique_ptr<Window> mWindow;
    TextureCache mTextures{mResources};
    OwnerTags mOwnerTags;
    Input mInput{*this};
    std::map<std::type_index, std::shared_ptr<void>> mServices;
    std::vector<std::type_index> mServiceOrder;

    std::shared_ptr<Scheduler> mScheduler = std::make_shared<Scheduler>();
    std::shared_ptr<ActionManager> mActionManager = std::make_shared<ActionManager>();
    Scheduler mRealTime;
    double mTime = 0;
    std::optional<double> mLastFrame;
    double mFrameInterval = kScreenFrameInterval;

    Size mWindowSize = kDesignSize;
    PixelRect mPixels; // of the visible area
    float mPixelsPerUnit = 1;
    int mWindowSerial = 0;
    bool mChanged = true;
    bool mPaused = false;
    bool mQuitting = false;
    bool mSettling = false;
    std::vector<Handler<void(AppEvent)>> mAppHandlers;

    std::vector<std::unique_ptr<Scene>> mScenes;
    std::vector<std::unique_ptr<Scene>> mLeavingScenes;
    std::unique_ptr<Scene> mOverlay;
    Handle<Scene> mEnteredScene;
    std::vector<std::unique_ptr<Node>> mRemoved;
};

} // namespace engine
