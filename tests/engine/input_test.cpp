/*
 * Checks which nodes hear a finger, and how far a finger script runs. The fixture puts named boxes
 * into the stage's scene. A box writes its name into one shared list when a touch ends on it, or
 * its name with "cancelled" when the touch is taken away. The tests send touches through the
 * stage's finger or straight into the director's input and then compare that list, so the order of
 * the entries counts too.
 */
#include "support/stage/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class InputTest : public testing::Test {
protected:
    // Overwrites began, ended and cancelled of the listener it is given, so a caller can choose
    // only the other fields, such as swallows or moved.
    Node& listen(Node& parent, std::string name, Rect box, TouchListener listener = {})
    {
        Node& node = parent.add();
        node.setName(name);
        node.setPosition(box.origin());
        node.setContentSize(box.size());
        listener.began = [&node](const Touch& at) { return node.containsWorldPoint(at.location); };
        listener.ended = [=, this](const Touch&) { heard.push_back(name); };
        listener.cancelled = [=, this](const Touch&) { heard.push_back(name + " cancelled"); };
        node.setTouchListener(listener);
        return node;
    }

    std::vector<std::string> tap(Vec2 point)
    {
        stage.finger.tap(point);
        return std::exchange(heard, {});
    }

    std::vector<std::string> heard;
    Stage stage;
    Input& input = stage.director.input();
};

TEST_F(InputTest, TheTopmostClaimsAndASwallowerShieldsAllButItsChildren)
{
    listen(stage.scene(), "city", {0, 0, 1000, 700});
    Node& modal = listen(stage.scene(), "modal", {0, 0, 500, 500});
    listen(modal, "button", {0, 0, 100, 100}).setZOrder(-1);
    listen(modal, "glass", {50, 50, 600, 600}, {.swallows = false});

    // The button is heard although its order is -1, and its parent is not. At {200, 200} the glass
    // lets the touch through to the modal, which keeps it from the city.
    EXPECT_THAT(tap({10, 10}), ElementsAre("button"));
    EXPECT_THAT(tap({200, 200}), ElementsAre("glass", "modal"));
    EXPECT_THAT(tap({600, 600}), ElementsAre("glass", "city"));
    // The glass reaches to 650 but the modal only to 500, so clipping takes {600, 600} away from
    // the glass.
    modal.setClips(true);
    EXPECT_THAT(tap({600, 600}), ElementsAre("city"));
    modal.setVisible(false);
    EXPECT_THAT(tap({10, 10}), ElementsAre("city"));
}

TEST_F(InputTest, AListTakesOverADragThatBeganOnItsButton)
{
    Node& list = listen(stage.scene(), "list", {0, 0, 300, 300},
                        {.overhearsChildren = true, .moved = [&](const Touch& touch) {
                             // The list is looked up by name when the finger moves, because the
                             // reference is still being initialised while this handler is built.
                             input.capture(touch, *stage.finger.find("list"));
                         }});
    listen(list, "button", {0, 0, 100, 100});
    stage.finger.drag({50, 50}, {50, 90});
    EXPECT_THAT(heard, ElementsAre("button cancelled", "list"));
}

TEST_F(InputTest, ATouchDoesNotEndOnWhatLeftUnderTheFinger)
{
    const std::function<void(Node&)> leavings[] = {
        [](Node& node) { node.setVisible(false); },
        [](Node& node) { node.director().pause(); },
        [](Node& node) { node.director().pushScene(node.director().make<Scene>()); },
    };
    // Nothing undoes a leaving: no resume follows the pause, so a case added later starts from
    // what the earlier ones left behind.
    for (const auto& leave : leavings) {
        Node& button = listen(stage.scene(), "button", {0, 0, 100, 100});
        input.touchBegan(0, {50, 50});
        leave(button);
        input.touchEnded(0, {50, 50});
        EXPECT_THAT(std::exchange(heard, {}), ElementsAre("button cancelled"));
    }
}

TEST_F(InputTest, AScriptPlaysUpToTheLineThatFails)
{
    Node& panel = stage.scene().add();
    panel.setName("panel");
    Node& field = listen(panel, "field", {0, 0, 100, 100});
    Node& late = listen(stage.scene(), "late one", {200, 0, 100, 100});
    late.setVisible(false);
    late.runAction(act::sequence({act::delay(3), act::show()}));
    input.beginTextInput(field,
                         {.insert = [&](std::string_view text) { heard.emplace_back(text); }});
    field.setKeyHandler([&](KeyCode key) {
        field.setVisible(key != KeyCode::KEY_BACK);
        return true;
    });

    EXPECT_FALSE(stage.finger.play(R"(# a comment
        tap panel/field
        type "น้ำ 1"
        until "late one" 4
        hold 250 50 0.5   # by its place
        press back
        gone field
        type more
        tap 250 50)",
                                   "test.finger"));
    EXPECT_THAT(heard, ElementsAre("field", "น้ำ 1", "late one"));
    EXPECT_THAT(stage.finger.failure(), HasSubstr("test.finger:8: nothing is being typed into"));
    for (const char* line : {"tap field", "until field 1", "drag 1 2 3", "dance"})
        EXPECT_FALSE(stage.finger.play(line)) << line;
}

} // namespace
