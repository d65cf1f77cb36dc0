/*
 * Opens real SDL windows on the offscreen driver and checks painting, keys, window size and
 * dragging. The driver is chosen through the environment before a Director is made, because SDL
 * reads it when its video starts. For painting, the same scene is drawn by the graphics card and
 * by a software stage and the pictures are compared. For input, made-up events are pushed into
 * SDL's queue, and nothing happens until the window is told to deliver them.
 */
#include "engine/controls/edit_box.h"
#include "engine/controls/scroll_view.h"
#include "engine/progress.h"
#include "engine/render/window.h"
#include "engine/sprite.h"
#include "support/stage/stage.h"

#include <SDL.h>
#include <sanitizer/lsan_interface.h>

using namespace engine;

namespace {

// Every way of drawing, on a soft picture, so that the two painters' rounding does not count.
void fillScene(Scene& scene)
{
    Image image(160, 160);
    for (int y = 0; y < image.height; ++y) {
        for (int x = 0; x < image.width; ++x) {
            // A disc with a soft rim: the alpha is 240 up to 56 from the centre, 120 at 66 and
            // nothing from 76 on. The green part ends at 159 + 90 = 249 and so still fits a byte.
            const float alpha =
                std::clamp(76 - Vec2{float(x - 80), float(y - 80)}.length(), 0.f, 20.f);
            image.row(y)[x] = premultiplied(
                {std::uint8_t(x), std::uint8_t(y + 90), 200, std::uint8_t(alpha * 12)});
        }
    }
    const SpriteFrame frame(Texture::create(image, 2));
    const std::function<void(Node&)> changes[] = {
        [](Node&) {},
        [](Node& node) { node.setRotation(33); },
        [](Node& node) { node.setSkew({20, 10}); },
        [](Node& node) { node.setScale({-1.7f, 1.3f}); },
        [](Node& node) { node.setColor(colors::kGold); },
        [](Node& node) { node.setAlpha(0.4f); },
        [](Node& node) { node.setGrey(true); },
        [](Node& node) { node.setAdditive(true); },
    };
    // Half transparent and behind the lowest row, so that blending over something other than the
    // bare background is drawn too.
    scene.add<ColorLayer>(colors::kLacquer.withAlpha(150), Size{1136, 300});
    float x = 0;
    // One column for each change, 125 apart, with four kinds of node in it at heights of 150, 300,
    // 450 and 600.
    for (const auto& change : changes) {
        auto& clock = scene.add<Progress>(frame, Progress::Shape::Radial);
        auto& bar = scene.add<Progress>(frame);
        clock.setPercent(75);
        bar.setPercent(60);
        x += 125;
        float y = 0;
        for (Node* node :
             std::initializer_list<Node*>{&clock, &scene.add<Sprite>(frame), &bar,
                                          &scene.add<NineSlice>(frame, Size{100, 130})}) {
            // The height is raised within the call itself, so the first node already stands at
            // 150.
            node->setPosition({x, y += 150});
            change(*node);
        }
    }
}

TEST(Window, TheGraphicsCardPaintsWhatSoftwareDoesAlsoAfterTheBackground)
{
#ifdef __SANITIZE_ADDRESS__
    // The graphics driver does not free all that it has when it is unloaded.
    const __lsan::ScopedDisabler driverLeaks;
#endif
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Director director({.headless = false});
    if (!director.window().isAccelerated())
        GTEST_SKIP() << "this machine has no OpenGL, not even Mesa's in software";
    // Takes its size from the window, as the pictures can be compared pixel by pixel only if they
    // are equally large.
    Stage stage(director.window().bounds().width, director.window().bounds().height);
    fillScene(director.runningScene());
    fillScene(stage.scene());

    const Image painted = director.picture();
    painted.save(pictureFolder() / "accelerated.png");
    // Allows one pixel in a thousand to differ between the two painters. After the pause the same
    // painter has to give exactly the same picture.
    EXPECT_LT(differingPixels(painted, stage.picture()), int(painted.pixels.size()) / 1000);
    director.pause();
    director.resume();
    EXPECT_TRUE(director.picture() == painted);
}

TEST(Window, TheLetterAfterATabArrivesAndTheOneOfAShortcutDoesNot)
{
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Director director({.headless = false, .softwareOnly = true});
    ASSERT_FALSE(director.window().isHeadless());
    EditBox& name = director.runningScene().add<EditBox>("", Size{300, 50});
    EditBox& password = director.runningScene().add<EditBox>("", Size{300, 50});
    // Any key in the first box moves the editing to the second, so the letter queued right after
    // the tab has to arrive there.
    name.setKeyHandler([&](KeyCode) { return password.beginEditing(), true; });

    // Queues what a keyboard sends: key down, the text if there is any, key up. The text lives in
    // a fixed array inside the event, hence the bounded copy.
    const auto press = [](SDL_Scancode place, SDL_Keycode sign, int held, const char* letter) {
        SDL_Event event{.type = SDL_KEYDOWN};
        event.key.keysym = {.scancode = place, .sym = sign, .mod = Uint16(held)};
        SDL_PushEvent(&event);
        if (letter) {
            event = {.type = SDL_TEXTINPUT};
            SDL_strlcpy(event.text.text, letter, sizeof event.text.text);
            SDL_PushEvent(&event);
        }
        event = {.type = SDL_KEYUP};
        SDL_PushEvent(&event);
    };
    name.beginEditing();
    // SDL needs its video running to hold a clipboard, so this comes after the Director.
    SDL_SetClipboardText("moon");
    press(SDL_SCANCODE_TAB, SDLK_TAB, 0, nullptr);
    press(SDL_SCANCODE_A, 0xE1F, 0, "ฟ");
    // On a Thai layout the key at V's place has another sign, so the shortcut must be known by its
    // place. It pastes "moon", and its own letter is dropped; the same key without Ctrl types that
    // letter.
    press(SDL_SCANCODE_V, 0xE2D, KMOD_LCTRL, "อ");
    press(SDL_SCANCODE_V, 0xE2D, 0, "อ");
    // All the keys are delivered in one go, so the change of box has to take effect between two
    // events of the same batch.
    director.window().deliverEvents(director);
    EXPECT_EQ(password.text(), "ฟmoonอ");
}

TEST(Window, LeavesTheScreenRoomForItsTitleBarUnlessASizeIsAskedFor)
{
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Director fitting({.headless = false, .softwareOnly = true});
    SDL_Rect screen;
    // Works only while SDL's video is up, which the Director above has seen to.
    ASSERT_EQ(SDL_GetDisplayBounds(0, &screen), 0);
    EXPECT_LE(fitting.window().bounds().width, screen.w);
    // Strictly less, unlike the width: a window as high as the screen would leave no room for the
    // title bar.
    EXPECT_LT(fitting.window().bounds().height, screen.h);

    Director asked({.headless = false, .softwareOnly = true, .width = 1500, .height = 900});
    // A size that is asked for is taken exactly, without regard to the screen.
    EXPECT_EQ(asked.window().bounds(), (PixelRect{0, 0, 1500, 900}));
}

TEST(Window, ADragEndsWhenAnotherWindowGetsTheFocus)
{
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Director director({.headless = false, .softwareOnly = true});
    ScrollView& list = director.runningScene().add<ScrollView>(kDesignSize);
    list.setContainerSize({kDesignSize.width, 5000});
    const auto offsetAfter = [&](SDL_Event event) {
        SDL_PushEvent(&event);
        director.window().deliverEvents(director);
        return list.contentOffset().y;
    };
    const auto finger = [](Uint32 type, float y) {
        // SDL gives finger positions as shares of the window, with y growing downwards, so 0.9 to
        // 0.5 is a drag upwards. The ids left out are zero, which makes all these events one
        // finger's.
        return SDL_Event{.tfinger = {.type = type, .x = 0.5f, .y = y}};
    };
    const float top = offsetAfter(finger(SDL_FINGERDOWN, 0.9f));
    const float dragged = offsetAfter(finger(SDL_FINGERMOTION, 0.5f));
    EXPECT_GT(dragged, top);
    offsetAfter({.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST}});
    // The finger moves on without having been lifted, but the drag is already over and the list
    // must stay where it was.
    EXPECT_EQ(offsetAfter(finger(SDL_FINGERMOTION, 0.2f)), dragged);
}

} // namespace
