/*
 * Drives the arena's screens by touch against a test server and checks what they show, what is
 * paid and what is given. A test enters the arena with a prepared role, taps, and reads captions,
 * hints or the balance. changeSelf and changeState alter the state behind the screens, receive
 * hands the client a message directly, and passTime moves the clock. Freezing the server holds its
 * answers back, which shows the screens between a request and its answer; it is released again
 * before awaitAnswers.
 */
#include "arena_test.h"
#include "native/native.h"
#include "ui/alert.h"
#include "ui/strtb.h"

namespace {

constexpr int kHour = 3600;

class ArenaScreens : public ArenaTest {
protected:
    std::string localstring(int id) { return client().frame.strtb.localstring(id); }

    // Reads a caption of the form 01:02:03. std::stoi stops at the colon, so the whole text gives
    // the hours, and the minutes and seconds start at offsets 3 and 6: 3600 + 120 + 3 = 3723.
    // Hours of more or fewer than two digits would shift both offsets.
    int secondsOn(std::string_view label)
    {
        const std::string time = captionOf(label);
        return std::stoi(time) * kHour + std::stoi(time.substr(3)) * 60 + std::stoi(time.substr(6));
    }

    // The cast is to a reference, so a node that is not a button throws std::bad_cast instead of
    // passing for a disabled one.
    bool canClaim(int tier)
    {
        const engine::Node* button = finger().find(fmt::format("tier{}/mBtnClaim", tier));
        return dynamic_cast<const engine::Button&>(*button).isEnabled();
    }
};

TEST_F(ArenaScreens, StayClosedUntilTheOpeningStageIsPassed)
{
    enterCity([](role::RoleInfo& info) { info.passedFubens.clear(); });
    press("onArenaClick");
    EXPECT_TRUE(client().frame.alert.isShowing());
    EXPECT_FALSE(isOpen("arenaUI"));
    keep("locked");
}

TEST_F(ArenaScreens, SellAChallengeARefreshAndABoost)
{
    // The role holds exactly the sum of the prices: 5 and 10 for two challenges, 5 for the refresh
    // and 20 for the boost. The zero balance further down then shows that all four were charged as
    // expected.
    enterArena([](role::RoleInfo& info) { info.yuanbao = 5 + 10 + 5 + 20; });
    confirm("onBuyCountClick");
    confirm("onBuyCountClick");
    EXPECT_EQ(numberOf("mTxtChallengeNum"), 17);
    // Visiting section 2 and coming back leaves the client with two lists, so the single list
    // after the refresh shows that the other was dropped.
    press("mSection2Btn");
    press("mSection1Btn");
    confirm("onRefreshClick");
    EXPECT_EQ(arena().getFightersList().size(), 1u) << "section 2 has new opponents too";
    EXPECT_EQ(numberOf("mTxtRefreshDiamondNum"), 10);
    EXPECT_TRUE(showsSelectedSection());

    // The time that the screen has been open is not taken from a fresh boost.
    finger().wait(60);
    confirm("onStateClick");
    EXPECT_EQ(captionOf("mTxtStateAdd"), localstring(3201) + "2%");
    finger().wait(3.5);
    // This accepts 3597 to 3599 seconds. A boost that lost the minute on the open screen would
    // read about 3540.
    EXPECT_NEAR(secondsOn("mTxtStateTime"), kHour - 2, 1);
    EXPECT_EQ(numberOf("mDiamondsText"), 0);

    passTime(kHour);
    EXPECT_EQ(captionOf("mTxtStateAdd"), localstring(3202));
    EXPECT_EQ(secondsOn("mTxtStateTime"), 0);
}

TEST_F(ArenaScreens, SellNothingAtAPriceThatTheServerHasNotNamed)
{
    enterArena();
    const int diamonds = self().getYuanBao();
    // Each use ends by releasing the server and waiting for its answers, so a caller has to freeze
    // it again before the next use.
    const auto expectNoOffers = [&](const char* when) {
        for (const char* button : {"onRefreshClick", "onBuyCountClick", "onStateClick"}) {
            tap(button);
            EXPECT_FALSE(client().frame.alert.isShowing()) << button << " " << when;
            if (client().frame.alert.isShowing())
                tap("mBtnCancel");
        }
        server.setFrozen(false);
        awaitAnswers();
    };

    tap("mBtnClose");
    server.setFrozen(true);
    tap("onArenaClick");
    expectNoOffers("before the screen has its figures");
    keep("price_unknown");

    // Each purchase is confirmed while the server is frozen, and the offers are tried during the
    // wait. The release then lets it through, so the loop spends 5, 5 and 20.
    for (const char* button : {"onRefreshClick", "onBuyCountClick", "onStateClick"}) {
        server.setFrozen(true);
        tap(button);
        tap("mBtnConfirm");
        expectNoOffers("while a purchase is unanswered");
    }

    server.setFrozen(true);
    arena().dailyClean();
    expectNoOffers("at midnight");

    // The price rises under the question, as it does when a lost purchase comes to light.
    tap("onBuyCountClick");
    // One challenge has been bought, so the question was asked at 10. With the server's count
    // raised to 2 the price is 15: the first confirmation takes nothing, and only the second pays.
    changeState([](server::ArenaState& state) { ++state.today.challengesBought; });
    press("mBtnConfirm");
    EXPECT_EQ(self().getYuanBao(), diamonds - 5 - 5 - 20);
    press("mBtnConfirm");
    EXPECT_EQ(self().getYuanBao(), diamonds - 5 - 5 - 20 - 15);

    // One that the server refuses does not hold up the next.
    changeSelf([](role::RoleInfo& info) { info.yuanbao = 0; });
    // The role has 0 while the client is told 500, so the client sends the purchase and the server
    // refuses it.
    receive(role::SYuanbao{.num = 500});
    confirm("onBuyCountClick");
    changeSelf([](role::RoleInfo& info) { info.yuanbao = 500; });
    confirm("onBuyCountClick");
    EXPECT_LT(self().getYuanBao(), 500);
}

TEST_F(ArenaScreens, SayWhyNotAndAskTheServerNothing)
{
    enterArena([](role::RoleInfo& info) { info.yuanbao = 4; });
    int refusals = 0;
    client().net.addObserver<jjc::SResultCode>([&](const auto&) { ++refusals; });

    const std::pair<const char*, std::string> tooDear[] = {
        {"onStateClick", localstring(5050)},
        {"onRefreshClick", client().frame.strtb.named("strNoDiamond")},
        {"onBuyCountClick", localstring(20011)}};
    for (const auto& [button, hint] : tooDear) {
        confirm(button);
        EXPECT_TRUE(shows(hint)) << button;
    }

    changeSelf([](role::RoleInfo& info) { info.yuanbao = 200; });
    changeState([&](server::ArenaState& state) {
        // Ten boosts and 15 used challenges put the role at both limits, and with 200 diamonds a
        // lack of money cannot be the reason for the hints.
        state.boosts = 10;
        state.boostEnd = server.now() + kHour;
        state.today.challengesUsed = 15;
    });
    confirm("onStateClick");
    EXPECT_TRUE(showsText(5060));
    tap(placeOf(1));
    press("onChallengeClick");
    EXPECT_TRUE(showsText(40119));
    tap("onClose");

    client().clientRole.setVeto([](role::enumEvt) { return 1; });
    confirm("onBuyCountClick");
    EXPECT_EQ(self().getYuanBao(), 200);

    changeSelf([](role::RoleInfo& info) { info.level = 19; });
    tap("onRankClick");
    EXPECT_TRUE(showsText(8005));
    tap("onStateClick");
    EXPECT_FALSE(client().frame.alert.isShowing());
    // This has to stay ahead of the next message, which is itself an SResultCode and would be
    // counted.
    EXPECT_EQ(refusals, 0);

    receive(jjc::SResultCode{.resultCode = jjc::PKG_FULL});
    EXPECT_TRUE(showsText(40108));
}

TEST_F(ArenaScreens, GiveEachDailyRewardOnceAndStartAfreshAtMidnight)
{
    enterArena();
    EXPECT_FALSE(hasRedMark("mBtnDayReward"));
    tap("mBtnDayReward");
    EXPECT_FALSE(canClaim(2));
    tap("tier2/onItemClick");
    keep("item_tip");
    tap("mBtnClose");
    tap("onClose");

    changeState([](server::ArenaState& state) { ++state.today.wins; });
    EXPECT_TRUE(hasRedMark("mBtnDayReward"));
    tap("mBtnDayReward");
    press("tier2/mBtnClaim");
    press("tier2/mBtnClaim");
    EXPECT_EQ(countOf(160002), 1);
    EXPECT_EQ(captionOf("tier2/mTxtClaim"), localstring(2056));
    EXPECT_TRUE(canClaim(1) && !canClaim(2) && canClaim(3));
    press("tier1/mBtnClaim");
    press("tier3/mBtnClaim");
    finger().drag({880, 480}, {240, 480});
    finger().wait(2);
    press("tier4/mBtnClaim");
    keep("daily_claimed");
    press("tier5/mBtnClaim");
    EXPECT_EQ(countOf(160002), 5);
    EXPECT_FALSE(hasRedMark("mBtnDayReward"));

    passTime(14 * kHour); // under the open popup
    EXPECT_EQ(captionOf("tier5/mTxtClaim"), localstring(2025));
    EXPECT_FALSE(canClaim(5));
    tap("onClose");
    confirm("onStateClick");
    EXPECT_TRUE(showsText(40180));
}

TEST_F(ArenaScreens, NameAndGiveThePackOfLastWeeksRankOnce)
{
    enterArena();
    tap("mBtnWeekReward");
    // Four days and twelve hours back from Sunday 22:00 is Wednesday 10:00, where the clock
    // starts. That is also why 14 hours reach midnight in the test of the daily rewards.
    passTime((4 * 24 + 12) * kHour - 1);
    passTime(1); // the news of the week's end comes while the client's clock is still short of it
    finger().wait(2.5);
    // A new week has just begun, so the countdown is a few seconds below seven days and starts
    // with 06.
    EXPECT_EQ(captionOf("mTxtRewardTime").substr(0, 2), "06");
    tap("onClose");
    EXPECT_TRUE(hasRedMark("mBtnWeekReward"));
    // The rank changes after the week's end. The pack must still follow rank 301, which was held
    // when the week closed.
    changeSelf([](role::RoleInfo& info) { info.rank = 1; });

    std::vector<int> given;
    client().net.addObserver<jjc::SGetWeeklyReward>([&](auto& m) { given.push_back(m.giftId); });
    tap("mBtnWeekReward");
    EXPECT_EQ(numberOf("mTxtLastRank"), 301);
    EXPECT_EQ(captionOf("mTxtGiftName"), client().config["citemgift"].row(140114)->text("name"));
    finger().wait(1);
    keep("weekly_waiting");
    // The place is read before the first tap, because the button is gone once the pack is given
    // and could not be looked up then. The two taps follow each other without a wait and must
    // bring one pack.
    const engine::Vec2 button = finger().find("onGetRewardClick")->worldBox().centre();
    finger().tap(button);
    finger().tap(button);
    awaitAnswers();
    EXPECT_EQ(given, std::vector{140114});
    EXPECT_FALSE(hasRedMark("mBtnWeekReward") || shows("onGetRewardClick"));
    EXPECT_TRUE(shows("tier12/mMarker"));
    keep("weekly_claimed");
    for (int drags = 0; drags < 4; ++drags)
        finger().drag({240, 480}, {880, 480});
    finger().wait(2);
    EXPECT_EQ(captionOf("tier1/mTxtNumber"), "99,999");
    keep("weekly_lowest");
}

TEST_F(ArenaScreens, DrawOnlyTheSelectedSection)
{
    enterArena();
    press("mSection3Btn");
    EXPECT_TRUE(showsSelectedSection());
    // Section 1 is left without a list, so the way back in asks for that one.
    confirm("onRefreshClick");
    tap("mBtnClose");
    openArena();
    EXPECT_EQ(arena().getSection(), 3);
    EXPECT_TRUE(showsSelectedSection());

    // The same after the hour, when that answer drops section 3.
    confirm("onRefreshClick");
    tap("mBtnClose");
    passTime(kHour);
    openArena();
    EXPECT_TRUE(showsSelectedSection());
}

TEST_F(ArenaScreens, FollowTheHourlyRefreshAndNeverChallengeAnOpponentWhoWasNotShown)
{
    enterArena();
    press("mSection2Btn");
    press("mSection1Btn");
    tap(placeOf(1));
    const protocols::RoleId shown = arena().getFighter(1)->roleId;
    // A refresh may put the same opponent in place 1 again, so hours pass until another one stands
    // there. Ten without a change fail the test.
    for (int hours = 0; arena().getFighter(1)->roleId == shown; ++hours) {
        ASSERT_LT(hours, 10);
        passTime(kHour);
        finger().wait(1.1);
        awaitAnswers();
    }
    EXPECT_TRUE(showsSelectedSection());
    EXPECT_EQ(arena().getFightersList().size(), 1u) << "section 2 has new opponents too";
    // The challenge screen was opened for the opponent who has been replaced. The tap brings a
    // question instead of a fight, and the 15 challenges left show that none was used.
    tap("onChallengeClick");
    EXPECT_TRUE(showsText(40189));
    press("mBtnConfirm");
    EXPECT_FALSE(isOpen("challengeUI"));
    EXPECT_EQ(numberOf("mTxtChallengeNum"), 15);
}

TEST_F(ArenaScreens, StayUsableWithAShortListOfStrangeOpponents)
{
    enterArena([](role::RoleInfo& info) { info.level = 100; });
    receive(role::SLevelUp{.level = 120});
    // The name looks like markup, and further down it has to be found on the screen letter for
    // letter.
    const jjc::Opponent stranger{.roleId = 999999,
                                 .level = 999,
                                 .coatId = 1,
                                 .name = "<c=FF0000FF>x",
                                 .militaryRank = 20099};
    // Both messages repeat the refresh time that the client already has. This one brings two
    // opponents, the second of them empty, so place 3 has nothing to show.
    receive(jjc::SJJCFighterInfo{
        .num = 1, .fighterList = {stranger, {}}, .nextUpdateTime = *arena().getNextFreshTime()});
    receive(jjc::SJJCFighterInfo{.num = 9, .nextUpdateTime = *arena().getNextFreshTime()});
    finger().wait(60);
    keep("short_list");
    EXPECT_TRUE(shows(stranger.name));
    EXPECT_FALSE(shows(placeOf(3)));
    play("tap 568 300");
    EXPECT_FALSE(isOpen("challengeUI"));

    tap(placeOf(1));
    EXPECT_EQ(captionOf("mTxtWin2"), "+70");
    press("onChallengeClick");
    tap("onClose");
    press("mSection2Btn");
    EXPECT_TRUE(showsSelectedSection());
}

TEST_F(ArenaScreens, OnAnIPadAreBuiltAnewAndBearAnswersThatComeAfterClosing)
{
    enterCity();
    client().frame.native.facts().platform = native::Platform::IPad;
    for (int visit = 0; visit < 2; ++visit) {
        openArena();
        EXPECT_TRUE(showsSelectedSection());
        // The answers to the taps below, the refresh included, arrive only after the arena has
        // been closed.
        server.setFrozen(true);
        for (const char* button :
             {"mBtnDayReward", "mBtnWeekReward", "mBtnRecord", "onFightKingClick", "mBtnMilitary",
              "onRankClick", "onVipClick", "onSkillClick", "onHeadClick"}) {
            tap(button);
            tap("onClose");
        }
        tap("onRefreshClick");
        tap("mBtnConfirm");
        tap("mBtnClose");
        server.setFrozen(false);
        awaitAnswers();
        receive(jjc::SGetDailyWinReward{});
        receive(jjc::SGetWeeklyReward{});
        receive(jjc::SJJCFight{});
        finger().wait(6);
        // The component remains but its view is gone, so the second visit starts without one.
        EXPECT_FALSE(client().frame.center.getZelf("arenaUI")->view());
    }
}

TEST_F(ArenaScreens, PageThroughTheMilitaryRanksAndKeepNothingForTheNextAccount)
{
    enterArena();
    press("mSection2Btn");
    tap("mBtnMilitary");
    // Seven taps lead from page 1 to page 8, and the eighth must stay there.
    for (int taps = 0; taps < 8; ++taps)
        tap("mBtnRightPage");
    std::string page;
    for (const auto label : {"Page", "NeedHonour", "Attr1", "Attr2", "Attr3", "Attr4"})
        page += captionOf(std::string("mTxt") + label) + ' ';
    EXPECT_EQ(page, "8/8 12,304 +7% +70 +2% +2% ");
    keep("highest_rank");
    passTime(14 * kHour); // into the next day
    EXPECT_EQ(numberOf("mTxtWin"), 0);
    EXPECT_EQ(captionOf("mTxtPage"), "8/8");

    client().world.returnToServerSelect();
    const std::string way[] = {"mBtnCancel", "gengxingonggao/onClose", "mBtnEnterGame"};
    ASSERT_TRUE(finger().tapUntil([&] { return isInWorld(); }, way, 120));
    openArena();
    // Section 2 and page 8 were chosen in the former session, so both have to be back at 1.
    EXPECT_EQ(arena().getSection(), 1);
    tap("mBtnMilitary");
    EXPECT_EQ(captionOf("mTxtPage"), "1/8");
}

} // namespace
