#include "base/log.h"
#include "journey.h"
#include "ui/ui_center.h"

namespace {

class Stages : public Journey {
protected:
    // "locked", "open", or the stars of a stage that is passed.
    std::string stateOf(int stage)
    {
        const std::string name = "stage" + std::to_string(stage);
        if (!shows(name))
            return "absent";
        if (shows(name + "/lock"))
            return "locked";
        const engine::Node* star = finger().find(name + "/star");
        if (!star)
            return "open";
        const auto isEarned = [](const auto& node) { return node->name() == "star"; };
        return std::string(std::ranges::count_if(star->parent()->children(), isEarned), '*');
    }

    void fight(std::string_view stage)
    {
        tap(stage);
        tap("onFightClick");
    }

    void goChapter(int chapter)
    {
        client().frame.center.call("chapterBackUI", "lazyInit");
        client().frame.center.call("chapterBackUI", "goChapter", chapter);
        settle();
    }
};

TEST_F(Stages, AStartThatTheServerSleepsThroughIsToldAndCostsNothing)
{
    enterCityAs();
    const int energy = self().getEnergy();
    tap("onFuBenClick");
    tap("stage10001");
    server.setFrozen(true);
    tap("onFightClick");
    play("wait 20");
    server.setFrozen(false);
    waitForText(478);
    EXPECT_EQ(self().getEnergy(), energy);
}

TEST_F(Stages, AWinIsToldWithItsAwardAndOpensTheNextStage)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10001, 10001, 3);
        info.level = 10; // so that chance has no say
        info.exp = 100000;
    });
    LogCapture log;
    tap("onFuBenClick");
    keep("map_start");
    tap("stage10003");
    waitForNamed("strStageLocked");
    EXPECT_FALSE(isOpen("stageCardUI"));
    play("wait 3");

    tap("stage10002");
    EXPECT_EQ(captionOf("stage_card/mTxtPower"), "1,954");
    EXPECT_EQ(captionOf("mTxtCost"), "5");
    keep("stage_card");
    tap("mDrops/item");
    waitFor("mCards");
    tap("mBtnClose");
    tap("onFightClick");

    fightUntil("onReturn");
    play("wait 3");
    keep("stage_won");
    EXPECT_EQ(captionOf("mTxtDropGold"), "50");
    EXPECT_TRUE(shows("mBtnDropItem1"));
    tap("onReturn");
    keep("level_up");
    tap("onLevelUpClose");
    waitFor("stage10002");
    settle();
    EXPECT_EQ(stateOf(10002), std::string(self().getInfo().starsIn(10002).value(), '*'));
    EXPECT_EQ(stateOf(10003), "open");
    tap("onBack");
    EXPECT_EQ(captionOf("main_city/mTxtMoney"), "50");
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(Stages, TheScenesAroundAStagePlayOnlyTheFirstTime)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10001, 10004, 3);
        info.level = 60;
    });
    const auto titleOf = [&](int scenario) {
        return std::string(client().config["cscenario"].row(scenario)->text("title"));
    };
    tap("onFuBenClick");
    fight("stage10005");
    EXPECT_EQ(captionOf("mTitle/mTxtTitle"), titleOf(20003));
    keep("scene_before");
    fightUntil("onReturn");
    play("until mTitle 20 tapping onGotItemsClose onReturn onLevelUpClose");
    EXPECT_EQ(captionOf("mTitle/mTxtTitle"), titleOf(20004));
    tap("mBtnSkipScene");

    fight("stage10005");
    EXPECT_FALSE(shows("mSpeech"));
    fightUntil("onReturn");
    play("until mBtnNext 20 tapping onReturn onLevelUpClose\nwait 1");
    EXPECT_FALSE(shows("mSpeech"));
}

TEST_F(Stages, TheLastWinOfAChapterTurnsTheMapToTheNext)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10001, 10011, 3);
        info.level = 60;
    });
    tap("onFuBenClick");
    fight("stage10012");
    fightUntil("onReturn");
    play("until stage10101 10 tapping onGotItemsClose onReturn onLevelUpClose");
    play("gone mSpeech 30 tapping mSpeech");
    EXPECT_EQ(stateOf(10101), "open");
    tap("mBtnPrevious");
    EXPECT_EQ(stateOf(10013), "open");
}

TEST_F(Stages, ALossAndARefusalEachGetTheirWordsAndAWayOn)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10220, 10220, 1);
        pass(info, 10301, 10319, 1);
        info.energy = 6;
    });
    goChapter(20004);
    tap("stage10320");
    keep("stage_card_boss");
    tap("onFightClick");
    fightUntil("onTutorial");
    play("wait 3");
    keep("stage_lost");
    tap("onSkip");
    waitFor("stage10320");
    EXPECT_EQ(stateOf(10320), "open");
    EXPECT_EQ(captionOf("chapter/mTxtEnergy"), "4/120");

    fight("stage10320");
    waitForNamed("strNoEnergy");
    keep("no_energy");
    play("wait 20"); // no time-out is left running
    tap("onClose");
    EXPECT_TRUE(client().net.hasRole());
    EXPECT_FALSE(isOpen("stageCardUI"));
}

TEST_F(Stages, TheMapsShowStarsLocksAndHarderKindsAndEndAtAChapterThatIsNotOpen)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10001, 10013, 3);
        pass(info, 10101, 10120, 2);
        pass(info, 10201, 10220, 3);
        pass(info, 10301, 10301, 1);
        pass(info, 10302, 10306, 3);
    });
    tap("onFuBenClick");
    keep("map_4");
    EXPECT_EQ(captionOf("mTxtStars"), "16/63");
    EXPECT_EQ(stateOf(10301), "*");
    EXPECT_EQ(stateOf(10307), "open");
    EXPECT_EQ(stateOf(10308), "locked");
    EXPECT_EQ(stateOf(10361), "locked");

    tap("กลาง");
    EXPECT_EQ(stateOf(10321), "open");
    EXPECT_EQ(stateOf(10362), "locked");
    tap("ยาก");
    EXPECT_EQ(stateOf(10341), "locked");
    EXPECT_EQ(stateOf(10342), "open");
    tap("stage10341");
    waitFor("2 ดาว");
    keep("map_4_hard");
    play("wait 3");

    tap("mBtnNext");
    EXPECT_EQ(stateOf(10360), "locked");
    goChapter(20016);
    tap("mBtnNext");
    tap("mBtnNext");
    keep("map_not_open");
    EXPECT_TRUE(shows("mClosed"));
    const std::string last = captionOf("mTxtChapter");
    tap("mBtnNext");
    EXPECT_EQ(captionOf("mTxtChapter"), last);

    goChapter(20003);
    keep("map_3");
    EXPECT_FALSE(shows("mDifficulties"));
    EXPECT_EQ(stateOf(10221), "open");
    goChapter(20002);
    keep("map_2");

    // Backwards over the border of a chapter: every stage is on exactly one page.
    tap("mBtnPrevious");
    std::map<int, int> seen;
    for (int page = 0; page < 2; ++page) {
        tap("mBtnPrevious");
        for (int stage = 10001; stage <= 10012; ++stage)
            seen[stage] += stateOf(stage) == "***";
    }
    for (const auto& [stage, times] : seen)
        EXPECT_EQ(times, 1) << stage;
}

} // namespace
