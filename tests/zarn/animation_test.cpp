/*
 * Plays animation files on a small stage and inside a duel, and checks the events they tell, the
 * pictures they draw and what they do to fighters, camera and maps. The first fixture writes short
 * files, plays them and lists what their handlers hear, so a test compares one list with the
 * expected order. The second places the game's own skills on either side of a duel and reads
 * movement, position and colour while time runs. Sessions are switched on before the time of what
 * they guard, and time passes only through step() and run().
 */
#include "base/log.h"
#include "support/duel/duel.h"
#include "support/stage/stage.h"
#include "zarn/zarn.h"

#include <gmock/gmock.h>

using namespace engine;
using namespace zarn;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr Color kRed = Color::rgb(0xFF0000);
constexpr Color kBlue = Color::rgb(0x0000FF);
// The event "attacked" belongs to session 1 and is told only while that is on. It shares the time
// 0.5 with "buff", so the order within one moment is tested as well; "door" ends at 0.3.
constexpr std::string_view kThreeEvents = R"(<animation length="1">
    <event t="0" name="effect"/>
    <node name="door" until="0.3"/>
    <event t="0.5" name="attacked" session="1"/>
    <event t="0.5" name="buff"/>
  </animation>)";

struct Animation : testing::Test, Stage {
    // Writes down what it hears, and then does `react`.
    void listen(CA& animation, std::function<void(std::string_view, CA&)> react = {})
    {
        // The end of a node is noted under the node's name, which is why "door" stands in the
        // expected lists. The note is made before `react` runs, so an event whose handler destroys
        // the animation is still counted. A second call of listen() takes the place of the first.
        animation.registerScriptHandler([this, react](auto name, auto event, CA& node) {
            heard.push_back(event == "node_end" ? std::string(name) : std::string(event));
            if (react)
                react(event, node);
        });
    }

    CA& play(std::string_view text)
    {
        // A new path for each text, so that nothing remembered for an earlier file can be played
        // in its stead.
        const std::string path = "test" + std::to_string(++files) + ".ca";
        write(path, text);
        CA& animation = scene().addChild(CA::create(director, path));
        // The handler has to be there before play(), or the event at time 0 could go unheard.
        listen(animation);
        animation.play();
        return animation;
    }

    std::vector<std::string> heard;
    int files = 0;
};

TEST_F(Animation, TellsEveryEventOnceWhateverTheFrameRate)
{
    // At 45 frames a second events fall between frames, 0.25 and 0.5 land exactly on the time 0.5,
    // and 30 passes the whole animation in one step. The list must be the same each time.
    for (double frame : {1.0 / 45, 0.25, 0.5, 30.0}) {
        heard.clear();
        play(kThreeEvents).activeSession(1, true);
        for (double time = 0; time < 3; time += frame)
            director.step(frame);
        EXPECT_THAT(heard, ElementsAre("effect", "door", "attacked", "buff", "ca_end")) << frame;
    }
}

TEST_F(Animation, AHandlerMayDoAnything)
{
    using Events = std::vector<std::string>;
    // What the handler does on hearing "effect", and the events heard from then on. Where the
    // animation is paused, taken away or left without a handler, nothing may follow, although one
    // step covers its whole length.
    const std::tuple<const char*, std::function<void(CA&)>, Events> cases[] = {
        {"nothing", [](CA&) {}, {"effect", "door", "buff", "ca_end"}},
        {"hit",
         [](CA& node) { node.activeSession(1, true); },
         {"effect", "door", "attacked", "buff", "ca_end"}},
        {"unregister", [](CA& node) { node.unregisterScriptHandler(); }, {"effect"}},
        {"remove", [](CA& node) { node.removeFromParent(); }, {"effect"}},
        {"destroy", [](CA& node) { node.detach().reset(); }, {"effect"}},
        {"pause", [](CA& node) { node.pausePlay(); }, {"effect"}},
        {"change the scene",
         [](CA& node) {
             // The change is settled inside the handler, so the old scene can go while its
             // animation is still telling an event.
             node.director().replaceScene(node.director().make<Scene>());
             node.director().settleScenes();
         },
         {"effect"}},
        {"clear the scene", [](CA& node) { node.parent()->removeAllChildren(); }, {"effect"}},
    };
    for (const auto& [what, action, expected] : cases) {
        heard.clear();
        // Only "effect" sets off the action; otherwise it would run again at each later event.
        listen(play(kThreeEvents), [act = action](std::string_view event, CA& node) {
            if (event == "effect")
                act(node);
        });
        // The first step is longer than the animation, and the second shows that nothing comes
        // late.
        director.step(5);
        director.step(5);
        EXPECT_EQ(heard, expected) << what;
    }
}

TEST_F(Animation, GoesOnAfterAPauseWithTheEventsThatAreLeft)
{
    CA& animation = play(kThreeEvents);
    animation.activeSession(1, true);
    // The pause comes between two events of the same moment, 0.5: "buff" must wait for the resume
    // and not be lost.
    listen(animation, [](std::string_view event, CA& node) {
        if (event == "attacked")
            node.pausePlay();
    });
    run(3);
    EXPECT_THAT(heard, ElementsAre("effect", "door", "attacked"));
    animation.resumePlay();
    // Time goes from 0.5 to 0.9, short of the end at 1; the next 0.2 passes it.
    run(0.4);
    EXPECT_THAT(heard, ElementsAre("effect", "door", "attacked", "buff"));
    run(0.2);
    EXPECT_EQ(heard.back(), "ca_end");
}

TEST_F(Animation, TheSecondHandlerHearsTheNodeLeave)
{
    CA& animation = play(kThreeEvents);
    // The second handler is kept apart from the first: it survives unregisterScriptHandler(),
    // hears none of the three events during run(2), and is told when the node leaves its parent.
    animation.registerScriptHandler([&](auto, auto event, CA&) { heard.emplace_back(event); },
                                    true);
    animation.unregisterScriptHandler();
    run(2);
    animation.removeFromParent();
    EXPECT_THAT(heard, ElementsAre("exit", "cleanup"));
}

TEST_F(Animation, LoopsUntilItsEndingIsSwitchedOn)
{
    CA& animation = play(R"(<animation loop="0.2 1.2" length="1.5">
        <event t="0.1" name="opens"/>
        <event t="0.7" name="loops"/>
        <event t="1.4" name="closes"/>
      </animation>)");
    // The stretch from 0.2 to 1.2 lasts one second, so "loops" is told after 0.7, 1.7 and 2.7
    // seconds. At 3.4 the animation stands at 0.4 again, and "closes" at 1.4 lies beyond the loop.
    director.step(3.4);
    EXPECT_THAT(heard, ElementsAre("opens", "loops", "loops", "loops"));
    heard.clear();
    // From 0.4 it goes straight to the part after the loop: "closes" comes 0.2 after 1.2 and the
    // end 0.3 after it, both within 0.4 seconds, and "loops" is not told again.
    animation.activeSession(CA::kEndingSession, true);
    run(0.4);
    EXPECT_THAT(heard, ElementsAre("closes", "ca_end"));
}

TEST_F(Animation, ALoopLosesNoEventToAPauseThatEndsAtOnce)
{
    CA& animation = play(R"(<animation loop="0 1">
        <event t="0.8" name="first"/>
        <event t="0.9" name="second"/>
      </animation>)");
    // Pauses and resumes at each event, in the middle of the step that tells it.
    listen(animation, [](std::string_view, CA& node) {
        node.pausePlay();
        node.resumePlay();
    });
    director.step(1.1);
    // If the pause cut the first step short at 0.8, this one reaches 0.95 and tells "second". If
    // it did not, the loop stands at 0.1 and gets to 0.25, too early for another "first". Either
    // way each is heard once.
    director.step(0.15);
    EXPECT_THAT(heard, ElementsAre("first", "second"));
}

TEST_F(Animation, ShowsTargetsAndNestedAnimationsInTheirSlots)
{
    // The stone appears only at 0.5 of its own time, which shows whether the nested animation
    // runs.
    write("stone.ca", R"(<animation length="9">
        <fill color="#0000FF" size="20 20" from="0.5"/>
      </animation>)");
    CA& animation = play(R"(<animation length="9">
        <node name="num" at="100 100"/>
        <node name="socket" at="300 100"/>
      </animation>)");
    animation.addTarget("num", director.make<ColorLayer>(kRed, Size{40, 40}));
    // A slot that the file does not have must do no harm.
    animation.addTarget("nowhere", director.make<ColorLayer>(kBlue));
    animation.addChildTarget("stone", CA::create(director, "stone.ca"), "socket", true);
    animation.pausePlay();
    run(1);
    // A layer 40 wide covers 80 to 120 if it is centred on the slot at 100; with its corner there,
    // 85 would miss it.
    EXPECT_EQ(colorAt({85, 85}), kRed);
    // The pause holds the nested animation too: a second has passed, but the stone has not come to
    // 0.5.
    EXPECT_NE(colorAt({310, 110}), kBlue);
    animation.resumePlay();
    run(1);
    EXPECT_EQ(colorAt({310, 110}), kBlue);
    animation.deactiveTarget("num");
    EXPECT_NE(colorAt({85, 85}), kRed);
}

TEST_F(Animation, AMissingOrBrokenFileGivesNoneAndIsReportedOnce)
{
    // In order: broken XML, a wrong root, a loop that ends before it starts, keys that go back in
    // time, an unknown element, a file that contains itself, a bone outside a figure, and a file
    // that is not written at all.
    const std::pair<const char*, const char*> cases[] = {
        {"torn.ca", "<animation><node"},
        {"screen.ca", "<screen/>"},
        {"backwards.ca", R"(<animation loop="2 1"/>)"},
        {"keys.ca", R"(<animation><node><key t="1" x="1"/><key t="0" x="2"/></node></animation>)"},
        {"unknown.ca", "<animation><dragon/></animation>"},
        {"itself.ca", R"(<animation><animation file="itself.ca"/></animation>)"},
        {"loose.ca", R"(<animation><bone is="head"/></animation>)"},
        {"missing_right.ca", nullptr},
    };
    for (const auto& [path, text] : cases) {
        if (text)
            write(path, text);
        const LogCapture log;
        EXPECT_FALSE(CA::create(director, path)) << path;
        const auto first = log.problems();
        EXPECT_THAT(first, testing::Not(IsEmpty())) << path;
        // The second attempt gives none again but adds nothing to the log.
        EXPECT_FALSE(CA::create(director, path)) << path;
        EXPECT_EQ(log.problems(), first) << path;
    }
}

TEST_F(Animation, TheTitleReportsTheEndOfItsIntroOnceAndLivesOn)
{
    CA& title = scene().addChild(CA::create(director, "effect/map/map_login.map"));
    listen(title);
    title.play();
    run(1.5);
    EXPECT_THAT(heard, ElementsAre("tuoer2"));
    // A minute more must bring no further event; the changed picture below shows that the title
    // still moves.
    run(60);
    EXPECT_THAT(heard, ElementsAre("tuoer2"));
    const Image before = picture();
    run(0.5);
    EXPECT_NE(picture(), before);
}

TEST_F(Animation, DocumentsHoldFiguresAndAnimations)
{
    const LogCapture log;
    // Has to come before load(), since the document uses elements for animations and figures.
    addElementKinds(director);
    write("ui/test.ccbi", R"(<screen>
        <animation name="map" file="effect/map/map_beach.map"/>
        <figure name="hero" role="role/krut" race="box" move="pose_001" at="300 200"/>
      </screen>)");
    Node& view = scene().addChild(documents.load("test.ccbi", nullptr));
    // The animation of a document plays without a call of play().
    EXPECT_TRUE(view.find<CA>("map")->isPlaying());
    EXPECT_EQ(view.find<RoleArmature>("hero")->playback().name, "pose_001");
    EXPECT_EQ(view.find<RoleArmature>("hero")->getRace(), "box");
    EXPECT_THAT(log.problems(), IsEmpty());
}

// A window wider than the design, where mirroring and centring must agree.
struct Fight : testing::Test, Stage {
    Fight() : Stage(1536, 768) {}

    float x(bool left) { return duel.fighter(left).position().x; }
    std::string movement(bool left) { return duel.figure(left).playback().name; }
    // The session for hits decides whether the blow lands, so it is set before the start.
    CA& play(std::string_view name, bool left = true, bool hits = true)
    {
        CA& animation = duel.place("effect/" + std::string(name) + ".ca", left);
        animation.activeSession(CA::kHitSession, hits);
        animation.play();
        return animation;
    }

    // Built after the base class Stage, whose scene it needs.
    Duel duel{scene(), "asvin", "suea"};
};

TEST_F(Fight, EitherSideRunsUpStrikesAndComesHome)
{
    // All four rounds use one duel, so each must leave both fighters at home for the next.
    for (bool left : {true, false}) {
        for (bool hits : {true, false}) {
            play("skill/swing_fire", left, hits);
            run(0.8);
            // Homes are 568 and 968, as far from the left edge as from the right of 1536. The
            // attacker stands 88 nearer to his opponent: at 656 or at 880.
            EXPECT_NEAR(x(left), left ? 568 + 88 : 968 - 88, 0.01);
            EXPECT_EQ(movement(left), "swing");
            EXPECT_EQ(movement(!left), hits ? "hit" : "stand");
            run(1);
            // An animation that has ended leaves the layer by itself.
            EXPECT_EQ(duel.layer.getCACount(), 0);
            EXPECT_NEAR(x(true), 568, 0.01);
            EXPECT_NEAR(x(false), 968, 0.01);
            EXPECT_EQ(movement(left), "stand");
            EXPECT_EQ(duel.camera.position(), Vec2{});
        }
    }
}

TEST_F(Fight, AFighterWhoIsLetGoFallsAndStaysDownUntilHeIsRevived)
{
    CA& skill = play("skill/swing_ice_x3");
    run(0.75);
    // Let go in the middle of the skill, the defender has his own colour back at once, with no
    // step between.
    skill.deactiveTarget("defender");
    EXPECT_EQ(duel.figure(false).color(), colors::kWhite);
    play("skill/common_death", false);
    // Far longer than the fall needs: he must not get up when the animation is over.
    run(4);
    EXPECT_EQ(movement(false), "fall");
    play("skill/common_revive", false);
    run(2);
    EXPECT_EQ(movement(false), "stand");
}

TEST_F(Fight, ABlowThatWaitedForAManualSkillIsTakenUpAgain)
{
    CA& skill = play("skill/swing_fire");
    run(0.5);
    const float time = duel.figure(true).playback().time;
    skill.pausePlay();
    run(0.2);
    EXPECT_EQ(duel.figure(true).playback().time, time);
    // The second skill takes over the same fighter while the first is paused, and is over before
    // the first goes on.
    play("skill/heal_holy");
    run(0.3);
    EXPECT_EQ(movement(true), "cast");
    run(2);
    skill.resumePlay();
    EXPECT_EQ(movement(true), "swing");
    // The blow goes on at the very time where it was held, not from its start.
    EXPECT_EQ(duel.figure(true).playback().time, time);
}

TEST_F(Fight, AnUltimateThatIsCutShortGivesBackCameraAndFighter)
{
    CA& ultimate = play("skill/ultimate_swing_dark", false);
    run(1.2);
    EXPECT_GT(duel.camera.scale().x, 1);
    EXPECT_EQ(movement(false), "dash");
    ultimate.removeFromParent();
    // No time passes after the removal: leaving the scene must itself give back camera and
    // fighter.
    EXPECT_EQ(duel.camera.scale(), (Vec2{1, 1}));
    EXPECT_EQ(duel.camera.position(), Vec2{});
    EXPECT_EQ(movement(false), "stand");
}

TEST_F(Fight, TheEntranceShowsAHiddenFighterAndTheWalkBackBringsHimHome)
{
    duel.fighter(false).setVisible(false);
    play("skill/kaichang", false);
    run(1.2);
    EXPECT_TRUE(duel.fighter(false).isVisible());
    EXPECT_EQ(duel.fighter(false).opacity(), 255);

    duel.fighter(false).setPosition({800, 168});
    play("skill/common_back", false);
    step();
    // He starts from where he stands, at 800, and after one step is on his way; a jump home would
    // fail here.
    EXPECT_THAT(x(false), testing::AllOf(testing::Gt(800), testing::Lt(900)));
    run(0.5);
    EXPECT_NEAR(x(false), 968, 0.01);
}

TEST_F(Fight, IceHoldsAFighterUntilItsStateEnds)
{
    CA& ice = play("buff/buff_002");
    // This animation does not end by itself, so the ice still holds after five seconds.
    run(5);
    EXPECT_TRUE(duel.figure(true).isFrozen());
    ice.activeSession(CA::kEndingSession, true);
    run(0.3);
    EXPECT_EQ(duel.layer.getCACount(), 0);
    EXPECT_FALSE(duel.figure(true).isFrozen());
    EXPECT_EQ(duel.figure(true).color(), colors::kWhite);
}

TEST_F(Fight, WhatIsBehindLiesUnderTheFightersAlsoWhenNested)
{
    write("wall.ca", R"(<animation length="9">
        <behind><fill color="#FF0000" at="-300 0" size="600 400"/></behind>
        <fill color="#0000FF" at="-10 100" size="20 20"/>
      </animation>)");
    write("effect/walled.ca", R"(<animation centred="across" length="9">
        <fighter name="role"><animation file="wall.ca"/></fighter>
      </animation>)");
    play("walled");
    step();
    // With the fighter at 568, 168 the red wall covers x from 268 to 868 and y from 168 to 568. It
    // shows at 288, but the fighter's body hides it at 568, while the blue patch at y 268 to 288
    // lies over him.
    EXPECT_EQ(colorAt({568 - 280, 300}), kRed);
    EXPECT_NE(colorAt({568, 168 + 160}), kRed);
    EXPECT_EQ(colorAt({568, 168 + 110}), kBlue);
}

TEST_F(Fight, FarLayersOfAMapFollowTheCameraLess)
{
    write("test.map", R"(<map loop="0 9">
        <layer name="sky" follow="0.25"/>
        <layer name="ground" follow="1"/>
      </map>)");
    CA& map = duel.camera.addChild(CA::create(director, "test.map"));
    map.play();
    duel.camera.setPosition({-40, 0});
    step();
    // The sky moves by a quarter of the camera's -40. It is a child of the camera, so it has to
    // make up for the other 30.
    EXPECT_NEAR(map.find("sky")->toWorldSpace({}).x, -10, 0.01);
    EXPECT_NEAR(map.find("ground")->toWorldSpace({}).x, -40, 0.01);
}

TEST_F(Fight, TheLayerCountsAndPausesWhatItHolds)
{
    CA& first = play("skill/heal_wind");
    CA& second = play("skill/shield_ice", false);
    EXPECT_EQ(duel.layer.getArmatureCount(), 10);
    EXPECT_EQ(duel.layer.getArmatureAt(9), &duel.fighter(false));
    first.removeFromParent();
    // The one behind moves up when the first goes, and an index past the end gives null.
    EXPECT_EQ(duel.layer.getCAAt(0), &second);
    EXPECT_EQ(duel.layer.getCAAt(1), nullptr);

    run(0.4);
    duel.layer.pauseRecursive();
    const Image held = picture();
    run(3);
    // Equal pictures three seconds apart show that neither fighters nor skills moved.
    EXPECT_EQ(picture(), held);
    duel.layer.resumeRecursive();
    run(3);
    EXPECT_EQ(duel.layer.getCACount(), 0);
}

} // namespace

TEST(Map, NeverShowsItsEndInTheWidestWindow)
{
    // 444 by 192 is a quarter of 1776 by 768, exactly the size of the sky. The sky has nothing to
    // spare, so a shift of more than 2 units would bare one of the checked edges.
    Stage stage(444, 192);
    stage.write("sky.png", Image(1776, 768, kBlue));
    stage.write("test.map", R"(<map loop="0 9"><layer follow="0.1">
        <sprite image="sky.png" at="568 384"/></layer></map>)");
    Duel duel(stage.scene(), "singh", "yaksa", "test.map");
    duel.fighter(true).setPosition({1000, 168});
    stage.run(1);
    EXPECT_EQ(stage.colorAt({2, 700}), kBlue);
    EXPECT_EQ(stage.colorAt({1774, 700}), kBlue);
}

TEST(Map, ReachesTheTopOfATallWindowAndKeepsTheGroundUnderTheFighters)
{
    // Four times the size gives 1136 by 852, which is 84 higher than 768, so the design begins 42
    // above the bottom.
    Stage stage(284, 213);
    stage.write("test.map", R"(<map grows-from="568 168" loop="0 9">
        <fill color="#0000FF" at="0 168" size="1136 600"/></map>)");
    Duel duel(stage.scene(), "singh", "yaksa", "test.map");
    stage.run(0.1);
    // The fill ends at 768, which is 810 in the window and short of 848. The map has to grow by
    // 642 / 600 about the ground at 210, which leaves the ground where it is: blue at 214, not at
    // 206.
    EXPECT_EQ(stage.colorAt({900, 848}), kBlue);
    EXPECT_EQ(stage.colorAt({900, 42 + 172}), kBlue);
    EXPECT_NE(stage.colorAt({900, 42 + 164}), kBlue);
}
