#include "base/log.h"
#include "battle/module/fight_scene.h"
#include "cfg/campaign.h"
#include "engine/text/label.h"
#include "journey.h"
#include "protocols/fuben/messages.h"
#include "support/files/game_config.h"
#include "ui/ui_center.h"

#include <set>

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

    // Whether the open stage card shows the player's power in red.
    bool warns()
    {
        const auto inkOf = [&](std::string_view label) {
            return dynamic_cast<const engine::Label&>(*finger().find(label)).style().color;
        };
        return inkOf("mTxtOwnPower") != inkOf("stage_card/mTxtPower");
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

TEST_F(Stages, TappingOnFromTheCityStartsNoFight)
{
    enterCityAs();
    const engine::Rect city = finger().find("onFuBenClick")->worldBox();
    tap("onFuBenClick");
    settle();
    const engine::Rect map = finger().find("onNextStageClick")->worldBox();
    tap("onNextStageClick");
    settle();
    EXPECT_GT(finger().find("onFightClick")->worldBox().y, std::max(city.top(), map.top()));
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
    waitFor("ผ่านด่านที่ 2 ก่อน จึงจะเข้าด่านนี้ได้");
    EXPECT_FALSE(isOpen("stageCardUI"));
    play("wait 3");

    tap("stage10002");
    EXPECT_EQ(captionOf("stage_card/mTxtPower"), "1,954");
    EXPECT_EQ(captionOf("mTxtCost"), "5");
    EXPECT_FALSE(warns());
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
    waitFor("mTitle");
    client().authModule.returnToServerSelect(); // as when the connection stays lost
    play("until onFuBenClick 60 tapping mBtnEnterGame");
    tap("onFuBenClick");
    fight("stage10005");
    EXPECT_EQ(captionOf("mTitle/mTxtTitle"), titleOf(20003));
    keep("scene_before");
    client().net.sendProtocol(fuben::CGetStarReward{}); // its refusal is not the stage's
    tap("mBtnSkipScene");
    fightUntil("onReturn");
    play("until mTitle 20 tapping onGotItemsClose onReturn onLevelUpClose");
    EXPECT_EQ(captionOf("mTitle/mTxtTitle"), titleOf(20004));
    tap("mBtnSkipScene");

    fight("stage10005");
    EXPECT_FALSE(shows("mSpeech"));
    fightUntil("onReturn");
    play("until mBtnNext 20 tapping onReturn onLevelUpClose\nwait 1");
    EXPECT_FALSE(shows("mSpeech"));
    tap("onBack");
    tap("onFuBenClick");
    settle();
    EXPECT_FALSE(shows("mSpeech"));
}

TEST_F(Stages, TheClosingSceneWaitsForWhoEndsTheGameOverTheResult)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10001, 10004, 3);
        info.level = 60;
    });
    tap("onFuBenClick");
    fight("stage10005");
    fightUntil("onReturn");
    launchToSelection();
    tap("mBtnCancel");
    tap("mBtnEnterGame");
    waitForCity();
    tap("onFuBenClick");
    EXPECT_EQ(captionOf("mTitle/mTxtTitle"),
              client().config["cscenario"].row(20004)->text("title"));
    tap("mBtnSkipScene");
    tap("onBack");
    tap("onFuBenClick");
    settle();
    EXPECT_FALSE(shows("mSpeech"));
}

TEST_F(Stages, ASceneThatOpensSeveralStagesIsToldOnce)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10425, 10425, 3);
        pass(info, 10501, 10525, 3);
        info.level = 99;
        info.mainHeroId = 23001;
    });
    goChapter(20006);
    fight("stage10576");
    play("until mTitle 30 tapping mSpeech");
    fightUntil("back1");
    play("until stage10576 60 tapping back1 mBtnConfirm onReturn onGotItemsClose onLevelUpClose");
    tap("กลาง");
    fight("stage10577");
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
    EXPECT_TRUE(warns());
    tap("onFightClick");
    fightUntil("onTutorial");
    play("wait 3");
    keep("stage_lost");
    tap("onSkip");
    waitFor("stage10320");
    EXPECT_EQ(stateOf(10320), "open");
    EXPECT_EQ(self().getInfo().energy, 4);

    server.passTime(12);
    tap("stage10320");
    for (const auto& [energy, minutes, wait] : {std::tuple{1, "1 นาที ", 48}, {4, "", 18}}) {
        server.changeRole(self().getId(), [&](role::RoleInfo& info) { info.energy = energy; });
        tap("onFightClick");
        waitFor(fmt::format("พลังงานไม่พอ รออีก {}", minutes));
        // The client counts on by the real clock from the record that came with the refusal.
        const std::int64_t since = self().getServerTime() - self().getInfo().serverTime;
        bool tellsTheWait = false;
        for (int left = wait; left >= wait - since; --left)
            tellsTheWait |=
                shows(fmt::format("พลังงานไม่พอ รออีก {}{} วินาที จึงจะเข้าด่านนี้ได้", minutes, left));
        EXPECT_TRUE(tellsTheWait) << testing::PrintToString(finger().captions());
        keep("no_energy");
        play("wait 4");
    }
    play("wait 20"); // no time-out is left running
    tap("onClose");
    EXPECT_TRUE(client().net.hasRole());
    EXPECT_FALSE(isOpen("stageCardUI"));

    server.passTime(18);
    fight("stage10320");
    fightUntil("onTutorial");
}

TEST_F(Stages, TheCardPromisesWhatThisWinGives)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 11425, 11425, 1);
        pass(info, 11501, 11510, 1);
        info.level = 92;
        info.militaryRank = 20008; // 2 % more
        // The best card, equipment and gems, so that chance has no say.
        info.mainHeroId = 23001;
        for (int piece = 38301; piece <= 38352; ++piece)
            info.items.push_back({info.items.size() + 1, piece, 1});
        info.items.push_back({info.items.size() + 1, 80610, 3});
    });
    goChapter(20016);
    const auto digitsOf = [&](std::string_view label) {
        std::string text = captionOf(label);
        std::erase_if(text, [](char letter) { return letter < '0' || letter > '9'; });
        return text;
    };
    for (const bool isFirstWin : {true, false}) {
        tap("stage11511");
        keep(isFirstWin ? "stage_card_late" : "stage_card_passed");
        const std::string exp = digitsOf("stage_card/mTxtExp");
        const std::string money = digitsOf("stage_card/mTxtMoney");
        EXPECT_EQ(exp == "765", !isFirstWin) << exp;
        tap("onFightClick");
        fightUntil("onReturn");
        play("wait 3");
        if (isFirstWin)
            keep("stage_won_late");
        EXPECT_EQ(digitsOf("mTxtDropExp"), exp);
        EXPECT_EQ(digitsOf("mTxtDropGold"), money);
        play("until mBtnNext 30 tapping onGotItemsClose onReturn onLevelUpClose mBtnSkipScene");
        play("wait 1\ngone mSpeech 30 tapping mSpeech");
        goChapter(20016);
    }
}

TEST_F(Stages, TheTutorsWinAfterALossIsNotThePlayers)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10220, 10220, 1);
        pass(info, 10301, 10319, 1);
    });
    goChapter(20004);
    fight("stage10320");
    fightUntil("onTutorial");
    const LogCapture log;
    tap("onTutorial");
    play("until zhandouluxiang/onReturn 60 tapping onSkipBattle");
    EXPECT_EQ(client().director.sceneCount(), 2u);
    tap("onReturn");
    play("wait 2");
    EXPECT_FALSE(shows("mSpeech")); // the scene that follows a first win
    EXPECT_EQ(stateOf(10320), "open");
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(Stages, ATutorialThatComesWithTheNextTryDecidesNothing)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10220, 10220, 1);
        pass(info, 10301, 10319, 1);
    });
    goChapter(20004);
    fight("stage10320");
    fightUntil("onTutorial");
    server.setFrozen(true);
    tap("onTutorial");
    tap("onSkip");
    fight("stage10320");
    server.setFrozen(false);
    waitUntil([&] {
        const battle::FightScene* scene = client().battleModule.fightScene();
        return scene && !scene->data().isReport;
    });
    fightUntil("onTutorial");
    tap("onSkip");
    play("wait 2");
    EXPECT_FALSE(shows("mSpeech")); // the scene that follows a first win
}

TEST_F(Stages, TheMapsShowStarsLocksAndHarderKinds)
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
    EXPECT_EQ(captionOf("mTxtStars"), "16/75");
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
    for (const auto& [difficulty, stage, missing] :
         {std::tuple("ง่าย", "stage10361", "ผ่านด่านที่ 20 ก่อน"),
          {"กลาง", "stage10327", "ผ่านด่านที่ 7 ระดับง่ายก่อน"},
          {"กลาง", "stage10362", "ผ่านด่านโหด ระดับง่ายก่อน"},
          {"ยาก", "stage10363", "ผ่านด่านโหด ระดับกลางให้ได้ 2 ดาวก่อน"},
          {"ยาก", "stage10341", "ผ่านด่านที่ 1 ระดับง่ายให้ได้ 2 ดาวก่อน"}}) {
        tap(difficulty);
        tap(stage);
        waitFor(missing);
        keep(fmt::format("locked_{}", stage));
    }
    play("wait 3");

    tap("mBtnNext");
    EXPECT_EQ(stateOf(10360), "locked");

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

TEST_F(Stages, AStarRewardCountsEveryDifficultyAndIsGivenOnce)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10220, 10220, 1);
        pass(info, 10301, 10310, 3);
        pass(info, 10321, 10330, 2); // with these nightmare stages exactly 50
    });
    goChapter(20004);
    EXPECT_EQ(captionOf("mTxtStars"), "50/75");
    keep("chests");
    tap("chest3");
    tap("mBtnClose"); // only the card of what it holds

    const auto bagSize = [&] { return self().getInfo().items.size(); };
    const std::size_t before = bagSize();
    tap("chest2");
    waitFor("onGotItemsClose");
    keep("chest_opened");
    tap("onGotItemsClose");
    EXPECT_EQ(bagSize(), before + 1);
    EXPECT_TRUE(shows("chest1/due"));
    EXPECT_FALSE(shows("chest2/due"));

    int refusals = 0;
    client().net.addObserver<fuben::SResultCode>([&](const fuben::SResultCode&) { ++refusals; });
    for (const fuben::StarReward reward :
         {fuben::StarReward{20004, 1}, {20004, 2}, {20004, 3}, {20004, -1}, {22001, 0}, {7, 0}})
        client().net.sendProtocol(fuben::CGetStarReward{reward});
    waitUntil([&] { return refusals == 6; });
    EXPECT_EQ(self().getInfo().items.back().num, 20);
}

TEST_F(Stages, TheLastChestNamesItsDiamondsAndItsGold)
{
    enterCityAs([](role::RoleInfo& info) { pass(info, 10001, 10013, 3); });
    goChapter(20001);
    tap("chest3");
    waitFor("onGotItemsClose");
    keep("chest_last");
    EXPECT_TRUE(shows("เพชร x 80"));
    EXPECT_TRUE(shows("ทอง x 20,000"));
    EXPECT_EQ(self().getInfo().money, 20000);
}

TEST_F(Stages, ABiographyAndTheGoldChapterOpenWithTheirStagesOfTheStory)
{
    enterCityAs([](role::RoleInfo& info) {
        pass(info, 10312, 10312, 1);
        pass(info, 10320, 10320, 1);
        pass(info, 10401, 10414, 1);
        info.level = 100;
    });
    const auto win = [&](std::string_view stage, std::string_view goal) {
        fight(stage);
        fightUntil("onReturn");
        play(fmt::format(
            "until {} 30 tapping onGotItemsClose onReturn onLevelUpClose mBtnSkipScene", goal));
    };
    tap("onFuBenClick");
    tap("mBooks/biographies");
    keep("biography");
    win("stage16001", "stage16002");
    EXPECT_EQ(stateOf(16002), "open");

    tap("mBooks/gold");
    EXPECT_EQ(stateOf(18001), "absent");
    goChapter(20005);
    win("stage10415", "onNoticeClose");
    keep("function_open");
    tap("onNoticeClose");

    tap("mBooks/gold");
    tap("stage18001");
    keep("gold_card");
    tap("onClose");
    win("stage18001", "stage18002");
    win("stage18001", "stage18002");
    fight("stage18001");
    waitForNamed("strNoWinsLeft");
    server.passTime(24 * 3600);
    tap("onFightClick");
    fightUntil("onReturn");
}

TEST_F(Stages, WhoHasPassedEverythingCanTurnThroughEveryPage)
{
    enterCityAs([&](role::RoleInfo& info) {
        for (const cfg::Row* stage : gameConfig()["cfuben"].rows())
            pass(info, stage->id(), stage->id(), 3);
    });
    LogCapture log;
    tap("onFuBenClick");
    std::set<std::string> titles;
    for (const auto& [book, arrow] : {std::pair("mBooks/story", "mBtnPrevious"),
                                      {"mBooks/biographies", "mBtnNext"},
                                      {"mBooks/gold", "mBtnNext"}}) {
        tap(book);
        for (bool goesOn = true; goesOn;) {
            if (titles.insert(captionOf("mTxtChapter")).second)
                keep(fmt::format("land_{:02}", titles.size()));
            goesOn = dynamic_cast<engine::Control&>(*finger().find(arrow)).isEnabled();
            tap(arrow);
        }
    }
    EXPECT_EQ(titles.size(), 16u + 13 + 1);
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

TEST_F(Stages, EveryChapterLeadsFromItsMapIntoAFight)
{
    std::map<int, std::vector<int>> stagesByChapter;
    enterCityAs([&](role::RoleInfo& info) {
        info.energy = 1000;
        for (const cfg::Row* stage : gameConfig()["cfuben"].rows()) {
            pass(info, stage->id(), stage->id(), 3);
            if (const int chapter = cfg::chapterOf(gameConfig(), *stage))
                stagesByChapter[chapter].push_back(stage->id());
        }
    });
    const LogCapture log;
    int entered = 0;
    for (const auto& [chapter, stages] : stagesByChapter) {
        goChapter(chapter);
        const auto shown =
            std::ranges::find_if(stages, [&](int stage) { return stateOf(stage) == "***"; });
        if (shown == stages.end())
            continue; // the guilds' and the other kinds that have no map
        SCOPED_TRACE(*shown);
        fight(fmt::format("stage{}", *shown));
        play("until mBtnAuto 60 tapping mSpeech\nwait 3");
        keep(fmt::format("fight_in_{}", chapter));
        client().battleModule.closeBattle();
        settle();
        ++entered;
    }
    EXPECT_EQ(entered, 16 + 13 + 1);
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

} // namespace
