#pragma once

#include "engine/render/draw_list.h"

struct SDL_Window;
union SDL_Event;

namespace engine {

class AcceleratedPainter;
class Director;
struct DirectorOptions;

// Where frames go and events come from: a window painted by the graphics card, a window painted in
// software, or only memory.
class Window {
public:
    // Headless also when there is no display to be had.
    explicit Window(const DirectorOptions& options);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Whether there is a display to open a window on.
    static bool isPossible();
    bool isHeadless() const { return mWindow == nullptr; }
    bool isAccelerated() const { return mPainter != nullptr; }
    PixelRect bounds() const { return mBounds; }
    void resized(int width, int height);

    // Shows the frame, unless it is the one that is shown already.
    bool show(DrawList list);
    Image picture();
    // The next frame is painted whole, with textures sent afresh.
    void invalidate();
    bool isInvalid() const { return mInvalid; }
    // How many pixels the last frame painted.
    int paintedPixels() const { return mPaintedPixels; }

    void deliverEvents(Director& director);
    // A keyboard that goes and comes back within a frame stays, and so do the letters on their way.
    void showKeyboard(bool shown);

private:
    void open(const DirectorOptions& options);
    PixelRect measure() const;
    void copyToWindow(const std::vector<PixelRect>& boxes);
    void deliver(const SDL_Event& event, Director& director);
    void deliverWindowEvent(int what, Director& director);

    SDL_Window* mWindow = nullptr;
    std::unique_ptr<AcceleratedPainter> mPainter;
    PixelRect mBounds;
    Image mFrame;
    DrawList mShown;
    bool mInvalid = true;
    int mPaintedPixels = 0;
    bool mIsTyping = false;
    bool mIsShortcut = false; // the key that went down last
};

} // namespace engine
