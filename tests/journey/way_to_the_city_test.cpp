#include "base/files.h"
#include "base/log.h"
#include "journey.h"

#include <ctime>

namespace {

class WayToTheCity : public Journey {
protected:
    void createPlayer(std::string_view lead, std::string_view name)
    {
        tap(lead);
        fill("mInputName", name);
        tap("onCreateRoleConfirm");
    }

    void declineOffers()
    {
        if (shows("mBtnCancel"))
            tap("mBtnCancel");
        if (isOpen("updateNoticeUI"))
            tap("gengxingonggao/onClose");
    }

    void expectPlayer(protocols::RoleId id, std::string_view name, int lead, int hero)
    {
        EXPECT_EQ(self().getId(), id);
        EXPECT_EQ(captionOf("main_city/mTxtName"), name);
        EXPECT_EQ(self().getInfo().playerId, lead);
        EXPECT_EQ(self().getInfo().mainHeroId, hero);
    }
};

TEST_F(WayToTheCity, AGuestPicksLineLeadNameAndHeroAndIsTheSamePlayerAfterARestart)
{
    enterAsNewGuest(addClient(), "มะลิ");
    launchAsNewGuest();
    tap("mBtnSelectedSvr");
    tap("mSvrTable/S5 ผาดาวตก");
    declineOffers();
    play("wait 2");
    tap("mBtnEnterGame");
    waitFor("mCharOne");
    keep("leads");

    // The name is taken on the other line only.
    createPlayer("mCharTwo", "มะลิ");
    keep("lead_chosen");
    waitFor("mSpeech");
    keep("guide");
    tap("mSpeech");
    EXPECT_EQ(captionOf("dialog/mTxtName"), "มะลิ") << "the lead answers the guide";
    hearTheGuide();
    tap("on2ndClick");
    tap("onStartJourney");
    hearTheGuide();
    waitUntil([&] { return client().loginPresenter.isFightRunning(); });
    keep("show_fight");
    playTheGuideFight();
    play("wait 1");
    keep("city");
    EXPECT_EQ(client().clientRole.getFirstSelectCoat(), 20002);
    const protocols::RoleId id = self().getId();

    launchToSelection();
    declineOffers();
    tap("mBtnEnterGame");
    waitForCity();
    EXPECT_EQ(client().clientRole.getLastSelectLine(), 5);
    expectPlayer(id, "มะลิ", 70002, 20002);
    tap("onFuBenClick");
    waitFor("mSpeech"); // the guide explains the map, however late the first visit
}

TEST_F(WayToTheCity, AnAccountByNameGetsPastATakenNameAWrongPasswordAndADeadGate)
{
    enterAsNewGuest(addClient(), "มะลิ");
    launchToSelection();
    tap("onRegister");
    fill("mPass", "somchai");
    fill("mPassWord", "moonlight");
    fill("mPassWordConfirm", "moonlight");
    tap("onRegConfirmClick");
    waitUntil([&] { return !isOpen("loginUI"); });
    settle();
    if (shows("mBtnEnterGame"))
        tap("mBtnEnterGame");

    createPlayer("mCharThree", "มะลิ");
    waitForText(40141);
    keep("name_taken");
    EXPECT_EQ(client().director.input().textFocus(), nullptr) << "the keyboard covers the answer";
    fill("mInputName", "ชบา");
    tap("onCreateRoleConfirm");
    hearTheGuide();
    setOutWith("on4thClick");
    const protocols::RoleId id = self().getId();

    launchToSelection();
    server.stop();
    tap("mBtnEnterGame");
    waitForText(404);
    keep("dead_gate");
    server.start();
    tap("mBtnConfirm");
    tap("mBtnEnterGame");
    waitForCity();
    expectPlayer(id, "ชบา", 70003, 20004);

    // Another device.
    std::filesystem::remove(options.dataFolder / "settings");
    launchToSelection();
    tap("onLogin");
    fill("mEditName", "somchai");
    fill("mEditPassword", "sunlight");
    tap("onConfirmClick");
    waitForText(405);
    keep("wrong_password");
    fill("mEditPassword", "moonlight");
    tap("onConfirmClick");
    waitForCity();
    expectPlayer(id, "ชบา", 70003, 20004);

    tap("mBtnAccount");
    EXPECT_TRUE(isOpen("formalBindPassUI"));
}

TEST_F(WayToTheCity, WhoLeavesBeforeChoosingAHeroComesBackToTheHeroes)
{
    launchToLeads();
    createPlayer("mCharOne", "มะลิ");
    waitFor("mSpeech");

    launchToSelection();
    declineOffers();
    tap("mBtnEnterGame");
    tap("on5thClick");
    tap("onStartJourney");
    EXPECT_EQ(captionOf("dialog/mTxtName"), "มะลิ");
    playTheGuideFight();
    EXPECT_EQ(self().getInfo().mainHeroId, 20005);
}

TEST_F(WayToTheCity, FromEnterToTheCityTakesUnderASecondOfFrames)
{
    launchAsPlayer();
    settle();
    int frames = 0;
    alsoPoll = [&] { ++frames; };
    finger().tap("mBtnEnterGame");
    waitForCity();
    EXPECT_LT(frames * client().director.frameInterval(), 1);
}

TEST_F(WayToTheCity, AfterAKilledServerThePlayerIsBackWhereTheyStoodAndFightsOn)
{
    enterCityAs();
    tap("onFuBenClick");
    server.stop();
    waitForText(472);
    play("wait 1\npicture journey/connection_lost\nwait 3");
    server.start();
    waitUntil([&] { return isInWorld() && client().net.hasRole(); });

    tap("stage10001");
    tap("onFightClick");
    fightUntil("onReplay");
}

TEST_F(WayToTheCity, TheScriptOfAStartWithoutDisplayEndsThereWithoutAComplaint)
{
    LogCapture log;
    launch();
    play(readFile(NIMBREL_SOURCE_DIR "/res/scripts/start.finger").value());
    EXPECT_TRUE(isInWorld());
    EXPECT_EQ(log.problems(), std::vector<std::string>());
}

} // namespace
