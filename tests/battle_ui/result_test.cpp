#include "screens_stage.h"

#include "protocols/fuben/messages.h"
#include "zarn/role_armature.h"

namespace {

using namespace battle;
using testing::ElementsAre;
using testing::IsEmpty;
using enum fight::FightType;

constexpr int kStaff = 31009, kFragment = 190037, kGem = 80101;

class FightEnd : public BattleScreensStage {
protected:
    void play(fight::FightType type, bool won)
    {
        begin(type);
        const auto result = won ? fight::FIGHT_RESULT_ACTIVE_WIN : fight::FIGHT_RESULT_ACTIVE_LOSE;
        data->addBureauResult(fight::FIGHT_RESULT_ACTIVE_WIN, false);
        data->addBureauResult(result, true);
        data->fightResult = result;
        data->fightStar = 2;
    }

    void end()
    {
        screens->showBattleResult(*data);
        run(1.2);
    }

    // One drop lies in the bag, the others are named by their item id.
    fight::SFightAward spoils()
    {
        clientRole.getSelf().setInfo({.level = 8, .items = {{0xABC1, kStaff, 1}}});
        return {12480, 3650, {"abc1", fmt::format("{:x}", kFragment), fmt::format("{:x}", kGem)}};
    }
};

TEST_F(FightEnd, EveryKindOfFightEndsOnItsScreenWithAWayOut)
{
    struct Case {
        fight::FightType type;
        bool won, asked;
        std::string screen, wayOut;
    };
    controls.gained = {.listenTaskChange = true, .taskFinished = {10001, 10002}};
    for (const auto& [type, won, asked, screen, wayOut] :
         {Case{FIGHT_TYPE_FUBEN, true, false, "winnerUI", "onReturn"},
          {FIGHT_TYPE_WORDL_BOSS, false, false, "loserUI", "onSkip"},
          {FIGHT_TYPE_FB_BLOOD, true, false, "bloodWinnerUI", "onReturn"},
          {FIGHT_TYPE_ROB, false, false, "bloodLoserUI", "onSkip"},
          {FIGHT_TYPE_JJC, true, false, "pvpResult", "onReturn"},
          {FIGHT_TYPE_WORDL_JJC, false, false, "jjcUI", "onReturn"},
          {FIGHT_TYPE_JJC, false, true, "reportUI", "onReturn"},
          {FIGHT_TYPE_JJC, true, true, "reportUI", "onReturn"}}) {
        SCOPED_TRACE(screen);
        play(type, won);
        data->isFightReport = asked;
        data->storeAward(spoils());
        data->storeAward(fight::SPVPFightAward{10, 3, 100, 12, 40, 5, 20001, 20002});
        data->storeAward(fight::SWorldJJCFightAward{30, 118, 131, 3, 2});
        end();
        EXPECT_TRUE(documents.documentControllers[screen]);
        photograph(screen);
        if (asked) {
            const engine::Sprite words(director,
                                       won ? "ui/result/left_won.png" : "ui/result/right_won.png");
            const auto& headline = dynamic_cast<engine::Sprite&>(*finger.find("headline"));
            EXPECT_TRUE(headline.frame() == words.frame());
            const auto& winner = *finger.find("mRoleNode")->children().front();
            EXPECT_EQ(dynamic_cast<const zarn::RoleArmature&>(winner).getRace(),
                      won ? "pike" : "sword");
        }

        finger.tap("onReplay");
        screens->setAutoMode(true);
        EXPECT_TRUE(shows("mLeftHead") && !shows(wayOut));
        end();
        finger.tap(wayOut);
        EXPECT_THAT(takeCalls(), ElementsAre("replay", "close"));
    }
}

TEST_F(FightEnd, AVictoryWaitsForItsAwardAndShowsItOnce)
{
    play(FIGHT_TYPE_FUBEN, true);
    controls.gained = {role::SLevelUp{7}, true, {10001}};
    data->dropYuanbao = role::SDropYuanbao{{kGem}};
    end();
    EXPECT_FALSE(shows("onReturn"));
    data->storeAward(spoils());
    run(1.2);
    ASSERT_TRUE(finger.tap("onGotItemsClose"));
    EXPECT_EQ(caption("mTxtDropGold") + " " + caption("mTxtDropExp"), "12,480 3,650");
    EXPECT_TRUE(shows("mStar2") && !shows("mStar3"));
    EXPECT_EQ(caption("mTask1") + caption("mTask2"), "ภารกิจ “ก้าวแรกของผู้กล้า” สำเร็จ");
    finger.tap("mBtnDropItem1");
    run(0.5);
    EXPECT_TRUE(finger.sees(item(kStaff).name));
    finger.tap(engine::Vec2{20, 20});

    finger.tap("onReplay");
    end();
    EXPECT_FALSE(shows("onGotItemsClose"));

    // The fight is left only when the level-up is closed; it names the last level reached.
    finger.tap("onReturn");
    photograph("levelUpUI");
    EXPECT_EQ(caption("mTxtLevel"), "8");
    EXPECT_THAT(takeCalls(), ElementsAre("replay"));
    finger.press(engine::KeyCode::KEY_BACK);
    EXPECT_THAT(takeCalls(), ElementsAre("close"));
    EXPECT_FALSE(controls.gained.lastLevelUp);
}

TEST_F(FightEnd, AnAwardThatStaysOutOrComesTooLateLocksNobodyIn)
{
    play(FIGHT_TYPE_JJC, false);
    end();
    ASSERT_TRUE(finger.waitFor("onReturn"));
    expectedProblems = 1;
    data->storeAward(fight::SPVPFightAward{10, 3, 100, -20, 40, 0, 20002, 20002});
    EXPECT_EQ(caption("mTxtRank") + " " + caption("mTxtHonor") + " " + caption("mTxtHonorChanged"),
              "7 80 -20");
    EXPECT_TRUE(shows("mImgRank") && !shows("mImgRepu") && !shows("mImgLevel"));

    play(FIGHT_TYPE_FUBEN, true);
    end();
    screens->dispose();
    data->storeAward(spoils());
    EXPECT_THAT(finger.captions(), IsEmpty());
}

TEST_F(FightEnd, ScreensWhoseDocumentsAreBrokenAreLeftByAnyTap)
{
    const auto tap = [this] { finger.tap(engine::Vec2{100, 700}); };
    for (const char* name : {"battlepause", "pvefanka", "level_up", "xuezhanshengli"})
        write(fmt::format("ui/ccb/{}.ccbi", name), "");
    play(FIGHT_TYPE_FUBEN, true);
    screens->showResume();
    tap();
    screens->hideResume();
    screens->showAward({kGem}, [this] { controls.note("taken"); });
    tap();
    controls.gained.lastLevelUp = role::SLevelUp{7};
    data->storeAward(spoils());
    end();
    finger.tap("onReturn");
    tap();
    EXPECT_THAT(takeCalls(), ElementsAre("resume", "taken", "close"));

    play(FIGHT_TYPE_FB_BLOOD, true);
    data->storeAward(spoils());
    end();
    tap();
    EXPECT_THAT(takeCalls(), ElementsAre("close"));
    expectedProblems = 5; // four documents and a timeline
}

TEST_F(FightEnd, ADefeatLeadsOnAndToTheShopOnlyOnceItIsOpen)
{
    play(FIGHT_TYPE_FUBEN, false);
    end();
    for (const char* button : {"onBuyStone", "onPray", "onTeam", "onCall"})
        finger.tap(button);
    EXPECT_TRUE(finger.sees("คุกหลวง18"));
    clientRole.getSelf().setInfo({.passedFubens = {{10118, 1}}});
    finger.tap("onBuyStone");
    clientRole.setReconnect(true);
    finger.tap("onTutorial");
    EXPECT_TRUE(finger.sees("กำลังเชื่อมต่อใหม่"));
    EXPECT_THAT(takeCalls(),
                ElementsAre("open questUI", "open coatTeamUI", "open lotteryUI", "open shopUI"));
}

TEST_F(FightEnd, CardsShowTheAwardsInOrderAndAPaidOneWaitsForTheServer)
{
    const auto face = [this](int card) {
        const engine::Node& side = *finger.find("mEndBack")->childByTag(card);
        return side.scale().x > 0 ? side.childByTag(3)->caption() : "";
    };
    const auto touch = [this](int card) {
        finger.tap(engine::Vec2{190 + 252.0f * float(card - 1), 500});
        run(1.1);
    };
    const auto answer = [this] {
        net.dispatch(protocols::encode(fuben::SYBTurnCard{}));
        run(1.1);
    };
    net.addProtocolFactory(fuben::factory());
    play(FIGHT_TYPE_FUBEN, true);
    screens->showAward({kFragment, kStaff, kGem, kGem}, [this] { controls.note("taken"); });
    touch(2);
    run(2);
    EXPECT_EQ(face(2) + caption("mTxtFlipTimes"), "1") << "a touch during the shuffle";

    touch(3);
    touch(3);
    EXPECT_EQ(face(3), item(kFragment).name);
    EXPECT_TRUE(shows("10 เพชร") && !shows("ตกลง"));
    answer(); // to no request
    touch(1);
    ASSERT_TRUE(finger.tap("ตกลง"));
    run(0.3);
    touch(2);
    EXPECT_FALSE(shows("ตกลง")) << "a second payment for one card";
    EXPECT_EQ(face(1), "");
    answer();
    EXPECT_EQ(face(1), item(kStaff).name);
    photograph("awardUI");

    touch(2);
    ASSERT_TRUE(finger.tap("ตกลง"));
    net.dispatch(protocols::encode(fuben::SResultCode{fuben::FUBEN_NO_YUANBAO}));
    answer();
    EXPECT_TRUE(face(2).empty() && finger.sees("เพชรไม่พอ"));
    finger.tap("mBtnConfirm");
    EXPECT_THAT(takeCalls(), ElementsAre("taken"));
    screens->dispose();
    answer();
}

} // namespace
