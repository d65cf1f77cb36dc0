#include "base/log.h"
#include "journey.h"
#include "support/files/game_config.h"
#include "ui/ui_center.h"

namespace {

class Atlas : public Journey {
protected:
    // "1/3:20" for a first page of three with twenty entries.
    std::string page()
    {
        int slots = 0;
        for (int slot = 1; slot <= 20; ++slot)
            slots += shows("slot" + std::to_string(slot));
        EXPECT_EQ(shows("mEmpty"), slots == 0);
        return captionOf("mPageText") + ':' + std::to_string(slots);
    }

    // From the page shown, until the arrow turns no further.
    std::string pagesOf(std::string_view tab)
    {
        tap(tab);
        std::string pages, last;
        while (page() != last) {
            last = page();
            pages += (pages.empty() ? "" : " ") + last;
            tap("mBtnRight");
        }
        return pages;
    }

    void expectTip(std::string_view slot, int itemId)
    {
        tap(slot);
        waitFor("mCards");
        EXPECT_TRUE(finger().sees(gameConfig()["citembase"].row(itemId)->text("name"))) << itemId;
        tap("mBtnClose");
        settle();
    }
};

TEST_F(Atlas, PagesThroughEveryTabWithAPictureAndATipForItsEntries)
{
    enterCityAs();
    LogCapture log; // a missing picture is a warning
    tap("onAtlasClick");
    keep("atlas");
    EXPECT_EQ(pagesOf("mBtnGreen"), "1/3:20 2/3:20 3/3:2");
    expectTip("slot2", 20047);
    EXPECT_EQ(pagesOf("mBtnBlue"), "1/3:20 2/3:20 3/3:4");
    EXPECT_EQ(pagesOf("mBtnOrange"), "1/3:20 2/3:20 3/3:10");
    EXPECT_EQ(pagesOf("mBtnPurpose"), "1/3:20 2/3:20 3/3:10");
    tap("mBtnLeft");
    expectTip("slot17", 28002);
    tap("mBtnFrag"); // each tab opens at green, whatever was chosen before
    tap("mBtnCoat");
    EXPECT_EQ(pagesOf("mBtnPurpose"), "1/3:20 2/3:20 3/3:10");

    EXPECT_EQ(pagesOf("mBtnEquip"), "1/8:1 2/8:0 3/8:0 4/8:0 5/8:0 6/8:0 7/8:0 8/8:0");
    EXPECT_EQ(captionOf("mLevelText"), "Lv.80");
    EXPECT_TRUE(pagesOf("mBtnEndurance").ends_with("8/8:0"));
    tap("mBtnAgile");
    tap("mBtnLeft");
    EXPECT_EQ(page() + captionOf("mLevelText"), "1/7:0Lv.20");
    keep("atlas_empty");
    EXPECT_TRUE(pagesOf("mBtnAgile").ends_with("7/7:0"));

    EXPECT_EQ(pagesOf("mBtnProb"), "1/4:20 2/4:20 3/4:20 4/4:15");
    EXPECT_FALSE(shows("mBtnGreen") || shows("mBtnPower") || shows("mLevelText"));
    keep("atlas_items");
    expectTip("slot15", 80806);

    EXPECT_EQ(pagesOf("mBtnFrag"), "1/1:1");
    keep("atlas_fragments");
    expectTip("slot1", 190001);
    EXPECT_EQ(pagesOf("mBtnBlue"), "1/1:0");

    tap("mBtnEquip");
    EXPECT_EQ(page() + captionOf("mLevelText"), "1/8:1Lv.10");
    keep("atlas_equipment");
    expectTip("slot1", 30151);
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(Atlas, KeepsItsPageUntilItIsDetached)
{
    enterCityAs();
    tap("onAtlasClick");
    for (const auto* target : {"mBtnProb", "mBtnRight", "mBtnProb", "onClose", "onAtlasClick"})
        tap(target);
    EXPECT_EQ(page(), "2/4:20");

    client().frame.center.call("mainUI", "popToMain");
    tap("onAtlasClick");
    EXPECT_EQ(page(), "1/3:20");
}

} // namespace
