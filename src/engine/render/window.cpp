#include "engine/render/window.h"

#include "base/log.h"
#include "engine/director.h"
#include "engine/render/accelerated_painter.h"
#include "engine/render/software_painter.h"

#include <SDL.h>

#include <algorithm>

namespace engine {
namespace {

constexpr Color kBackground = colors::kNight;
constexpr const char* kCardDevices[] = {"/dev/dri", "/dev/nvidiactl", "/dev/dxg"};

// On a desktop without one, asking for a card loads the imitation: 60 MB that cannot be unloaded.
bool mayHaveGraphicsCard(std::string_view videoDriver)
{
    if (videoDriver != "x11" && videoDriver != "wayland")
        return true;
    return std::ranges::any_of(kCardDevices, [](const char* device) {
        std::error_code ignored;
        return std::filesystem::exists(device, ignored);
    });
}

// Without a display SDL falls back on a driver that shows nothing. Asked for by name, the offscreen
// one lets a test reach the graphics card.
bool startVideo()
{
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        logInfo("No display: {}", SDL_GetError());
        return false;
    }
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (driver != "dummy" && (driver != "offscreen" || SDL_getenv("SDL_VIDEODRIVER")))
        return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}

// What a window may fill of the first screen, where it opens.
SDL_Rect roomOnScreen()
{
    constexpr int kTitleBarHeight = 40;
    SDL_Rect room{};
    SDL_GetDisplayUsableBounds(0, &room);
    room.h -= kTitleBarHeight;
    return room;
}

} // namespace

bool Window::isPossible()
{
    const bool hasStarted = startVideo();
    if (hasStarted)
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return hasStarted;
}

Window::Window(const DirectorOptions& options)
    : mBounds{0, 0, options.width ? options.width : int(kDesignSize.width),
              options.height ? options.height : int(kDesignSize.height)}
{
    if (!options.headless)
        open(options);
}

Window::~Window()
{
    mPainter.reset();
    if (mWindow) {
        SDL_DestroyWindow(mWindow);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
}

void Window::open(const DirectorOptions& options)
{
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    // The mouse comes as a finger: SDL drops a press of its button if another window got the last
    // release, but tells of the finger's.
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "1");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    if (!startVideo())
        return;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    // SDL's Wayland driver shows what we paint by way of OpenGL only.
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, driver == "wayland" ? "1" : "0");
    const SDL_Rect room = roomOnScreen();
    const int width = options.width ? mBounds.width : std::min(mBounds.width, room.w);
    const int height = options.height ? mBounds.height : std::min(mBounds.height, room.h);
    mWindow = SDL_CreateWindow(options.title.c_str(), room.x + std::max(room.w - width, 0) / 2,
                               room.y + std::max(room.h - height, 0) / 2, width, height,
                               SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!mWindow) {
        logError("Cannot open a window under {}: {}", driver, SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return;
    }
    SDL_SetWindowMinimumSize(mWindow, int(kDesignSize.width) / 4, int(kDesignSize.height) / 4);
    SDL_StopTextInput();
    if (!options.softwareOnly && mayHaveGraphicsCard(driver))
        mPainter = AcceleratedPainter::create(mWindow);
    // Our own painter redraws only what changed, at a fraction of an imitated card's cost.
    if (mPainter && mPainter->isImitated() && driver != "offscreen")
        mPainter.reset();
    if (!mPainter && !SDL_GetWindowSurface(mWindow))
        logError("Cannot paint a window under {} without OpenGL: {}", driver, SDL_GetError());
    mBounds = measure();
}

PixelRect Window::measure() const
{
    if (mPainter)
        return mPainter->outputBounds();
    const SDL_Surface* surface = SDL_GetWindowSurface(mWindow);
    return surface ? PixelRect{0, 0, surface->w, surface->h} : mBounds;
}

void Window::resized(int width, int height)
{
    mBounds = {0, 0, width, height};
    mInvalid = true;
}

void Window::invalidate()
{
    mInvalid = true;
    if (mPainter)
        mPainter->forgetTextures();
}

bool Window::show(DrawList list)
{
    std::vector<PixelRect> boxes = mInvalid ? std::vector{mBounds} : damageBetween(mShown, list);
    mShown = std::move(list);
    mInvalid = false;
    if (boxes.empty())
        return false;

    if (mPainter) {
        boxes = {mBounds};
        mPainter->paint(mShown, kBackground);
        mPainter->present();
    } else {
        if (mFrame.bounds() != mBounds)
            mFrame = Image(mBounds.width, mBounds.height);
        for (const PixelRect& box : boxes)
            paintInSoftware(mFrame, mShown, box, kBackground);
        copyToWindow(boxes);
    }
    mPaintedPixels = 0;
    for (const PixelRect& box : boxes)
        mPaintedPixels += box.width * box.height;
    return true;
}

void Window::copyToWindow(const std::vector<PixelRect>& boxes)
{
    SDL_Surface* surface = mWindow ? SDL_GetWindowSurface(mWindow) : nullptr;
    if (!surface)
        return;
    std::vector<SDL_Rect> copied;
    for (const PixelRect& whole : boxes) {
        // The window may already have a size that no event has told yet.
        const PixelRect box = whole.intersected({0, 0, surface->w, surface->h});
        if (box.isEmpty())
            continue;
        auto* target = static_cast<char*>(surface->pixels) + box.y * surface->pitch +
                       box.x * surface->format->BytesPerPixel;
        SDL_ConvertPixels(box.width, box.height, SDL_PIXELFORMAT_RGB888, mFrame.row(box.y) + box.x,
                          mFrame.width * 4, surface->format->format, target, surface->pitch);
        copied.push_back({box.x, box.y, box.width, box.height});
    }
    SDL_UpdateWindowSurfaceRects(mWindow, copied.data(), int(copied.size()));
}

Image Window::picture()
{
    if (!mPainter)
        return mFrame;
    mPainter->paint(mShown, kBackground);
    return mPainter->readBack();
}

void Window::showKeyboard(bool shown)
{
    mIsTyping = shown;
    if (mWindow && shown)
        SDL_StartTextInput();
}

} // namespace engine
