/*
 * Plays story scenes and conversations on a test stage and reads the result through the finger,
 * which finds widgets by name. A test hands over a scene number or a list of lines, moves on with
 * taps anywhere, and compares captions and figures with what the tables say. The callback from the
 * fixture adds to one shared count, so a scene that reports its end twice, or not at all, shows up
 * as a wrong number. The player's name is set before lines are built, since the texts can hold it.
 */
#include "engine/text/label.h"
#include "support/ui/frame_stage.h"
#include "ui/story/scene_player.h"
#include "ui/ui_center.h"

namespace {

constexpr engine::Vec2 kAnywhere{568, 400};

class Story : public FrameStage {
protected:
    void nameThePlayer(std::string name)
    {
        clientRole.getSelf().setInfo({.name = std::move(name)});
    }
    std::string captionOf(std::string_view target) { return finger.find(target)->caption(); }
    std::function<void()> counting()
    {
        return [this] { ++ends; };
    }

    int ends = 0;
};

TEST_F(Story, ASceneShowsALineForEachTapAndEndsOnceAlsoWhenSkipped)
{
    nameThePlayer("มะลิ");
    const cfg::Row& scene = *gameConfig()["cscenario"].row(20002);
    ui::playScenario(frame, scene.id(), "effect/map/map_village.map", counting());
    for (int key = scene.number("firstDialog"); key <= scene.number("lastDialog"); ++key) {
        run(0.3);
        // A key without a row is left out of the result, so at(0) throws if the scene's range of
        // keys has a gap.
        const ui::DialogLine line = ui::dialogLines(frame, {&key, 1}).at(0);
        EXPECT_EQ(captionOf("mText"), line.text);
        EXPECT_EQ(captionOf("mTxtName"), line.name);
        const bool isLeft = gameConfig()["cdialog"].row(key)->number("side") == 1;
        // Side 1 must put the name tag left of 568 and another side must not; comparing the two
        // truths checks both directions.
        EXPECT_EQ(finger.find("mNameTag")->position().x < 568, isLeft) << key;
        EXPECT_EQ(finger.find(isLeft ? "mLeft" : "mRight")->color(), engine::Color{}) << "undimmed";
        EXPECT_EQ(ends, 0);
        if (key == scene.number("firstDialog") + 2)
            photograph("story_scene");
        finger.tap(kAnywhere);
    }
    // One tap more than there are lines: the count must still be 1 after it.
    finger.tap(kAnywhere);
    EXPECT_EQ(ends, 1);

    run(0.3);
    ui::playScenario(frame, scene.id(), "", counting());
    EXPECT_TRUE(finger.tap("mBtnSkipScene"));
    run(0.3);
    // The count goes on from the first playing, so the skip must add exactly one.
    EXPECT_EQ(ends, 2);
    EXPECT_FALSE(finger.find("mSpeech"));
}

TEST_F(Story, TwoCharactersCanShareAFigureButNobodyStandsOnBothSides)
{
    const auto clerk = [](const char* name, bool left) {
        return ui::DialogLine{.coatId = 29009, .left = left, .name = name, .text = "..."};
    };
    // A stands left and B right; then B speaks from the left, takes A's place and must leave the
    // right side empty.
    ui::playConversation(frame, {{clerk("A", true), clerk("B", false), clerk("B", true)}}, {});
    finger.tap(kAnywhere);
    EXPECT_TRUE(finger.find("mLeft") && finger.find("mRight"));
    finger.tap(kAnywhere);
    EXPECT_TRUE(finger.find("mLeft"));
    EXPECT_FALSE(finger.find("mRight"));
}

TEST_F(Story, APlayersNameCanBringNeitherColoursNorMarkers)
{
    // The name looks like a colour tag and holds the '@' that it replaces, so a text that is
    // scanned again after filling would come out differently.
    const std::string name = "<c=FF0000FF>#@";
    nameThePlayer(name);
    const auto& rows = gameConfig()["cdialog"].rows();
    const auto found = std::ranges::find_if(
        rows, [](const cfg::Row* row) { return row->text("txt").find('@') != std::string::npos; });
    ASSERT_NE(found, rows.end());
    const cfg::Row& row = **found;
    std::string expected(row.text("txt"));
    expected.replace(expected.find('@'), 1, name);

    const int keys[] = {row.id(), 10001};
    ui::playConversation(frame, {ui::dialogLines(frame, keys)}, {});
    EXPECT_EQ(captionOf("mText"), expected);
    finger.tap(kAnywhere);
    EXPECT_EQ(captionOf("mTxtName"), name);
}

TEST_F(Story, WhatIsAbsentIsPassedOverWithALogLine)
{
    // One problem each: the unknown scene, the unknown tip, the key without a row and the absent
    // sound.
    expectedProblems = 4;
    ui::playScenario(frame, 12345, "", counting());
    frame.center.call("guideTipUI", "popup", 12345, counting());
    EXPECT_EQ(ends, 2);

    const int keys[] = {15064, 10002};
    std::vector<ui::DialogLine> lines = ui::dialogLines(frame, keys);
    ASSERT_EQ(lines.size(), 1u);
    lines[0].sound = "zhiyin_999";
    ui::playConversation(frame, {lines}, counting());
    EXPECT_EQ(captionOf("mTxtName"), "มังกรน้อย");
    finger.tap(kAnywhere);
    EXPECT_EQ(ends, 3);
}

TEST_F(Story, EveryLineHasItsFigureAndVoiceAndFitsAtAReadableSize)
{
    nameThePlayer("สิบสองอักษรกขค");
    std::vector<int> keys;
    for (const cfg::Row* row : gameConfig()["cdialog"].rows())
        keys.push_back(row->id());
    ui::playConversation(frame, {ui::dialogLines(frame, keys)}, counting());
    const auto& text = dynamic_cast<engine::Label&>(*finger.find("mText"));
    for (const int key : keys) {
        // Both bounds are needed: a label could meet the height by shrinking its letters, so the
        // size has a lower limit too.
        EXPECT_LE(text.contentSize().height, 145) << key;
        EXPECT_GE(text.layout().size, 22) << key;
        finger.tap(kAnywhere);
    }
    EXPECT_EQ(ends, 1);
}

} // namespace
