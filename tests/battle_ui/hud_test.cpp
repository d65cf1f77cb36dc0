#include "screens_stage.h"

#include "engine/progress.h"

namespace {

using namespace battle;
using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;
using enum fight::FightType;

class InBattle : public BattleScreensStage {
protected:
    float percent(std::string_view bar) { return scene().find<Progress>(bar)->percent(); }
    double speed() { return director.scheduler()->globalTimeScale(); }
    void update(const SkillInfo& info) { screens->updateSkillInfo(*data->getFighter(1), info); }

    // What a player reads off a skill's button.
    std::string look(std::string_view name)
    {
        const Node& button = *scene().find(name);
        std::string words = button.childByTag(2)->caption();
        for (const auto& [tag, word] :
             {std::pair{5, "banned"}, {6, "lacking"}, {10, "ready"}, {-3, "ready"}})
            if (const Node* overlay = button.childByTag(tag); overlay && overlay->isVisible())
                words += word;
        return words;
    }

    const SkillInfo mAllReady{
        .skillsUsage = {{kSmash, SU_Ok}, {kHaste, SU_Ok}, {kHeal, SU_Ok}, {kUltimate, SU_Ok}}};
};

TEST_F(InBattle, ShowsBarsTimeScoreAndWhoIsStillToCome)
{
    begin(FIGHT_TYPE_FB_BLOOD);
    screens->setHp(100, false);
    screens->setHp(11149, false);
    data->addBureauResult(fight::FIGHT_RESULT_ACTIVE_WIN, false);
    screens->updateBureauScore(1);
    run(1.1);
    EXPECT_EQ(caption("mRightTxtHp"), "11149/22300");
    EXPECT_EQ(std::tuple(percent("mRightHp"), percent("mLeftHp"), percent("mLeftSp")),
              std::tuple(49, 81, 40));
    EXPECT_EQ(caption("mTxtScore"), "1:0");
    for (const auto& [ms, shown] : {std::pair{79500, "80"}, {79499, "79"}, {499, "0"}}) {
        screens->updateBureauTime(ms);
        EXPECT_EQ(caption("mStageText"), shown);
    }

    data->addFighterDetailInfo({.fighterId = 4, .hp = 5, .hpMax = 10, .carriedSkill = {kHeal}});
    screens->setFighter(*data->getFighter(4));
    const Node& queue = *finger.find("mRightPartnerGroup");
    EXPECT_TRUE(queue.childByTag(2)->isVisible());
    EXPECT_FALSE(queue.childByTag(3)->isVisible());
    EXPECT_EQ(scene().find("mManual4")->tag(), kHeal);
    EXPECT_FALSE(scene().find("mManual5")->isVisible() || scene().find("mSuper2")->isVisible());
    run(1.1);
    EXPECT_EQ(percent("mRightMp"), 0) << "a maximum of 0";

    begin(FIGHT_TYPE_FUBEN);
    EXPECT_FALSE(shows("mTxtScore"));
}

TEST_F(InBattle, ASkillButtonTellsWhetherItIsReadyAndWhyNot)
{
    struct Case {
        int cd, globalCd;
        SkillUse usage;
        std::string look;
    };
    begin(FIGHT_TYPE_FUBEN);
    screens->enableClickSkill(true);
    for (const auto& [cd, globalCd, usage, expected] : {Case{5400, 0, SU_CD, "5"},
                                                        {400, 0, SU_CD, "0"},
                                                        {0, 0, SU_Ok, "ready"},
                                                        {-20, 600, SU_Ok, ""},
                                                        {0, 0, SU_Ban, "banned"},
                                                        {0, 0, SU_LessMpSp, "lacking"},
                                                        {0, 0, SU_TriggerCond, ""},
                                                        {2500, 0, SU_Ban, "3banned"}}) {
        update({globalCd, {{kSmash, cd}}, {{kSmash, usage}}});
        EXPECT_EQ(look("mManual1"), expected) << cd << " " << usage;
    }
    run(1.1);
    EXPECT_EQ(finger.find("mManual1")->childByTag<Progress>(7)->percent(), 25);
    EXPECT_EQ(percent("mLeftSp"), 40);

    // While clicks are disabled, a state is ignored and nothing looks ready on either side.
    screens->enableClickSkill(false);
    update(mAllReady);
    screens->enableClickSkill(true);
    EXPECT_EQ(look("mSuper1"), "");
    update(mAllReady);
    screens->updateSkillInfo(*data->getFighter(3), mAllReady);
    run(1.1);
    const auto looks = [this] {
        return std::vector{look("mSuper1"), look("mManual1"), look("mSuper2"), look("mManual4")};
    };
    EXPECT_THAT(looks(), testing::Each("ready"));
    EXPECT_EQ(percent("mLeftSp"), 100);
    screens->enableClickSkill(false);
    EXPECT_THAT(looks(), testing::Each(""));
}

TEST_F(InBattle, ALimitedSkillCountsItsUsesDown)
{
    begin(FIGHT_TYPE_FUBEN);
    CSkill limited = *rules.cskill(kSmash);
    limited.bureauUpperLimit = 2;
    Battler& fighter = *data->getFighter(1);
    fighter.carriedSkill = {&limited};
    screens->setFighter(fighter);
    screens->enableClickSkill(true);
    const Node& badge = *scene().find("mManual1")->childByTag(9);
    EXPECT_TRUE(badge.isVisible());
    EXPECT_EQ(badge.childByTag(2)->caption(), "2");
    photograph("limited");
    update({.skillsUsage = {{kSmash, SU_OverBureauNum}}, .skillsTimes = {{kSmash, 2}}});
    EXPECT_EQ(badge.childByTag(2)->caption() + look("mManual1"), "0");
}

TEST_F(InBattle, SkillsFireOnlyInALiveFightWhileClicksAreEnabled)
{
    const auto tapBoth = [this] { return finger.tap("mManual2") && finger.tap("mSuper1"); };
    begin(FIGHT_TYPE_FUBEN);
    ASSERT_TRUE(tapBoth());
    EXPECT_THAT(takeCalls(), IsEmpty());
    screens->enableClickSkill(true);
    ASSERT_TRUE(tapBoth());
    EXPECT_THAT(takeCalls(), ElementsAre("manual 51017", "ultimate 54001"));

    begin(FIGHT_TYPE_JJC, [](FightData& fight) { fight.isReport = true; });
    screens->enableClickSkill(true);
    ASSERT_TRUE(tapBoth());
    EXPECT_THAT(takeCalls(), IsEmpty());
}

TEST_F(InBattle, ModeSpeedAndSkipsFollowTheKindOfFight)
{
    begin(FIGHT_TYPE_FUBEN);
    screens->setAutoMode(false);
    finger.tap("mBtnDouble");
    EXPECT_EQ(speed(), 1.4) << "double speed needs auto mode";
    EXPECT_FALSE(shows("onSkipBattle") || shows("mBtnPause"));
    finger.tap("mBtnAuto");
    EXPECT_EQ(speed(), 1.8);
    finger.tap("mBtnNormal");
    EXPECT_EQ(speed(), 1.4);
    finger.tap("mBtnManual");
    EXPECT_THAT(takeCalls(), ElementsAre("auto true", "auto false"));

    begin(FIGHT_TYPE_WORDL_JJC, [](FightData& fight) { fight.isReport = true; });
    screens->setAutoMode(true);
    EXPECT_FALSE(shows("mBtnManual") || shows("mBtnSkipBureau"));
    data->isReplay = true;
    screens->setAutoMode(true);
    photograph("replay");
    finger.tap("mBtnSkipBureau");
    finger.tap("onSkipBattle");
    EXPECT_THAT(takeCalls(), ElementsAre("skip duel", "skip fight"));

    begin(FIGHT_TYPE_GUIDE);
    screens->setAutoMode(false);
    EXPECT_EQ(speed(), 1.7);
    EXPECT_FALSE(shows("mButtonNode"));
    screens->dispose();
    screens->accelerateBattle(true);
    EXPECT_EQ(speed(), 1.7);
}

TEST_F(InBattle, ALessonEndsWithItsPressAndNeverHoldsTheFightForEver)
{
    const auto done = [this] { controls.note("taught"); };
    begin(FIGHT_TYPE_GUIDE);
    screens->showBattleHelp("battlehelp2", done);
    photograph("help");
    finger.tap("onHelpClose");
    EXPECT_THAT(takeCalls(), ElementsAre("taught"));

    screens->enableClickSkill(true);
    update(mAllReady);
    finger.tap("mManual1");
    data->manualGuideDone = true;
    screens->showManualGuide(kSmash, done);
    photograph("lesson");
    finger.tap("mManual2");
    finger.tap("mManual1");
    finger.tap("mSuper1");
    finger.tap("mManual2");
    EXPECT_THAT(takeCalls(), ElementsAre("taught", "manual 51016", "manual 51017"));

    screens->showManualGuide(51019, done); // not carried
    screens->showSuperGuide(kUltimate, done);
    screens->enableClickSkill(false);
    screens->showSuperGuide(kUltimate, done);
    EXPECT_THAT(takeCalls(), ElementsAre("taught", "taught", "taught"));
}

TEST_F(InBattle, SidePanelsSlideInAndStayOpenForTheNextFight)
{
    const auto isInWindow = [this](std::string_view name) {
        const Node* node = finger.find(name);
        return node && Rect::of(director.windowSize()).contains(node->worldBox().centre());
    };
    director.windowResized(1664, 768);
    begin(FIGHT_TYPE_FUBEN);
    screens->enableClickSkill(true);
    update({0,
            {{kHaste, 4200}, {51006, 1000}},
            {{kSmash, SU_Ok}, {kHaste, SU_CD}, {kHeal, SU_LessMpSp}, {kUltimate, SU_Ok}}});
    EXPECT_FALSE(isInWindow("mTxtGongji") || isInWindow("mSuper2"));
    for (const char* button : {"mLeftTipBtn", "mRightTipBtn", "mBtnSkill"})
        finger.tap(button);
    photograph("panels");
    EXPECT_TRUE(isInWindow("mTxtGongji") && isInWindow("mSuper2"));
    EXPECT_EQ(caption("mTxtGongji"), "120-150");

    finger.tap("mTxtGongji"); // the right one, which lies on top
    begin(FIGHT_TYPE_FUBEN);
    run(1);
    EXPECT_TRUE(isInWindow("mRightTipBtn") && isInWindow("mSuper2") && isInWindow("mTxtGongji"));
    EXPECT_FALSE(isInWindow("mLeftTipBtn"));
}

TEST_F(InBattle, ThePauseTakesEveryTouchAndTheSkipOnlyItsOwn)
{
    begin(FIGHT_TYPE_FUBEN);
    screens->showSkip([this] { controls.note("cut short"); });
    screens->showResume();
    screens->showResume();
    photograph("pause");
    for (const char* button : {"mBtnAuto", "mBtnSkip", "onResumeBattle"})
        finger.tap(button);
    EXPECT_THAT(takeCalls(), ElementsAre("resume"));

    screens->hideResume();
    finger.tap("mBtnAuto");
    finger.tap("mBtnSkip");
    EXPECT_THAT(takeCalls(), ElementsAre("auto true", "cut short"));
    EXPECT_FALSE(shows("mBtnSkip"));
}

TEST_F(InBattle, ALongPressOnTheLeftHeadSwitchesTheTrace)
{
    begin(FIGHT_TYPE_FUBEN);
    finger.hold("mLeftHead", 4);
    EXPECT_FALSE(debugPrintEnabled());
    finger.hold("mLeftHead", 5.1);
    EXPECT_TRUE(debugPrintEnabled());
    enablePrint(false);
}

} // namespace
