/*
 * Plays the achievements through the real screens against a running server: winning one, being
 * told of it, claiming it and advancing the title. The tests tap and read captions through the
 * Journey fixture, change the server's state with server->act(), or hand the client a message
 * directly with receive(). Answers take their time, so a step that depends on one first waits for
 * something it changes on the screen. Points decide most of what is shown, as in "795/20": the
 * points held and those the next title needs.
 */
#include "base/log.h"
#include "journey.h"
#include "protocols/codec.h"
#include "server/features.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace {

using namespace achievement;

class Achievements : public Journey {
protected:
    using Journey::Journey;

    // Each test waits for what an answer shows, since frames do not wait for the server.
    void waitForCaption(const std::string& target, std::string_view text)
    {
        // Whether the target shows is asked first, so that a caption is not read from something
        // that is not there yet.
        waitUntil([&] { return shows(target) && finger().find(target)->caption() == text; });
    }

    bool isEnabled(std::string_view target)
    {
        waitFor(target);
        // The cast throws if the target is no control, which fails the test instead of answering
        // wrongly.
        return dynamic_cast<engine::Control&>(*finger().find(target)).isEnabled();
    }

    bool isMarked(std::string_view tab)
    {
        // Does not wait, so the caller first has to wait for something that came with the marks.
        return finger().find(tab)->childByTag(ui::UIHelper::kNoticeTag) != nullptr;
    }

    // Takes the way of a real message through the codec and the dispatcher, but the server knows
    // nothing of it and its state stays as it was.
    void receive(const auto& message) { client().net.dispatch(protocols::encode(message)); }

    // News of an achievement is shown on coming back to the city, so the shop is opened and closed
    // to cause such a return.
    void returnToTheCity()
    {
        tap("onShopClick");
        tap("onClose");
        settle();
    }
};

class AchievementsWithHeadStart : public Achievements {
protected:
    AchievementsWithHeadStart() : Achievements({.headStart = true, .seed = 1}) {}
};

TEST_F(AchievementsWithHeadStart, OneIsWonInAFightToldClaimedAndCompletesTheLastTitle)
{
    enterCityAs();
    // Begins after the login, so that problems logged before it do not count.
    LogCapture log;
    // What the head start has finished waits, but is no news.
    EXPECT_TRUE(shows("mAchieveMark"));
    EXPECT_FALSE(isOpen("achieveFinishUI"));
    tap("onFuBenClick");
    client().frame.center.call("chapterBackUI", "goChapter", 20001);
    tap("stage10013");
    tap("onFightClick");
    // Keeps tapping whatever is in the way of the fight and the return, until the button of the
    // popup appears.
    play("until onGoClick 600 tapping mBtnSkipScene mSpeech onHelpClose mBtnAuto ตกลง "
         "onReturn onLevelUpClose pvefanka/onClose chapter/onBack");
    EXPECT_EQ(captionOf("mTxtAchieveName"), "ล้มยอดฝีมือ");
    EXPECT_TRUE(shows("mAchieveMark"));
    keep("achievement_finished");

    // The screen ends on its first tab, and the others are marked.
    tap("onGoClick");
    waitForCaption("mTxtProgress", "795/20");
    waitFor("achievement10001");
    EXPECT_FALSE(isOpen("achieveFinishUI"));
    EXPECT_TRUE(isMarked("onFriendClick") && !isMarked("onGrowClick"));

    tap("onFriendClick");
    keep("achievements");
    const int diamonds = self().getYuanBao();
    EXPECT_FALSE(isEnabled("achievement10029/mBtnClaim"));
    tap("achievement10030/mBtnClaim");
    waitForNamed("strGetRewardSuccess");
    // The claim is worth 5 points, 795 + 5, and 30 diamonds. It was the last one to claim on this
    // tab, so the mark goes.
    waitForCaption("mTxtAchieveNum", "800");
    EXPECT_EQ(self().getYuanBao(), diamonds + 30);
    EXPECT_FALSE(isMarked("onFriendClick"));
    // The claimed entry is looked for further down the list, which takes a row of upward drags.
    for (int drags = 0; drags < 12; ++drags)
        play("drag 500 60 500 370 0.2");
    play("wait 2");
    EXPECT_TRUE(shows("achievement10030/mStamp"));
    EXPECT_FALSE(isEnabled("achievement10030/mBtnClaim"));
    keep("achievements_claimed");

    tap("mBtnGift");
    waitForText(40118);
    EXPECT_FALSE(isEnabled("mBtnGift"));
    // With 800 points every goal is already met, so the title can be advanced step by step.
    // Waiting for the new goal keeps a tap from coming before the last answer.
    for (const auto* goal : {"50", "100", "200", "300", "400", "600", "800"}) {
        tap("mBtnAdvance");
        waitForCaption("mTxtProgress", std::string("800/") + goal);
    }
    EXPECT_EQ(captionOf("mTxtAchieveName"), "ตำนานคู่ดวงจันทร์");
    const auto money = self().getInfo().money;
    tap("mBtnAdvance");
    // Past the last title there is no further goal to wait for, so the disabled button is the sign
    // of the answer.
    waitUntil([&] { return !isEnabled("mBtnAdvance"); });
    EXPECT_FALSE(isEnabled("mBtnGift"));
    tap("onEquipClick");
    waitFor("achievement10005");
    EXPECT_EQ(self().getInfo().money, money + 500'000);
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(Achievements, BelowItsPointsATitleOnlyShowsItsGift)
{
    // The size has to be set before the city is entered.
    options.width = 1280;
    options.height = 590;
    enterCityAs();
    // The deed is noted on the server itself, so the client learns of it as it would in play.
    server->act([&](server::Game& game) {
        server::noteDeed(game, game.roles[self().getId()], {server::Deed::FriendMade});
    });
    waitFor("mAchieveMark");
    keep("city_achievement_mark");
    EXPECT_FALSE(isOpen("achieveFinishUI"));

    tap("onAchieveClick");
    waitForCaption("mTxtProgress", "0/20");
    // With 0 of 20 points both buttons open the view of the gift instead of taking anything.
    for (const auto* button : {"mBtnAdvance", "mBtnGift"}) {
        tap(button);
        waitFor("รางวัลความสำเร็จ 1");
        tap("mBtnClose");
        settle();
    }
    // The refusal is handed in directly, which spares the test from filling a bag.
    receive(SResultCode{.result = PKG_FULL});
    waitForText(40175);

    // The mark stays until it is claimed; then the city has nothing to tell. Beside the view, a tap
    // closes.
    EXPECT_TRUE(shows("mAchieveMark"));
    tap("onEquipClick");
    tap("achievement10013/mBtnClaim");
    waitForCaption("mTxtProgress", "5/20");
    play("tap 20 300\nwait 0.5");
    EXPECT_FALSE(isOpen("achieveUI") || isOpen("achieveFinishUI") || shows("mAchieveMark"));
}

TEST_F(AchievementsWithHeadStart, AVetoHoldsTheTitleBackButNotAClaim)
{
    enterCityAs();
    tap("onAchieveClick");
    waitForCaption("mTxtProgress", "795/20");
    // Refuses whatever the client's role is asked about, so neither the gift nor the title is
    // taken.
    client().clientRole.setVeto([](role::enumEvt) { return 1; });
    tap("mBtnGift");
    tap("mBtnAdvance");
    tap("onCoatClick");
    tap("achievement10034/mBtnClaim");
    // The claim was tapped last, and its answer shows that the earlier taps had their time. The
    // goal is still 20, so the title did not move, and the gift can still be taken.
    waitForCaption("mTxtProgress", "800/20");
    EXPECT_TRUE(isEnabled("mBtnGift"));
}

TEST_F(AchievementsWithHeadStart, AnAnswerThatComesLateLeavesNoOutdatedList)
{
    enterCityAs();
    const auto note = [&](const server::Deed& deed) {
        server->act(
            [&](server::Game& game) { server::noteDeed(game, game.roles[self().getId()], deed); });
    };
    // The first was closed before its list came.
    receive(SAchvInfo{.showType = 1});
    note({server::Deed::YuanbaoSpent, 1234});
    tap("onAchieveClick");
    // The count is from after the deed, so the list that came while the screen was closed was not
    // kept for it.
    EXPECT_EQ(captionOf("achievement10002/mTxtCount"), "1,234/1,000");

    // A claim is answered when another tab has been chosen.
    tap("onCoatClick");
    waitFor("achievement10034");
    EXPECT_TRUE(isMarked("onCoatClick"));
    tap("onFriendClick");
    waitFor("achievement10029");
    // Sent without a tap, because the claim belongs to a tab that is no longer shown.
    client().net.sendProtocol(CGetAchvReward{.achvId = 10034});
    waitForCaption("mTxtProgress", "800/20");
    // The answer changes the points and the other tab's mark but leaves the list on the screen
    // alone.
    EXPECT_TRUE(shows("achievement10029"));
    EXPECT_FALSE(isMarked("onCoatClick"));
    tap("onCoatClick");
    EXPECT_FALSE(isEnabled("achievement10034/mBtnClaim"));
}

TEST_F(Achievements, ThePopupTellsOnlyTheLatestKnownStepOfThisLogin)
{
    enterCityAs();
    LogCapture log;
    receive(SNewAchv{.achvId = 10013, .step = 1});
    // Two pieces of news arrive before the popup can open. The later one replaces the earlier, so
    // closing it brings up no second popup.
    receive(SNewAchv{.achvId = 10026, .step = 2});
    returnToTheCity();
    EXPECT_EQ(captionOf("mTxtAchieveName"), "นักสู้เจนสนาม");
    play("press back\nwait 0.5");
    EXPECT_FALSE(isOpen("achieveFinishUI"));

    // An id that the tables do not know is logged once and opens nothing.
    receive(SNewAchv{.achvId = 777, .step = 1});
    returnToTheCity();
    EXPECT_FALSE(isOpen("achieveFinishUI"));
    EXPECT_EQ(log.problems().size(), 1u);

    receive(SNewAchv{.achvId = 10013, .step = 1});
    // News that is still waiting is dropped with the login, so the next one starts without popup
    // and mark.
    client().authModule.returnToServerSelect();
    play("until onFuBenClick 60 tapping mBtnEnterGame");
    returnToTheCity();
    EXPECT_FALSE(isOpen("achieveFinishUI") || shows("mAchieveMark"));
}

} // namespace
