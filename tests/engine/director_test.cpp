/*
 * Runs a director frame by frame, without real waiting, and checks scene changes, node lifetime,
 * timers, actions, coordinates, window layout and repainting. Changes of scene are asked for first
 * and carried out by the next frame, so the tests ask, step the stage and then compare what the
 * watched nodes reported. The fixture collects these reports in one list, which eventsOfAFrame
 * hands over and empties. Tests of time give the exact seconds that should have passed, so time
 * lost or counted twice shows up as a wrong sum.
 */
#include "engine/render/window.h"
#include "engine/sprite.h"
#include "support/stage/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace {

class DirectorTest : public testing::Test {
protected:
    void watch(Node& node, std::string name)
    {
        node.setEventHandler([this, name](NodeEvent event) {
            // Indexed by the number of the NodeEvent, so the order of the words has to follow the
            // order of that enum.
            constexpr const char* kWords[] = {" enter", " exit", " cleanup"};
            events.push_back(name + kWords[int(event)]);
        });
    }

    std::unique_ptr<Scene> scene(std::string name)
    {
        auto made = director.make<Scene>();
        watch(*made, std::move(name));
        return made;
    }

    // Taking the list also clears it, so each check sees what was reported since the last one.
    // Calls whose result is dropped serve to skip the events of a frame.
    std::vector<std::string> eventsOfAFrame()
    {
        stage.step();
        return std::exchange(events, {});
    }

    // Declared before the stage and so destroyed after it: the handlers of watch write here, and
    // nodes may still report while the stage is taken down.
    std::vector<std::string> events;
    Stage stage;
    Director& director = stage.director;
};

TEST(HandleDeathTest, AnEmptyOneStopsTheProgramAndNamesItsKind)
{
    // In this style the death test runs the test program afresh for the child process instead of
    // going on from a fork, which does not go well with running threads.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_DEATH(Handle<Scene>()->setVisible(true), "handle was used that is empty.*Scene");
}

TEST_F(DirectorTest, ScenesLeaveBeforeTheNextEnters)
{
    // A plain node in the first scene hears enter and exit along with its scene, so it speaks for
    // that scene here.
    watch(stage.scene().add(), "city");
    director.pushScene(scene("loading"));
    EXPECT_EQ(director.sceneCount(), 2u);
    // The stack has already grown, but no node hears of it before the next frame. A pushed-over
    // scene then exits without cleanup, since it will come back.
    EXPECT_THAT(events, ElementsAre());
    EXPECT_THAT(eventsOfAFrame(), ElementsAre("city exit", "loading enter"));

    director.replaceScene(scene("fight"));
    EXPECT_THAT(eventsOfAFrame(), ElementsAre("loading exit", "loading cleanup", "fight enter"));

    director.pushScene(scene("top"));
    eventsOfAFrame();
    // "fight" had its exit when "top" covered it, so now it gets its cleanup alone. "city" was
    // kept below and enters again.
    director.popToRootScene();
    EXPECT_THAT(eventsOfAFrame(),
                ElementsAre("top exit", "top cleanup", "fight cleanup", "city enter"));

    // The last scene on the stack is not popped, so nothing is reported.
    director.popScene();
    EXPECT_THAT(eventsOfAFrame(), ElementsAre());
}

TEST_F(DirectorTest, ANodeMayRemoveItselfOrItsParentFromAnyCallback)
{
    const Handle<Node> parent = stage.scene().add();
    Node& child = parent->add();
    const Handle<Node> sibling = parent->add();
    watch(*sibling, "sibling");
    child.setName("child");
    // Runs for every event of the child, so removing the child takes the parent along from within
    // that removal. The check of the handle is needed because a later event finds the parent
    // already gone.
    child.setEventHandler([&](NodeEvent) {
        if (parent)
            parent->removeFromParent();
    });
    // The parent is gone as soon as removeFromParent returns, but the child whose callback is
    // running must live until the callback ends. Reading its name afterwards checks that.
    child.scheduleOnce(
        [&] {
            child.removeFromParent();
            EXPECT_FALSE(parent);
            EXPECT_EQ(child.name(), "child");
        },
        0);
    // The sibling goes with the parent before its turn in the same frame, so its update must be
    // skipped although it was due.
    sibling->scheduleUpdate([](float) { ADD_FAILURE() << "a removed node was updated"; });

    EXPECT_THAT(eventsOfAFrame(), ElementsAre("sibling exit", "sibling cleanup"));
    EXPECT_FALSE(sibling);
    EXPECT_TRUE(stage.scene().children().empty());
}

TEST_F(DirectorTest, TimersKeepTheirBeatAndMayEndThemselves)
{
    int seconds = 0;
    // The callback reaches the timer through a reference to the variable that is being set here.
    // That works because the callback does not use it before the hundredth call, long after
    // schedule has returned.
    Timer clock = director.scheduler()->schedule(
        [&](float) {
            if (++seconds == 100)
                clock.cancel();
        },
        1);
    Node& node = stage.scene().add();
    node.scheduleUpdate([&](float) { events.push_back("late"); }, 1);
    // Added second but with the lower number, so it has to run first.
    node.scheduleUpdate([&](float) { events.push_back("early"); }, 0);
    EXPECT_THAT(eventsOfAFrame(), ElementsAre("early", "late"));

    // Frames of 0.07 do not divide a second. A timer that started from zero after each call would
    // fire every 15 frames, that is every 1.05 seconds, and reach 94 instead of 99.
    director.setFrameInterval(0.07);
    stage.run(99.5);
    EXPECT_EQ(seconds, 99);
    stage.run(10);
    EXPECT_EQ(seconds, 100);
    EXPECT_FALSE(clock.isActive());
}

TEST_F(DirectorTest, TimeStandsStillWhereItShouldAndGoesOnExactly)
{
    const auto scheduler = director.scheduler();
    const auto actions = director.actionManager();
    Node& parent = stage.scene().add();
    Node& walker = parent.add();
    // One unit a second, so the position reads directly as the seconds the action has seen.
    walker.runAction(act::moveBy(100, {100, 0}));
    float timed = 0;
    float real = 0;
    walker.scheduleUpdate([&](float seconds) { timed += seconds; });
    director.realTime().schedule([&](float seconds) { real += seconds; });

    const auto install = [&](std::shared_ptr<Scheduler> one, std::shared_ptr<ActionManager> other) {
        director.setScheduler(one);
        director.setActionManager(other);
    };
    // Four ways to stop time, each with its way back: a covering scene, a paused branch, a paused
    // app, and another scheduler and action manager in place of those the nodes were registered
    // with. The old pair stands still while it is not installed and must go on where it stopped.
    const std::pair<std::function<void()>, std::function<void()>> halts[] = {
        {[&] { director.pushScene(scene("fight")); }, [&] { director.popScene(); }},
        {[&] { parent.pauseRecursive(); }, [&] { parent.resumeRecursive(); }},
        {[&] { director.pause(); }, [&] { director.resume(); }},
        {[&] { install(std::make_shared<Scheduler>(), std::make_shared<ActionManager>()); },
         [&] { install(scheduler, actions); }},
    };
    for (const auto& [halt, goOn] : halts) {
        halt();
        stage.run(5);
        goOn();
        stage.run(1);
    }
    // The two scales multiply: 0.5 times 1.8 gives 0.9 seconds for the last one. With one second
    // after each of the four halts that makes 4.9. Real time counts halts too and ignores the
    // scales: 4 times 6, plus 1, is 25.
    scheduler->setTimeScale(0.5);
    scheduler->setGlobalTimeScale(1.8);
    stage.run(1);

    EXPECT_NEAR(walker.position().x, 4.9, 0.001);
    EXPECT_NEAR(timed, 4.9, 0.001);
    EXPECT_NEAR(real, 25, 0.01);
}

TEST_F(DirectorTest, ActionsLoseNoTimeAndStopWhenTold)
{
    Node& node = stage.scene().add();
    int calls = 0;
    // One round lasts 0.25 seconds: the longer of the two actions run together, 0.2, and the delay
    // of 0.05.
    const Action round = act::sequence({
        act::together({act::moveBy(0.2, {10, 0}, Ease::BackOut), act::scaleTo(0.1, 2)}),
        act::delay(0.05),
        act::call([&] { ++calls; }),
    });
    node.runAction(act::repeat(round, 8));
    // A single step has to finish four rounds and carry the remaining 0.01 into the fifth. If a
    // round swallowed the rest of its step, calls would be 1.
    director.step(1.01);
    EXPECT_EQ(calls, 4);
    stage.run(1);
    EXPECT_EQ(calls, 8);
    // BackOut overshoots on the way, so eight moves add up to 80 only if each ends exactly on its
    // target.
    EXPECT_NEAR(node.position().x, 80, 0.001);
    EXPECT_EQ(node.runningActionCount(), 0);

    calls = 0;
    // The repeated action takes no time, so forever has to be held to one round a step, or the
    // step would not end.
    node.runAction(act::forever(act::call([&] { ++calls; })));
    stage.step();
    EXPECT_EQ(calls, 1);
    node.stopAllActions();
    // Stopping from inside the sequence must keep its next action from running, so the node is
    // still a child at the end.
    node.runAction(act::sequence({act::call([&] { node.stopAllActions(); }), act::removeSelf()}));
    stage.run(1);
    EXPECT_EQ(calls, 1);
    EXPECT_EQ(stage.scene().children().size(), 1u);
}

TEST_F(DirectorTest, AFrameAnimationGivesThePictureBack)
{
    const auto frame = [](int side) { return SpriteFrame(Texture::create(Image(side, side))); };
    auto& sprite = stage.scene().add<Sprite>(frame(1));
    // Two pictures of 0.1 seconds, played twice, last 0.4. The steps reach 0.05, 0.15, 0.25 and
    // 0.35, each in the middle of a picture, and 0.45, when the first picture of width 1 must be
    // back.
    sprite.runAction(act::animate({{frame(2), frame(3)}, 0.1, 2, true}));
    std::vector<float> widths;
    for (const double seconds : {0.05, 0.1, 0.1, 0.1, 0.1}) {
        director.step(seconds);
        widths.push_back(sprite.contentSize().width);
    }
    EXPECT_THAT(widths, ElementsAre(2, 3, 2, 3, 1));
}

TEST(Easing, EveryCurveRunsFromStartToEndWithoutAJump)
{
    // Walks the enum by number, so a curve outside the range from In to BounceOut is not covered.
    // Neighbouring points a thousandth apart may differ by 0.02, which leaves room for steep
    // curves but not for a jump.
    for (int index = int(Ease::In); index <= int(Ease::BounceOut); ++index)
        for (int step = 0; step < 1000; ++step)
            ASSERT_NEAR(eased(Ease(index), float(step) / 1000),
                        eased(Ease(index), float(step + 1) / 1000), 0.02)
                << "ease " << index << " at " << step;
    EXPECT_GT(eased(*easeNamed("back-out"), 0.7f), 1);
    EXPECT_LT(eased(*easeNamed("expo-in"), 0.5f), 0.05);
}

TEST_F(DirectorTest, PointsConvertThroughAnchorScaleAndClockwiseRotation)
{
    Node& parent = stage.scene().add();
    parent.setPosition({100, 200});
    parent.setScale(2);
    Node& child = parent.add();
    child.setContentSize({40, 20});
    child.setAnchor({0.5f, 0.5f});
    child.setRotation(90);

    // The point is the middle of the right edge, 20 units from the anchor. Turned clockwise it
    // lies 20 below, doubled by the parent 40 below, so at 200 - 40 = 160.
    EXPECT_LT((child.toWorldSpace({40, 10}) - Vec2{100, 160}).length(), 0.001);
    // Turned and doubled, the child covers x 80 to 120 and y 160 to 240.
    EXPECT_TRUE(child.containsWorldPoint({119, 239}));
    EXPECT_FALSE(child.containsWorldPoint({121, 200}));
    // A scale of 0 cannot be turned back into local points, so even the anchor point must count as
    // outside.
    child.setScale(0);
    EXPECT_FALSE(child.containsWorldPoint({100, 200}));
}

TEST_F(DirectorTest, ViewsStayCentredAndControlsOnTheirEdgesInAnyWindow)
{
    Node& view = stage.scene().add();
    view.centreInWindow();
    Node& corner = view.add();
    // 16 units from the right and top edges of a view of 1136 by 768. The hang must keep this
    // distance to the window's edges: 1600 - 16 = 1584 first, and 1000 - 16 = 984 after the second
    // change.
    corner.setPosition({1120, 752});
    corner.setHang({.right = true, .top = true});
    auto& veil = view.add<ColorLayer>();
    veil.setHang(kFillWindow);

    // The second change happens while another scene covers this one.
    director.windowResized(800, 384);
    EXPECT_EQ(director.windowSize(), (Size{1600, 768}));
    // The window is 1600 units wide, so (1600 - 1136) / 2 = 232 on each side of the view.
    EXPECT_EQ(view.position(), (Vec2{232, 0}));
    EXPECT_EQ(corner.toWorldSpace({}), (Vec2{1584, 752}));
    EXPECT_EQ(veil.worldBox(), (Rect{0, 0, 1600, 768}));

    director.pushScene(scene("fight"));
    stage.step();
    director.windowResized(2272, 2000);
    director.popScene();
    stage.step();
    EXPECT_EQ(corner.toWorldSpace({}), (Vec2{1120, 984}));
    EXPECT_EQ(veil.worldBox(), (Rect{0, 0, 1136, 1000}));
    // Window points count from the top, world points from the bottom, so the upper right corner
    // has y 0 in the one and 1000 in the other.
    EXPECT_EQ(director.toWorld({2272, 0}), (Vec2{1136, 1000}));
}

TEST_F(DirectorTest, OnlyWhatChangedIsPaintedAndNothingInTheBackground)
{
    auto& spot = stage.scene().add<ColorLayer>(colors::kGold, Size{10, 10});
    auto& hidden = stage.scene().add<ColorLayer>();
    hidden.setVisible(false);
    // The node keeps moving but is not visible, so its changes must not cause any painting.
    hidden.runAction(act::moveBy(10, {100, 0}));
    EXPECT_TRUE(director.render());
    stage.step();
    EXPECT_FALSE(director.render());

    spot.setPosition({500, 500});
    EXPECT_TRUE(director.render());
    // The 10 by 10 square is painted where it was and where it is now, 100 pixels each.
    EXPECT_EQ(director.window().paintedPixels(), 200);

    std::vector<AppEvent> heard;
    director.addAppHandler([&](AppEvent event) { heard.push_back(event); });
    director.pause();
    // A change made during the pause is not painted then but must not be forgotten: the colour is
    // checked at the new place after resume.
    spot.setPosition({0, 0});
    EXPECT_FALSE(director.render());
    director.resume();
    EXPECT_EQ(stage.colorAt({5, 5}), colors::kGold);
    EXPECT_THAT(heard, ElementsAre(AppEvent::Pause, AppEvent::Resume));
}

// The native side files handlers and keys under these numbers.
static_assert(int(HandlerKind::TABLECELL_REFRESH) == 30 &&
              int(HandlerKind::EVENT_TOUCH_BEGAN) == 42 &&
              int(HandlerKind::EDITBOX_TOUCHED) == 59 && int(HandlerKind::ZARN_CA_EVENT) == 60);
// Checked at single places in the list. An entry that shifts one of these numbers stops the build
// instead of misleading a running program.
static_assert(int(KeyCode::KEY_BACK) == 6 && int(KeyCode::KEY_RETURN) == 10 &&
              int(KeyCode::KEY_MENU) == 15 && int(KeyCode::KEY_F1) == 44 &&
              int(KeyCode::KEY_SPACE) == 56 && int(KeyCode::KEY_0) == 73 &&
              int(KeyCode::KEY_A) == 121 && int(KeyCode::KEY_SEARCH) == 155 &&
              int(KeyCode::KEY_PLAY) == 162);

} // namespace

TEST(Director, AWindowOfAnExtremeShapeGetsBars)
{
    Stage stage(1600, 384);
    // Larger than the window on every side, so the bars stay dark only if drawing is clipped to
    // the inner area.
    stage.scene().add<ColorLayer>(colors::kGold, Size{4000, 4000}).setPosition({-1000, -1000});
    // At 2 units a pixel the full width would be 3200 units. It is limited to 1776, which is 888
    // pixels, and leaves (1600 - 888) / 2 = 356 for each bar. The picture therefore covers the
    // columns 356 to 1243.
    EXPECT_EQ(stage.director.windowSize(), (Size{1776, 768}));
    EXPECT_EQ(stage.director.toWorld({356, 384}), Vec2{});
    const Image wide = stage.picture();
    for (const auto& [x, inside] :
         {std::pair{355, false}, {356, true}, {1243, true}, {1244, false}})
        EXPECT_EQ(wide.colorAt(x, 100) == colors::kGold, inside) << x;

    stage.director.windowResized(568, 1000);
    // The same for a tall window: 1136 units are 568 pixels, the bars take 216 each, and the lower
    // edge lies at 216 + 568 = 784.
    EXPECT_EQ(stage.director.windowSize(), (Size{1136, 1136}));
    EXPECT_EQ(stage.director.toWorld({0, 784}), Vec2{});
}
