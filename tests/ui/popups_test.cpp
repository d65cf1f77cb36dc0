#include "support/ui/frame_stage.h"

#include "cfg/config.h"
#include "engine/controls/scroll_view.h"
#include "ui/alert.h"
#include "ui/constants.h"
#include "ui/guide.h"
#include "ui/help_view.h"
#include "ui/loading_ui.h"
#include "ui/tip_ui.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

using namespace engine;
using namespace ui;
using Popups = FrameStage;

namespace {

constexpr Vec2 kCorner{130, 700};

int firstIdOf(const cfg::Table& table, const std::function<bool(const cfg::Row&)>& wanted)
{
    return (*std::ranges::find_if(table.rows(), [&](auto* row) { return wanted(*row); }))->id();
}

int swordOfQuality(int quality)
{
    return firstIdOf(gameConfig()["citemequip"], [&](const cfg::Row& row) {
        return row.id() > 31000 + 1000 * quality && row.number("weaponType") == 4 &&
               row.number("quality") == quality;
    });
}

} // namespace

TEST_F(Popups, AlertsWaitForEachOtherAndTakeEnterAndEscape)
{
    std::string confirmed;
    frame.alert.create("one").withTwoButtons([&] { confirmed += "1"; }).show();
    frame.alert.create("two").withTwoButtons([&] { confirmed += "2"; }).show();
    frame.alert.create("three").withOneButton([&] { confirmed += "3"; }).show();
    EXPECT_TRUE(finger.sees("one") && !finger.sees("two"));
    for (const KeyCode key : {KeyCode::KEY_RETURN, KeyCode::KEY_BACK, KeyCode::KEY_BACK}) {
        finger.press(KeyCode::KEY_RETURN); // was on its way before the alert came
        run(0.5);
        finger.press(key);
    }
    EXPECT_EQ(confirmed, "13");
    EXPECT_FALSE(frame.alert.isShowing());
}

TEST_F(Popups, AnAlertBlocksUntilItIsAnsweredOnce)
{
    addButton(kCorner);
    int confirmed = 0;
    Alert question = frame.alert.create("ซื้อสิทธิ์ท้าประลองเพิ่ม 1 ครั้ง\nใช้ 5 เพชรนะ?");
    question.withTwoButtons([&] { ++confirmed; }).show();
    finger.hold(finger.find("ตกลง")->worldBox().centre(), 0.5);
    EXPECT_EQ(confirmed, 0) << "the finger came down before the question could be seen";
    photograph("alert");
    finger.tap(kCorner);
    EXPECT_TRUE(finger.tap("ไว้ก่อน"));
    EXPECT_EQ(confirmed + clicks, 0);
    finger.tap(kCorner);
    EXPECT_EQ(clicks, 1);

    run(0.5);
    frame.alert.create(450).withOneButton([&] { ++confirmed; }).show();
    photograph("alert_one_button");
    EXPECT_FALSE(finger.sees("ไว้ก่อน"));
    const Vec2 confirm = finger.find("ตกลง")->worldBox().centre();
    finger.tap(confirm);
    finger.tap(confirm);
    run(0.5);
    EXPECT_EQ(confirmed, 1);
    EXPECT_EQ(scene().children().size(), 1u);
}

TEST_F(Popups, AQuestionIsNotConfirmedWhileTheConnectionIsLost)
{
    int confirmed = 0;
    frame.alert.create(404).withTwoButtons([&] { ++confirmed; }).show();
    run(0.5);
    clientRole.setReconnect(true);
    finger.tap("ตกลง");
    finger.press(KeyCode::KEY_ENTER);
    EXPECT_EQ(confirmed, 0);
    EXPECT_TRUE(finger.sees("กำลังเชื่อมต่อใหม่"));
    clientRole.setReconnect(false);
    finger.tap("ตกลง");
    EXPECT_EQ(confirmed, 1);
}

TEST_F(Popups, FollowTheWindowAndVeilAllOfIt)
{
    scene().add<ColorLayer>(colors::kWhite, Size{3000, 3000});
    frame.alert.create(404).show();
    for (const auto& [width, height] : {std::pair{1920, 900}, {800, 700}}) {
        director.windowResized(width, height);
        run(0.5);
        const Size window = director.windowSize();
        EXPECT_NEAR(finger.find("panel")->worldBox().centre().x, window.width / 2, 1);
        EXPECT_LT(colorAt({3, 3}).r, 128);
        EXPECT_LT(colorAt({window.width - 3, window.height - 3}).r, 128);
    }
}

TEST_F(Popups, AHintTakesNoTouchAndGoesAlsoWhenItsClocksStandStill)
{
    addButton({568, 384});
    director.pushScene(director.make<Scene>());
    frame.uiHelper.showFlowHint("แรก");
    frame.uiHelper.showFlowHint(90002);
    director.setScheduler(std::make_shared<Scheduler>());
    director.setActionManager(std::make_shared<ActionManager>());
    photograph("hint");
    EXPECT_THAT(finger.captions(), testing::ElementsAre("ได้รับรางวัลแล้ว"));
    EXPECT_EQ(director.sceneCount(), 2u);
    run(2);
    EXPECT_TRUE(scene().children().empty());

    director.popScene();
    frame.uiHelper.showFlowHint(404);
    finger.tap(Vec2{568, 384});
    EXPECT_EQ(clicks, 1);
}

TEST_F(Popups, AHintOfTwoLinesStaysLongerThanEitherAlone)
{
    const auto secondsOf = [this](const std::string& text) {
        double seconds = 0;
        frame.uiHelper.showFlowHint(text);
        for (; seconds < 20 && !scene().children().empty(); seconds += 0.1)
            run(0.1);
        return seconds;
    };
    const std::string line = "ผ่านด่านก่อนหน้านี้ให้ได้สามดาวก่อน";
    EXPECT_GT(secondsOf(line + '\n' + line), secondsOf(line) + 0.5);
}

TEST_F(Popups, AHintKeepsClearOfAnAlertWhicheverComesFirst)
{
    const auto isClear = [this] {
        run(0.4);
        return finger.find("mBack")->worldBox().y > finger.find("panel")->worldBox().top();
    };
    for (const Vec2 lastTouch : {kCorner, Vec2{420, 290}}) {
        finger.tap(lastTouch);
        frame.uiHelper.showFlowHint(40180);
        frame.alert.create("ซื้ออีกครั้งไหม?").withTwoButtons({}).show();
        EXPECT_TRUE(isClear());
        frame.uiHelper.showFlowHint(40180);
        EXPECT_TRUE(isClear());
        photograph(lastTouch == kCorner ? "hint_over_alert" : "hint_over_moved_alert");
        finger.press(KeyCode::KEY_BACK);
        run(0.5);
    }
}

TEST_F(Popups, TheLoadingOverlayBlocksAtOnceAndKeepsItsLatestLimit)
{
    addButton(kCorner);
    frame.loadingUI.disable();
    frame.loadingUI.enable(1);
    finger.tap(kCorner);
    frame.loadingUI.enable();
    photograph("loading");
    run(2);
    finger.tap(kCorner);
    EXPECT_EQ(clicks, 0);

    frame.loadingUI.disable();
    finger.tap(kCorner);
    frame.loadingUI.enable(20);
    run(19);
    EXPECT_TRUE(frame.loadingUI.isEnabled());
    run(1.5);
    finger.tap(kCorner);
    EXPECT_EQ(clicks, 2);
}

TEST_F(Popups, TheGuideTellsEachRoleOnce)
{
    for (const auto& [roleId, told] : {std::pair{1, true}, {1, false}, {2, true}}) {
        clientRole.getSelf().setId(roleId);
        frame.guide.showGuideMsg(constants::guideId::firstEnterCamp);
        EXPECT_EQ(finger.find("mSpeech") != nullptr, told);
        EXPECT_TRUE(finger.play("gone mSpeech 30 tapping mSpeech"));
    }
}

TEST_F(Popups, TheHandLetsOnlyItsNodeThroughAndNeverLocksThePlayerIn)
{
    addButton(kCorner);
    Button& target = addButton({300, 300});
    frame.guide.close();
    frame.guide.start(target);
    target.setPosition({500, 400});
    photograph("guide_hand");
    finger.tap(kCorner);
    EXPECT_EQ(clicks, 0);
    finger.tap(target);
    EXPECT_EQ(clicks, 1);

    target.removeFromParent();
    step();
    finger.tap(kCorner);
    EXPECT_EQ(clicks, 2);

    Button& other = addButton({1000, 60});
    frame.guide.addHand(other);
    photograph("guide_pointing");
    finger.tap(kCorner);
    finger.tap(other);
    EXPECT_EQ(clicks, 4);
    EXPECT_EQ(scene().children().size(), 2u);
}

TEST_F(Popups, HelpPagesScrollAndClose)
{
    for (const char* page : {"pvpzhujiemianhelp", "xlyzhujiemianhelp"}) {
        frame.helpView.show(page);
        photograph(page);
        const Rect view = finger.find("mScroll")->worldBox();
        EXPECT_LT(finger.find("mText")->worldBox().top(), view.top());
        finger.drag({568, 150}, {568, 550}, 0.1);
        run(3);
        EXPECT_GT(finger.find("mText")->worldBox().y, view.y);
        EXPECT_TRUE(finger.tap("onHelpClose"));
        run(0.5);
        EXPECT_TRUE(scene().children().empty());
    }
    frame.helpView.show("none");
    expectedProblems = 1;
}

TEST_F(Popups, AnItemsCardComparesWithTheBestOwnedPiece)
{
    const role::ItemObject found = item(swordOfQuality(3)), owned = item(swordOfQuality(2));
    ItemTip tip = *frame.center.call("tipUI", "createAnother").object<ItemTip>();
    tip.popup(found);
    tip.compare(found);
    EXPECT_TRUE(finger.sees(found.name));
    EXPECT_FALSE(finger.sees("ที่มีอยู่"));

    clientRole.getSelf().setInfo({.items = {{1, swordOfQuality(1), 1}, {2, owned.id, 1}}});
    tip.popup(found);
    tip.compare(found);
    photograph("item_tip");
    EXPECT_TRUE(finger.sees(owned.name));
    finger.tap(kCorner);
    run(0.5);
    EXPECT_TRUE(scene().children().empty());
}

TEST_F(Popups, TheCardOfEveryKindOfItemFitsTheWindow)
{
    std::map<int, const cfg::Row*> wordiest;
    for (const cfg::Row* row : gameConfig()["citembase"].rows()) {
        const cfg::Row*& kept = wordiest[row->number("type")];
        if (!kept || row->text("description").size() > kept->text("description").size())
            kept = row;
    }
    ASSERT_GT(wordiest.size(), 8u);
    for (const auto& [type, row] : wordiest) {
        frame.center.call("tipUI", "popup", item(row->id()));
        run(0.5);
        EXPECT_GT(finger.find("mAbout")->worldBox().y, 0) << row->id();
        EXPECT_LT(finger.find("mBtnClose")->worldBox().top(), 768) << row->id();
    }
    frame.center.call("tipUI", "popup", item(20001));
    photograph("hero_tip");
}

TEST_F(Popups, ReceivedItemsOpenTheirCards)
{
    expectedProblems = 2;
    frame.uiHelper.createGetShowUI().show({{7, 1}});
    EXPECT_TRUE(scene().children().empty());

    frame.uiHelper.createGetShowUI().show(
        {{80001, 12}, {7, 1}, {190001, 1}, {swordOfQuality(4), 1}});
    photograph("got_items");
    EXPECT_TRUE(finger.tap(item(80001).name));
    EXPECT_TRUE(finger.sees("อัญมณี"));
    finger.press(KeyCode::KEY_BACK);
    run(0.5);
    EXPECT_FALSE(finger.sees("อัญมณี"));
    EXPECT_TRUE(finger.tap(item(80001).name)) << "Escape closes the topmost only";
    director.pushScene(director.make<Scene>());
    frame.center.detachAll();
    director.popScene();
    run(0);
    EXPECT_TRUE(scene().children().empty()) << "also below a fight";
}

TEST_F(Popups, TakeAwayAFingerThatWasAlreadyDown)
{
    addButton({100, 700});
    director.input().touchBegan(7, {100, 700});
    frame.loadingUI.enable();
    director.input().touchEnded(7, {100, 700});
    EXPECT_EQ(clicks, 0);
}
