/*
 * Checks the texts of the game's tables and the helpers that fill, format and look them up, then
 * the badge images named for fighters and pieces. The tests go over whole tables where they can,
 * so a new row is covered without a change here.
 */
#include "support/ui/frame_stage.h"

#include "base/utf8.h"
#include "cfg/config.h"
#include "ui/constants.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <set>

using namespace ui;
using Texts = FrameStage;

TEST_F(Texts, PlaceholdersAreFilledInOrderAndOnlyOnce)
{
    // The text put in for %s brings its own %d, which stays as it is; 7 goes to the next %d of the
    // pattern, and the last one has no value left.
    EXPECT_EQ(Util::format("%s +%d 40% %d", std::string("100%d"), 7), "100%d +7 40% %d");
    // 360061 seconds are 100 hours, 1 minute and 1 second: hours may take three digits. A negative
    // time counts as zero.
    EXPECT_EQ(Util::getFormatTimeFromSecs(100 * 3600 + 61), "100:01:01");
    EXPECT_EQ(Util::getFormatTimeFromSecs(-5), "00:00:00");
}

TEST_F(Texts, HaveThePlaceholdersThatTheirUsersFill)
{
    const std::map<int, std::string> filled = {
        {303, "d"},   {521, "d"},   {522, "d"},   {5058, "d"},  {5061, "d"},  {6014, "sd"},
        {6015, "sd"}, {6016, "sd"}, {6017, "sd"}, {6018, "sd"}, {6019, "sd"}, {9002, "d"},
        {20010, "d"}, {20131, "s"}, {20133, "d"}, {90010, "s"}, {90020, "d"}};
    for (const auto& [id, kinds] : filled) {
        const std::string text = frame.strtb.localstring(id);
        std::string found;
        // Collects the letter after each '%', so "%s ... %d" gives "sd". A '%' at the very end
        // adds a null character and fails the comparison too.
        for (size_t at = 0; (at = text.find('%', at)) != text.npos;)
            found += text[++at];
        EXPECT_EQ(found, kinds) << id;
    }
    EXPECT_EQ(frame.strtb.localstring(40189).find('%'), std::string::npos);
    // Saved settings hold the guest's name, and the login compares with it.
    EXPECT_EQ(frame.strtb.localstring(453), "ผู้เยี่ยมชม");

    EXPECT_EQ(frame.strtb.named("strNoDiamond"), "เพชรไม่พอ");
    // What is not found comes back as its own name or number, and each of these two lookups logs a
    // problem.
    EXPECT_EQ(frame.strtb.named("strNone"), "strNone");
    EXPECT_EQ(frame.strtb.localstring(1), "1");
    expectedProblems = 2;
}

TEST_F(Texts, RandomNamesHaveBothTheirWords)
{
    std::set<std::string> names;
    for (int draw = 0; draw < 500; ++draw)
        names.insert(frame.util.genRandName());
    // Of 500 draws at most nine may repeat an earlier name.
    EXPECT_GT(names.size(), 490u);
    for (const std::string& name : names)
        EXPECT_THAT(utf8::decode(name).size(), testing::AllOf(testing::Ge(10u), testing::Le(12u)));
}

TEST_F(Texts, EveryFighterAndPieceHasItsBadge)
{
    std::set<std::string> images;
    for (const cfg::Row* row : gameConfig()["cmonster"].rows())
        images.insert(frame.uiHelper.getMonsterTypeIcon(row->id()));
    for (const cfg::Row* row : gameConfig()["citemcoat"].rows()) {
        images.insert(frame.uiHelper.getCoatTypeIcon(row->id()));
        images.insert(constants::spQualityIcon(row->number("quality")));
    }
    // A piece without a badge goes in as "none", so that the check for existing files below
    // reports it.
    for (const cfg::Row* row : gameConfig()["citemequip"].rows())
        images.insert(frame.uiHelper.getEquipTypeIconPath(item(row->id())).value_or("none"));
    // Without this lower limit the test would pass if one existing image were given for
    // everything.
    EXPECT_GE(images.size(), 3u + 7 + 13);
    for (const std::string& image : images)
        EXPECT_TRUE(director.resources().exists(image)) << image;
    EXPECT_FALSE(frame.uiHelper.getEquipTypeIconPath(item(20001)));
}
