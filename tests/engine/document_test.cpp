/*
 * Loads small screen documents written by the tests and checks how their names are bound to an
 * owner and a controller, how mistakes are reported, and what shorthands and timelines turn into.
 * The fixture writes the text to one fixed file, loads it through a fresh proxy and can put the
 * result into the running scene. A Screen then tells what was bound: its outlets hold nodes, its
 * calls string lists the callbacks in the order they came. Warnings are captured in the log, so a
 * test can also demand that there were none.
 */
#include "base/log.h"
#include "engine/document/element_kinds.h"
#include "engine/sprite.h"
#include "support/stage/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::AllOf;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

namespace {

// An owner whose bindings the test chooses.
struct Screen : Owner {
    using Owner::Owner;

    // Offers just the names the test has put into outlets and callbacks, so they have to be filled
    // in before the document is read. The callbacks capture this and must not be called once the
    // Screen is gone. Each adds its name and a space to calls, so one string shows number and
    // order.
    void bind(Binder& b) override
    {
        for (auto& [name, field] : outlets)
            b.outlet(name, field);
        for (const std::string& name : callbacks)
            b.callback(name, [this, name] { calls += name + ' '; });
        b.animationManager("mAnimMgr", mAnimMgr);
    }

    std::map<std::string, Handle<Node>> outlets;
    std::vector<std::string> callbacks;
    std::shared_ptr<AnimationManager> mAnimMgr;
    std::string calls;
};

class DocumentTest : public testing::Test {
protected:
    // Gives the documents an element that makes a bare Control, so callbacks can be tested without
    // a button and its pictures.
    DocumentTest()
    {
        stage.director.shared<ElementKinds>().add(
            "knob", [](Director& director, const XmlElement&) { return director.make<Control>(); });
    }

    // Overwrites the same file each time, so a document that includes "ccb/a.ccbi" includes
    // itself. The proxy lives just for this call, so what has to last must be held by the
    // documents or by the result.
    LoadedDocument read(std::string_view text, Owner* owner = nullptr, std::string_view aniMgr = {})
    {
        stage.write("ui/ccb/a.ccbi", text);
        BindingProxy proxy(documents);
        return loadScreenDocument("ccb/a.ccbi", &proxy, owner, aniMgr);
    }

    // Keeps the root in the scene and lets go of the reader. The reference is good until the node
    // is removed from there.
    Node& show(std::string_view text, Owner* owner = nullptr, std::string_view aniMgr = {})
    {
        return stage.scene().addChild(read(text, owner, aniMgr).root);
    }

    // Sends the event directly, without a finger, and only to direct children that are controls.
    // Knobs that listen for other events stay silent.
    static void pressAll(Node& view)
    {
        for (const auto& child : view.children())
            if (auto* control = dynamic_cast<Control*>(child.get()))
                control->sendEvent(ControlEvent::TouchUpInside);
    }

    // Offers each kind of binding once to the owner and once to the controller. The third knob
    // waits for "down", which pressAll does not send, and the event at 0.3 has just a name and no
    // call, so keyOwn is expected once per run and not twice.
    static constexpr std::string_view kEverything = R"(
        <screen autoplay="go">
          <knob outlet="mOwn" on="onOwn"/>
          <knob controller-outlet="mDoc" controller-on="onDoc"/>
          <knob on="onOwn" events="down"/>
          <timeline name="go">
            <event t="0.1" controller-call="keyDoc"/><event t="0.2" call="keyOwn"/>
            <event t="0.3" name="3:keyOwn"/>
          </timeline>
        </screen>)";

    // The order matters: the log listens before the stage is built, and the stage has to exist
    // before the reference into it is taken.
    LogCapture log;
    Stage stage;
    Documents& documents = stage.documents;
    Screen screen{"arenaUI"};
};

TEST_F(DocumentTest, WithoutAProxyNothingIsLoaded)
{
    // The file does not exist either, yet nothing is logged: without a proxy the loader gives up
    // before it looks for it.
    const auto [root, reader] = loadScreenDocument("ccb/none.ccbi", nullptr, &screen);
    EXPECT_FALSE(root || reader);
    EXPECT_THAT(log.problems(), ElementsAre());
}

TEST_F(DocumentTest, ANamelessOwnerGetsOnlyItsOwnAndIsNotCalledOnceGone)
{
    auto cell = std::make_unique<Screen>();
    // Asking the map for the name makes an empty entry, which is enough for bind to offer this
    // outlet.
    cell->outlets["mOwn"];
    cell->callbacks = {"onOwn", "keyOwn"};
    // Two owners without a name still get different tags, so they are not taken for one another.
    EXPECT_NE(cell->ownerTag(), Screen().ownerTag());
    Node& view = show(kEverything, cell.get());
    pressAll(view);
    stage.run(1);

    EXPECT_EQ(cell->calls, "onOwn keyOwn ");
    EXPECT_EQ(cell->outlets["mOwn"], view.children()[0].get());
    // The owner has no name, so neither manager is handed to it and no reader is filed. The
    // controller's names in the document are passed over without a warning.
    EXPECT_FALSE(cell->mAnimationManager || cell->mAnimMgr);
    EXPECT_TRUE(documents.documentReaders.empty());
    EXPECT_THAT(log.problems(), ElementsAre());
    // The callbacks hold a pointer to this owner. Pressing the knobs again would reach freed
    // memory if one of them were still connected, so the last line needs no check of its own.
    cell.reset();
    pressAll(view);
}

TEST_F(DocumentTest, ReleasingTheTagLeavesOnlyTheControllersBindings)
{
    screen.outlets = {{"mOwn", {}}, {"mDoc", {}}};
    screen.callbacks = {"onOwn", "onDoc", "keyOwn", "keyDoc"};
    documents.documentControllers["arenaUI"] = screen;
    // Starts the timeline anew after pressing, so one second covers all its events, and hands over
    // the calls while clearing them for the next round.
    const auto played = [&](Node& view) {
        pressAll(view);
        screen.mAnimationManager->runAnimations("go");
        stage.run(1);
        return std::exchange(screen.calls, {});
    };

    Node& view = show(kEverything, &screen);
    EXPECT_EQ(screen.outlets["mDoc"], view.children()[1].get());
    EXPECT_EQ(played(view), "onOwn onDoc keyDoc keyOwn ");
    // Cuts what was bound through the owner. The controller's bindings stay, though both belong to
    // the same Screen here.
    documents.detachOwner("arenaUI");
    EXPECT_TRUE(documents.documentReaders.empty());
    EXPECT_EQ(played(view), "onDoc keyDoc ");

    view.removeFromParent();
    // A released tag can be used again: a second showing binds everything as the first did.
    EXPECT_EQ(played(show(kEverything, &screen)), "onOwn onDoc keyDoc keyOwn ");
    EXPECT_THAT(log.problems(), ElementsAre());
}

TEST_F(DocumentTest, OneReaderIsKeptAnOwnerAndTheLastManagerWins)
{
    stage.write("ui/ccb/inner.ccbi", R"(<screen><timeline name="inner"/></screen>)");
    constexpr std::string_view kTwo =
        R"(<screen><include file="ccb/inner.ccbi"/><timeline name="outer"/></screen>)";
    documents.screensByName["arenaUI"] = screen;
    documents.documentControllers["arenaUI"] = screen;

    // The named field has to come first: the round without a name sets mAnimationManager, and the
    // check below wants it empty in the other round.
    for (const std::string field : {"mAnimMgr", ""}) {
        // The result is dropped at once, so the reader lives on only because the documents hold
        // it. Reading again under the same owner and field must replace it.
        const std::weak_ptr first = read(kTwo, &screen, field).reader;
        EXPECT_FALSE(first.expired());
        const auto second = read(kTwo, &screen, field).reader;
        EXPECT_TRUE(first.expired());
        // The outer screen and the included one each have a manager. The outer one must be what
        // the owner ends up with, so its sequence alone is listed.
        EXPECT_EQ(second->managedNodes().size(), 2u);
        EXPECT_THAT(documents.documentReaders["arenaUI"],
                    ElementsAre(testing::Pair(field, second)));

        const auto manager = field.empty() ? screen.mAnimationManager : screen.mAnimMgr;
        EXPECT_THAT(manager->sequenceNames(), ElementsAre("outer"));
        EXPECT_EQ(bool(screen.mAnimationManager), field.empty());
        documents.detachOwner("arenaUI");
    }
}

TEST_F(DocumentTest, ANameMissingOnEitherSideIsOneWarning)
{
    screen.outlets["mLost"];
    screen.callbacks = {"onFine", "onNever"};
    documents.documentControllers["arenaUI"] = screen;
    pressAll(show(R"(<screen><knob on="onTypo" outlet="mStray"/><knob on="onFine"/>
                     <knob controller-on="onOther"/></screen>)",
                  &screen));

    // Names in the document that nobody offers are reported first, in the order of the document,
    // then the offered names that the document did not use.
    EXPECT_EQ(screen.calls, "onFine ");
    EXPECT_THAT(log.problems(),
                ElementsAre(EndsWith("onTypo for ownerVar selector"), HasSubstr("mStray"),
                            EndsWith("[arenaUI:onOther] for docRoot selector"), HasSubstr("mLost"),
                            HasSubstr("onNever")));
    // An outlet that the document lacks still gets a node, one that is not shown, so the owner's
    // code can go on using it.
    ASSERT_TRUE(screen.outlets["mLost"]);
    EXPECT_FALSE(screen.outlets["mLost"]->isShown());
}

TEST_F(DocumentTest, EveryMistakeNamesItsLineAndTheScreenRunsOn)
{
    // Each line holds one mistake, and an empty complaint accepts any wording. The cases that
    // contain themselves twice would double with every level, and the nested repeat asks for 999
    // times 999 nodes, so the loader has to stop early and still complain once.
    const std::pair<std::string, std::string> cases[] = {
        {R"(<node at="1 2></node>)", ""},
        {R"(<nod/>)", "no element <nod>"},
        {R"(<node colour="gold"/>)", "no attribute \"colour\""},
        {R"(<node at="1 two"/>)", "two numbers"},
        {R"(<node alpha="nan"/>)", "a number"},
        {R"(<node hang="middle"/>)", "hang"},
        {R"(<fill color="#12"/>)", "a colour"},
        {R"(<sprite image="none.png"/>)", "ui/none.png"},
        {R"(<node on="onTap"/>)", "no control"},
        {R"(<node style="none"/>)", "does not exist"},
        {R"(<style name="s" style="s"/><node style="s"/>)", "uses itself"},
        {R"(<widget name="w"><w/></widget><w/>)", "made of itself"},
        {R"(<widget name="w"><node><w/><w/></node></widget><w/>)", "too deeply"},
        {R"(<include file="ccb/a.ccbi"/><include file="ccb/a.ccbi"/>)", "too deeply"},
        {R"(<repeat count="999"><repeat count="999"><node/></repeat></repeat>)", "too many"},
        {R"(<node size="3e38 1"/>)", "two numbers"},
        {R"(<timeline name="t" next="none"/>)", "no timeline"},
        {R"(<timeline name="t"><track node="none"/></timeline>)", "no node"},
        {R"(<timeline name="t"><track node="screen"><key opacity="1"/></track></timeline>)",
         "opacity"},
        {R"(<timeline name="t"><track node="screen"><key t="2"/><key t="1"/></track></timeline>)",
         "order"},
    };
    screen.outlets["mFine"];
    for (const auto& [line, complaint] : cases) {
        const auto [root, reader] =
            read("<screen><node outlet='mFine'/>\n\n" + line + "</screen>", &screen);
        EXPECT_THAT(reader->errors(),
                    ElementsAre(AllOf(HasSubstr("ui/ccb/a.ccbi:3: "), HasSubstr(complaint))))
            << line;
        EXPECT_TRUE(root && screen.outlets["mFine"]) << line;
    }
}

TEST_F(DocumentTest, ShorthandsComeToPlainNodes)
{
    stage.write("ui/ccbResources/dot.png", Image(4, 4));
    // The style also carries an attribute that nodes do not know. Unlike one written on the node
    // itself, it must pass without a complaint.
    stage.write("ui/cards.xml", R"(<kit>
        <style name="faint" alpha="0.5" tag="1" unknown-to-nodes="1"/>
        <widget name="card" icon="">
          <node size="200 100" anchor="right top">
            <sprite if="{icon}" name="icon" image="{icon}" at="50% 100%-10"/>
            <node name="body" size="100%-20 50%"><slot/></node>
          </node>
        </widget></kit>)");
    Node& view = show(R"(<screen><use file="cards.xml"/>
        <card name="one" icon="ccbResources/dot.png" size="400 100" style="faint" tag="7">
          <node name="content" at="100%"/>
        </card>
        <repeat count="5" columns="3" step="10 -20"><card name="cell{n}" at="50% 100"/></repeat>
      </screen>)");
    ASSERT_THAT(log.problems(), ElementsAre());

    const Node& one = *view.find("one");
    // The size given at the use replaces the widget's 200 by 100. With the anchor at the right top
    // and the position at 0, the box lies wholly to the left and below.
    EXPECT_EQ(one.boundingBox(), (Rect{-400, -100, 400, 100}));
    // The alpha comes from the style, but the element's own tag 7 wins over the style's 1.
    EXPECT_EQ(std::pair(one.alpha(), one.tag()), std::pair(0.5f, 7));
    // The place is 50% of 400 and 100 - 10, so (200, 90), and the picture of 4 by 4 is centred on
    // it.
    EXPECT_EQ(one.find<Sprite>("icon")->boundingBox(), (Rect{198, 88, 4, 4}));
    // The body is 400 - 20 by 50% of 100. A single "100%" counts for both axes, so the content,
    // put in place of the slot, sits at (380, 50).
    EXPECT_EQ(one.find("body")->find("content")->position(), (Vec2{380, 50}));
    // With three columns the fifth cell is the second of the second row, one step of (10, -20)
    // from the start: 50% of 1136 is 568, so (578, 80).
    EXPECT_EQ(view.find("cell5")->position(), (Vec2{578, 80}));
    // The icon is empty by default, so the "if" leaves the sprite out.
    EXPECT_FALSE(view.find("cell5")->find("icon"));
}

TEST_F(DocumentTest, ATimelineUndoesTheOneBeforeUnlessItFollowsIt)
{
    screen.outlets["mLogo"];
    screen.callbacks = {"onEnd"};
    Node& view = show(R"(<screen><node outlet="mLogo" at="5 5"/>
        <timeline name="default"/>
        <timeline name="login" next="wait">
          <track node="mLogo"><key t="0" x="5"/><key t="0.5" x="90"/></track>
          <event t="0.5" call="onEnd"/>
        </timeline>
        <timeline name="wait" loop="true" length="1"/></screen>)",
                      &screen, "mAnimMgr");
    const Handle<Node> logo = screen.outlets["mLogo"];
    screen.mAnimMgr->runAnimations("login");
    stage.run(2);
    // "login" ends at 0.5 and leads on to "wait". That one follows it, so the logo stays at 90
    // where the track has left it.
    EXPECT_EQ(screen.mAnimMgr->runningSequence(), "wait");
    EXPECT_EQ(logo->position().x, 90);
    // Started by a call and not by "next", so the earlier timeline is undone at once, without a
    // frame in between.
    screen.mAnimMgr->runAnimations("default");
    EXPECT_EQ(logo->position().x, 5);

    screen.mAnimMgr->runAnimations("login");
    // Removed before the event at 0.5, so onEnd must not come a second time. The Screen still
    // holds the manager, which can only answer false now that its nodes are gone.
    view.removeFromParent();
    stage.run(1);
    EXPECT_FALSE(screen.mAnimMgr->runAnimations("login"));
    EXPECT_EQ(screen.calls, "onEnd ");
}

} // namespace
