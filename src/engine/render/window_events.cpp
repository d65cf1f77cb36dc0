// Turns SDL's events into the director's.

#include "engine/director.h"
#include "engine/render/window.h"

#include <SDL.h>

namespace engine {
namespace {

KeyCode keyOf(SDL_Keycode key)
{
    using enum KeyCode;
    struct Run {
        SDL_Keycode first;
        KeyCode code;
        int count = 1;
    };
    constexpr Run kRuns[] = {
        {SDLK_ESCAPE, KEY_ESCAPE},  {SDLK_AC_BACK, KEY_BACK},  {SDLK_BACKSPACE, KEY_BACKSPACE},
        {SDLK_TAB, KEY_TAB},        {SDLK_DELETE, KEY_DELETE}, {SDLK_RETURN, KEY_RETURN},
        {SDLK_KP_ENTER, KEY_ENTER}, {SDLK_MENU, KEY_MENU},     {SDLK_LEFT, KEY_LEFT},
        {SDLK_RIGHT, KEY_RIGHT},    {SDLK_UP, KEY_UP},         {SDLK_DOWN, KEY_DOWN},
        {SDLK_HOME, KEY_HOME},      {SDLK_END, KEY_END},       {SDLK_SPACE, KEY_SPACE},
        {SDLK_F1, KEY_F1, 12},      {SDLK_0, KEY_0, 10},       {SDLK_a, KEY_A, 26},
    };
    for (const Run& run : kRuns)
        if (key >= run.first && key < run.first + run.count)
            return KeyCode(int(run.code) + (key - run.first));
    return KEY_NONE;
}

// Ctrl and Alt together are AltGr, which types.
bool isShortcut(const SDL_Keysym& key)
{
    return (key.mod & (KMOD_CTRL | KMOD_GUI)) && !(key.mod & KMOD_ALT);
}

void deliverKey(const SDL_KeyboardEvent& event, Input& input)
{
    const SDL_Keysym& key = event.keysym;
    // A key that is held down must not answer the alert that it has just opened.
    if (event.repeat &&
        (key.sym == SDLK_RETURN || key.sym == SDLK_KP_ENTER || key.sym == SDLK_ESCAPE))
        return;
    input.setShiftHeld(key.mod & KMOD_SHIFT);
    // By its place, since a Thai layout has no V.
    if (key.scancode == SDL_SCANCODE_V && isShortcut(key)) {
        const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
        input.textTyped(text ? text.get() : "");
    } else if (const KeyCode code = keyOf(key.sym); code != KeyCode::KEY_NONE) {
        input.keyPressed(code);
    }
}

} // namespace

void Window::deliverEvents(Director& director)
{
    // The sound device alone makes SDL turn SIGTERM and SIGINT into an event.
    for (SDL_Event event; SDL_WasInit(SDL_INIT_EVENTS) && SDL_PollEvent(&event);)
        if (mWindow || event.type == SDL_QUIT)
            deliver(event, director);
    // Only now: SDL forgets the letters that are still to be delivered.
    if (mWindow && !mIsTyping && SDL_IsTextInputActive())
        SDL_StopTextInput();
}

void Window::deliver(const SDL_Event& event, Director& director)
{
    Input& input = director.input();
    const auto atShare = [&](float x, float y) {
        return director.toWorld({x * float(mBounds.width), y * float(mBounds.height)});
    };
    // The wheel counts in the desktop's points, which may be larger than pixels.
    const auto atPoint = [&](int x, int y) {
        int width = 1;
        int height = 1;
        SDL_GetWindowSize(mWindow, &width, &height);
        return atShare(float(x) / float(width), float(y) / float(height));
    };
    const SDL_TouchFingerEvent& finger = event.tfinger;

    switch (event.type) {
    case SDL_QUIT:
        return director.quit();
    case SDL_APP_WILLENTERBACKGROUND:
        return director.pause();
    case SDL_APP_DIDENTERFOREGROUND:
        return director.resume();
    case SDL_APP_LOWMEMORY:
        return director.textures().releaseUnused();
    case SDL_RENDER_DEVICE_RESET:
        return invalidate();
    case SDL_WINDOWEVENT:
        return deliverWindowEvent(event.window.event, director);
    case SDL_MOUSEWHEEL:
        return input.wheelTurned(atPoint(event.wheel.mouseX, event.wheel.mouseY),
                                 {event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
        return input.touchBegan(int(finger.fingerId), atShare(finger.x, finger.y));
    case SDL_FINGERMOTION:
        return input.touchMoved(int(finger.fingerId), atShare(finger.x, finger.y));
    case SDL_FINGERUP:
        return input.touchEnded(int(finger.fingerId), atShare(finger.x, finger.y));
    case SDL_KEYDOWN:
        mIsShortcut = isShortcut(event.key.keysym);
        return deliverKey(event.key, input);
    case SDL_KEYUP:
        mIsShortcut = false;
        return;
    case SDL_TEXTINPUT:
        // A Thai layout gives a letter for a key with Ctrl too.
        if (!mIsShortcut)
            input.textTyped(event.text.text);
        return;
    case SDL_TEXTEDITING:
        return input.textComposed(event.edit.text);
    }
}

void Window::deliverWindowEvent(int what, Director& director)
{
    if (what == SDL_WINDOWEVENT_SIZE_CHANGED) {
        const PixelRect now = measure();
        director.windowResized(now.width, now.height);
    } else if (what == SDL_WINDOWEVENT_EXPOSED) {
        mInvalid = true;
    } else if (what == SDL_WINDOWEVENT_FOCUS_LOST) {
        director.input().cancelTouches();
    } else if (what == SDL_WINDOWEVENT_MINIMIZED) {
        director.pause();
    } else if (what == SDL_WINDOWEVENT_RESTORED || what == SDL_WINDOWEVENT_MAXIMIZED ||
               what == SDL_WINDOWEVENT_FOCUS_GAINED) {
        director.resume();
    }
}

} // namespace engine
