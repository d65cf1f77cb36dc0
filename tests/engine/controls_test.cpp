/*
 * Plays touches, keys and typed text into one button or edit box at a time and checks the events,
 * colours, scale and text that come out. Most tests place their control at kMiddle through
 * addControl, which records what it sends in a vector the test owns, so a whole gesture is
 * compared as one list. Touches go straight into the director's Input where a test needs the
 * single phases of a gesture, and through the stage's finger where a tap, a key press or typing
 * will do.
 */
#include "engine/controls/button.h"
#include "engine/controls/edit_box.h"
#include "support/stage/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using enum ControlEvent;
using testing::AllOf, testing::Contains, testing::Each, testing::ElementsAre;

namespace {

constexpr Vec2 kMiddle{500, 400};

template <class Kind>
Kind& addControl(Stage& stage, Size size, std::vector<ControlEvent>& events)
{
    auto& control = stage.scene().add<Kind>("", size);
    control.setPosition(kMiddle);
    // All bits of the mask are set, so an event nobody expected also lands in the list and fails
    // the ElementsAre checks. The vector is held by reference and has to live as long as the
    // control can send events.
    control.addHandler(ControlEvent(~0u),
                       [&events](Control&, ControlEvent event) { events.push_back(event); });
    return control;
}

} // namespace

TEST(Button, ReportsTheWayOfTheFinger)
{
    Stage stage;
    std::vector<ControlEvent> events;
    addControl<Button>(stage, {200, 80}, events);
    Input& input = stage.director.input();

    input.touchBegan(0, kMiddle);
    // The button reaches from x 400 to 600: 510 is a drag inside, 800 leaves it, 810 stays outside
    // and 500 comes back in.
    for (const float x : {510, 800, 810, 500})
        input.touchMoved(0, {x, 400});
    input.touchBegan(1, kMiddle); // a second finger must not click a second time
    input.touchEnded(1, kMiddle);
    input.touchEnded(0, kMiddle);
    EXPECT_THAT(events, ElementsAre(TouchDown, DragInside, DragExit, DragOutside, DragEnter,
                                    TouchUpInside));

    events.clear();
    input.touchBegan(0, kMiddle);
    // No move comes before this end, so inside or outside has to be judged from the point where
    // the finger lifts.
    input.touchEnded(0, {900, 400});
    input.touchBegan(0, kMiddle);
    input.cancelTouches();
    EXPECT_THAT(events, ElementsAre(TouchDown, TouchUpOutside, TouchDown, TouchCancel));
}

TEST(Button, ShowsItsStateAndComesBackToItsScale)
{
    Stage stage;
    std::vector<ControlEvent> events;
    auto& button = addControl<Button>(stage, {200, 80}, events);
    // The state's number moves the red byte in steps of 0x40, so the colour on the screen tells
    // which background is painted.
    const auto colorOf = [](Button::State state) { return Color::rgb(0x400000 * int(state) + 9); };
    using enum Button::State;
    for (const auto state : {Normal, Highlighted, Selected, Disabled})
        button.setBackground(state, Texture::create(Image(4, 4, colorOf(state))));
    // A resting scale other than 1 shows that the button goes back to its own scale and not to a
    // fixed one.
    button.setScale(2);

    stage.director.input().touchBegan(0, kMiddle);
    stage.run(0.2);
    EXPECT_EQ(stage.colorAt(kMiddle), colorOf(Highlighted));
    EXPECT_LT(button.scale().x, 2);
    stage.director.input().touchEnded(0, kMiddle);
    // A press that took the half-way scale for the resting one would leave the button smaller than
    // 2 in the end.
    stage.finger.tap(kMiddle); // while it still springs back
    stage.run(0.5);
    EXPECT_EQ(button.scale(), (Vec2{2, 2}));
    EXPECT_EQ(stage.colorAt(kMiddle), colorOf(Normal));

    button.setSelected(true);
    EXPECT_EQ(stage.colorAt(kMiddle), colorOf(Selected));
    // The button is still selected here, so this also checks that Disabled wins over Selected.
    button.setEnabled(false);
    EXPECT_EQ(stage.colorAt(kMiddle), colorOf(Disabled));
    events.clear();
    stage.finger.tap(kMiddle);
    EXPECT_TRUE(events.empty());
}

TEST(Button, ASmallOneIsStillEasyToHit)
{
    Stage stage;
    std::vector<ControlEvent> events;
    addControl<Button>(stage, {20, 20}, events);
    // The button itself ends 10 units from its middle. The tap 32 units away misses and the one 28
    // units off on both axes hits, so one pair of events is expected.
    stage.finger.tap(kMiddle + Vec2{32, 0});
    stage.finger.tap(kMiddle + Vec2{28, -28});
    EXPECT_THAT(events, ElementsAre(TouchDown, TouchUpInside));
}

TEST(EditBox, EditsThaiByLettersAndMarks)
{
    Stage stage;
    std::vector<ControlEvent> events;
    auto& box = addControl<EditBox>(stage, {300, 60}, events);
    // The limit counts code points, marks included: "bacนี123" is eight of them, which is why "45"
    // of the last typing is dropped.
    box.setMaxLength(8);
    stage.finger.tap(box);
    stage.finger.type("ที่\nนี่");

    using enum KeyCode;
    // Backspace takes off just the last mark, while the arrow keys and Delete treat a letter with
    // its marks as one: Delete at the start removes all three code points of "ที่". The line break
    // typed before is not taken into the text.
    const std::tuple<KeyCode, std::string, std::string> steps[] = {
        {KEY_BACKSPACE, "", "ที่นี"}, {KEY_LEFT, "a", "ที่aนี"},   {KEY_HOME, "", "ที่aนี"},
        {KEY_DELETE, "b", "baนี"},  {KEY_RIGHT, "c", "bacนี"}, {KEY_END, "12345", "bacนี123"},
    };
    for (const auto& [key, typed, expected] : steps) {
        stage.finger.press(key);
        stage.finger.type(typed);
        EXPECT_EQ(box.text(), expected);
    }
    // One for the first typing, one each for Backspace and Delete, and one for each of the four
    // typed strings that are not empty, however long. Moving the caret and typing nothing send
    // none.
    EXPECT_EQ(std::ranges::count(events, ValueChanged), 7);

    // The box begins at x 350, so this touch at 360 puts the caret before the first letter, and
    // Delete takes the "b".
    stage.finger.tap(kMiddle - Vec2{140, 0});
    stage.finger.press(KEY_DELETE);
    EXPECT_EQ(box.text(), "acนี123");
}

TEST(EditBox, ComposedTextCountsOnlyOnceItIsCommitted)
{
    Stage stage;
    std::vector<ControlEvent> events;
    auto& box = addControl<EditBox>(stage, {300, 60}, events);
    box.setText("<c=FF0000FF>");
    box.beginEditing();
    stage.director.input().textComposed("nam");
    // While text is being composed, Backspace changes neither the committed text nor what is
    // shown.
    stage.finger.press(KeyCode::KEY_BACKSPACE);
    EXPECT_EQ(box.caption(), "<c=FF0000FF>nam");
    EXPECT_EQ(box.text(), "<c=FF0000FF>");
    stage.finger.type("น้ำ");
    EXPECT_EQ(box.caption(), "<c=FF0000FF>น้ำ");
}

TEST(EditBox, HidesAPasswordAndEndsWithDoneOrATouchElsewhere)
{
    Stage stage;
    std::vector<ControlEvent> events;
    auto& box = addControl<EditBox>(stage, {300, 60}, events);
    int done = 0;
    box.setPassword(true);
    box.setPlaceholder("รหัสผ่าน");
    box.setDoneHandler([&] { ++done; });
    // Each alone would also pass on an empty list, so Contains makes sure that a caption is there
    // at all.
    EXPECT_THAT(stage.finger.captions(), AllOf(Contains("รหัสผ่าน"), Each("รหัสผ่าน")));

    stage.finger.tap(box);
    stage.finger.type("abc");
    EXPECT_THAT(stage.finger.captions(), AllOf(Contains("•••"), Each("•••")));
    stage.finger.press(KeyCode::KEY_RETURN);
    // Return has ended the editing, so nobody takes the letter and type says so.
    EXPECT_FALSE(stage.finger.type("d"));

    stage.finger.tap(box);
    // Ending by a touch elsewhere keeps the text but does not call the done handler, so done stays
    // at 1.
    stage.finger.tap(Vec2{10, 10});
    EXPECT_FALSE(box.isEditing());
    EXPECT_EQ(box.text(), "abc");
    EXPECT_EQ(done, 1);
}

TEST(Button, WorksAgainAfterTheAppLeftInTheMiddleOfItsTouchDown)
{
    Stage stage;
    auto& button = stage.scene().add<Button>("", Size{200, 80});
    int downs = 0, clicks = 0;
    // Only the first press pauses, from inside the button's own event. The rest of that tap must
    // not count as a click nor leave the button highlighted, so clicks is 1 after the second tap.
    button.addHandler(ControlEvent::TouchDown, [&](Control&, ControlEvent) {
        if (++downs == 1)
            stage.director.pause();
    });
    button.onClick([&] { ++clicks; });
    stage.finger.tap(button);
    stage.director.resume();
    EXPECT_EQ(button.state(), Button::State::Normal);
    stage.finger.tap(button);
    EXPECT_EQ(clicks, 1);
}
