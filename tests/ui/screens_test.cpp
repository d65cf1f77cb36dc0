#include "support/ui/frame_stage.h"

#include "engine/controls/edit_box.h"
#include "protocols/codec.h"
#include "ui/alert.h"
#include "ui/button_groups.h"
#include "ui/guide.h"
#include "ui/ui_base.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

using namespace engine;
using namespace ui;
using testing::ElementsAre;
using Screens = FrameStage;

namespace {

constexpr std::string_view kWindow =
    R"(<screen><window title="หน้าต่าง" on-close="onClose" size="600 400"/></screen>)";

class WindowUI : public UIBase {
public:
    using UIBase::UIBase;
    std::vector<std::string> story;

    void bind(Binder& b) override
    {
        b.callback("onClose", [this] { close(); });
    }
    void onPopBack() override { story.push_back("on top"); }

protected:
    void onInit() override
    {
        story.push_back("built");
        loadView("ccb/window.ccbi");
    }
    void onPopup(const Arguments& arguments) override
    {
        if (!arguments[1].isNothing())
            story.push_back(arguments[1].text());
        UIBase::onPopup(arguments);
    }
    void exit() override { story.push_back("exit"); }
};

} // namespace

TEST_F(Screens, AreBuiltOnceAndHiddenOrDetachedAsTheDeviceAsks)
{
    write("ui/ccb/window.ccbi", kWindow);
    addButton({100, 700});
    WindowUI window(frame, "windowUI");
    frame.center.call("windowUI", "popup", true, "ประกาศ");
    finger.tap(Vec2{100, 700});
    EXPECT_EQ(clicks, 0);
    run(0.3);
    EXPECT_TRUE(finger.tap("onClose"));
    finger.tap(Vec2{100, 700});
    EXPECT_EQ(clicks, 1);

    native.facts().platform = native::Platform::IPad;
    frame.center.call("windowUI", "init");
    window.show(false);
    EXPECT_EQ(window.view(), nullptr);
    window.init();
    EXPECT_TRUE(window.isVisible());
    EXPECT_THAT(window.story, ElementsAre("built", "ประกาศ", "exit", "built"));
}

TEST_F(Screens, TakeNoTouchThatBeganBeforeTheyOpened)
{
    write("ui/ccb/window.ccbi", kWindow);
    WindowUI window(frame, "windowUI");
    addButton({200, 700}).onClick([&] { window.init(); });
    addButton({900, 700});
    director.input().touchBegan(0, {200, 700});
    director.input().touchBegan(1, {900, 700});
    director.input().touchEnded(0, {200, 700});
    ASSERT_TRUE(window.isVisible());
    director.input().touchEnded(1, {900, 700});
    EXPECT_EQ(clicks, 1) << "a second finger has pressed a button under the screen";
}

TEST_F(Screens, CloseByTheirOwnRuleOnTheBackKeyAndReopenFresh)
{
    write("ui/ccb/window.ccbi", kWindow);
    native.facts().platform = native::Platform::IPad;
    WindowUI kept(frame, "keptUI", Closing::Hide);
    kept.init();
    director.input().keyPressed(KeyCode::KEY_BACK);
    EXPECT_TRUE(kept.view() && !kept.isVisible());
    kept.reopen();
    EXPECT_THAT(kept.story, ElementsAre("built", "exit", "built"));

    native.facts().platform = native::Platform::Android;
    WindowUI dropped(frame, "droppedUI", Closing::Detach);
    dropped.init();
    director.input().keyPressed(KeyCode::KEY_BACK);
    EXPECT_EQ(dropped.view(), nullptr);
    EXPECT_TRUE(kept.isVisible()) << "the key closes only the topmost";
}

TEST_F(Screens, HearWhenTheyAreOnTopAgain)
{
    write("ui/ccb/window.ccbi", kWindow);
    WindowUI upper(frame, "upperUI"), lower(frame, "lowerUI");
    upper.init();
    upper.show(false);
    const std::function<void()> steps[] = {
        [&] { lower.init(); },        [&] { upper.init(); }, // built earlier, and still above
        [&] { upper.show(false); },   [&] { director.pushScene(director.make<Scene>()); },
        [&] { director.popScene(); },
    };
    for (const auto& happen : steps) {
        happen();
        run(0.1);
    }
    EXPECT_THAT(lower.story, ElementsAre("built", "on top", "on top"));
    EXPECT_THAT(upper.story, ElementsAre("built"));
}

TEST_F(Screens, ReachEachOtherByName)
{
    net.addProtocolFactory(role::factory());
    int heard = 0;
    {
        Screen screen(frame, "sumUI");
        UICenter& center = frame.center;
        center.registerOperation("add", screen, [&](const Arguments& a) {
            center.registerOperation("add", screen, [] { return "replaced"; });
            return a[0].number() + a[1].number() + a[2].number();
        });
        center.addObserver<role::SYuanbao>([&](const auto& m) { heard += m.num; }, screen);
        EXPECT_EQ(center.getZelf("sumUI"), &screen);
        EXPECT_EQ(center.call("sumUI", "add", 2, 3).number(), 5);
        EXPECT_EQ(center.call("sumUI", "add").text(), "replaced");
        EXPECT_EQ(center.call("sumUI", "add").number(), 0) << "the wrong kind, with a warning";
        EXPECT_TRUE(center.call("sumUI", "subtract").isNothing());
        net.dispatch(protocols::encode(role::SYuanbao{7}));
    }
    net.dispatch(protocols::encode(role::SYuanbao{7}));
    EXPECT_EQ(heard, 7);
    EXPECT_TRUE(frame.center.call("sumUI", "add").isNothing());
    expectedProblems = 3;
}

TEST_F(Screens, TheGuideNamesTheMissingStageAndLeadsThere)
{
    Screen main(frame, "mainUI");
    frame.center.registerOperation("onFuBenClick", main, [&] { ++clicks; });
    frame.guide.guideAlert(10216);
    EXPECT_TRUE(finger.sees("16"));
    run(0.5);
    EXPECT_TRUE(finger.tap("ตกลง"));
    EXPECT_EQ(clicks, 1);
}

TEST_F(Screens, TheKitMakesEveryWidget)
{
    write("ui/ccb/widgets.ccbi", R"(<screen>
      <fill color="#2B3566" size="1136 768"/>
      <button style="gold" text="ท้าประลอง" at="116 716" size="180 76"/>
      <button style="night" text="ดูอีกครั้ง" icon="sign/replay.png" at="306 716" size="180 76"/>
      <button style="lacquer" text="ยอมแพ้แล้วกลับเมือง" at="496 716" size="180 76"/>
      <button style="gold" text="รับแล้ว" enabled="false" at="686 716" size="180 76"/>
      <close-button at="826 716"/>
      <round-button sign="ranking" text="อันดับ" at="62 624"/>
      <round-button sign="gift" text="ของขวัญ" at="152 624"><badge/></round-button>
      <round-button name="mail" sign="mail" text="จดหมาย" at="242 624"/>
      <round-button kind="gold" at="332 624"/>
      <button style="tab" name="tab1" text="เติบโต" at="480 624"/>
      <button style="tab" name="tab2" text="ผูกมิตร" at="650 624"/>
      <button style="tab" name="tab3" text="สะสม" at="820 624"/>
      <chip text="1,284,500" at="1024 624" size="190 52"/>
      <edit-box style="field" icon="sign/password.png" placeholder="6 ถึง 30 ตัวอักษร" at="176 530"/>
      <edit-box style="field" icon="sign/password.png" password="true" text="secret" at="486 530"/>
      <edit-box style="field" name="typed" at="766 530" size="240 68"/>
      <bar percent="60" text="185/200" at="1010 530" size="220 32"/>
      <window title="สมุดภาพ" on-close="onClose" at="340 230" size="620 400">
        <well at="50% 50%-6" size="100%-56 100%-100">
          <scroll-view style="list" at="8 6" size="100%-18 100%-12" container-size="530 480">
            <repeat count="5" step="0 -96">
              <row at="268 430" size="530 90">
                <label style="name" text="ก้าวแรกของนักสู้ {n}" align="left" at="24 60"/>
                <label style="quiet" text="ผ่านด่านปกติให้ครบทุกด่าน" align="left" at="24 28"/>
                <button style="gold" text="รับ" at="100%-84 50%" size="140 66"/>
              </row>
            </repeat>
          </scroll-view>
        </well>
      </window>
      <button style="choice" text="แดนจันทร์" selected="true" at="800 420" size="220 68"/>
      <panel at="900 300" size="400 120">
        <bitmap-label font="/font/anniu.fnt" text="ดูอีกครั้ง รับแล้ว" at="50% 80"/>
        <bitmap-label font="/font/level.fnt" text="+15" at="50% 36"/>
      </panel>
      <strip at="900 180" size="400 56"><label style="number" text="00:24:18" at="50%"/></strip>
      <rule at="900 120" size="400 2"/>
    </screen>)");
    scene().addChild(documents.load("ccb/widgets.ccbi", nullptr));

    UITab tabs;
    for (const char* name : {"tab1", "tab2", "tab3"})
        tabs.addTab(*scene().find<Button>(name));
    tabs.init();
    EXPECT_FALSE(tabs.onClick(*scene().find("tab1")));
    EXPECT_FALSE(tabs.onClick(*scene().find("mail")));
    EXPECT_TRUE(tabs.onClick(*scene().find("tab2")));
    EXPECT_FALSE(scene().find<Button>("tab1")->isSelected());

    Node &mail = *scene().find("mail"), &tab = *scene().find("tab3");
    for (const int count : {5, 0, 120})
        UIHelper::addNoticeMark(mail, count);
    EXPECT_TRUE(finger.sees("99+"));
    EXPECT_EQ(finger.find("5"), nullptr);
    UIHelper::addOneMarks(tab, "ui/ccbResources/tupian/point_red1.png");
    finger.tap("typed");
    finger.type("จอมดาบแสงดาวแห่งเมืองฟ้า");
    EXPECT_TRUE(finger.picture("ui_widgets"));
    UIHelper::addOneMarks(tab);
    EXPECT_EQ(tab.childByTag(UIHelper::kMarkTag), nullptr);
}

TEST_F(Screens, WhoseDocumentIsBrokenDoNotLockThePlayerIn)
{
    addButton({100, 700});
    WindowUI window(frame, "windowUI");
    for (const char* document : {"<screen><window", "<screen><veil/><windwo/></screen>"}) {
        write("ui/ccb/window.ccbi", document);
        window.init();
        finger.tap(Vec2{100, 700});
        window.detach();
    }
    EXPECT_EQ(clicks, 2);

    // A notice counts as read, a question as not agreed to.
    write("ui/ccb/alert.ccbi", "");
    int answers = 0;
    frame.alert.create("แจ้ง").withOneButton([&] { answers += 1; }).show();
    frame.alert.create("ถาม").withTwoButtons([&] { answers += 10; }).show();
    for (int tap = 0; tap < 3; ++tap) {
        run(0.5);
        finger.tap(Vec2{100, 700});
    }
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(clicks, 3);
    expectedProblems = 5;
}

TEST_F(Screens, AreJumpedToByAchievementKindAndByBuilding)
{
    std::vector<std::string> jumps;
    frame.center.addGotoFunc(1, [&] { jumps.push_back("arena"); });
    frame.center.addBuildingFunc(1, [&, name = std::string(40, 'x')] {
        frame.center.addBuildingFunc(1, [&] { jumps.push_back("camp"); });
        jumps.push_back(name.substr(39));
    });
    EXPECT_TRUE(frame.center.enterBuilding(1));
    EXPECT_TRUE(frame.center.enterBuilding(1));
    EXPECT_TRUE(frame.center.goTo(1));
    EXPECT_FALSE(frame.center.goTo(2));
    EXPECT_FALSE(frame.center.enterBuilding(2));
    EXPECT_THAT(jumps, ElementsAre("x", "camp", "arena"));
}
