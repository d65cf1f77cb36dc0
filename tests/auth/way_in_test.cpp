/*
 * Follows a player from the title picture towards the world and disturbs the way at many points:
 * slow or missing servers, a silent gate, a refused token, a broken map and another client
 * version. The tests drive the real screens by taps and check where the player ends up: in the
 * world, at the selection or at the account panel. Several launch the game twice, since what the
 * first run stored decides what the second one shows.
 */
#include "auth/logic/texts.h"
#include "auth/ui/select_svr_ui.h"
#include "base/files.h"
#include "base/log.h"
#include "login_test.h"
#include "support/peers/canned_http.h"
#include "ui/alert.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"

namespace {

using namespace auth::text;

class WayIn : public LoginTest {
protected:
    using LoginTest::LoginTest;

    // A reference into the running game's configuration, through which a test can point the game
    // at another server.
    auth::ServerConfig& scon() { return client().authModule.downloads().scon(); }

    // The moon gate shines in the middle of the title picture.
    bool showsTheGate()
    {
        const engine::Image image = client().director.picture();
        // Multiplies before dividing, as 55 / 100 alone is 0 in whole numbers. In a picture 640
        // high the row is 352.
        return image.colorAt(image.width / 2, image.height * 55 / 100).r > 60;
    }
};

TEST_F(WayIn, TheIntroHoldsEveryTouchAndEndsInTheNewsAndTheWelcome)
{
    launch();
    EXPECT_TRUE(showsTheGate());
    EXPECT_EQ(client().frame.audioWrapper.music(), ui::constants::Musics::login);
    // The tap comes while the intro still runs, and must open nothing.
    play("wait 0.6\npicture login_intro\ntap mBtnChangePass");
    EXPECT_FALSE(shows("mBtnEnterGame") || shows("mBtnSelectedSvr") || isOpen("changePassUI"));

    waitFor("ประตูจันทร์เปิดแล้ว!");
    picture("login_news");
    // Taps the button's place and not the button by name, because the news covers it.
    finger().tap(node<engine::Node>("onLogin").toWorldSpace({20, 40}));
    EXPECT_FALSE(shows("mLoginBack")) << "the news lies over it";
    tap("onClose");
    picture("login_welcome");

    launch();
    waitFor("mInitLoginBack");
    settle();
    EXPECT_FALSE(isOpen("updateNoticeUI")) << "it has been read";
}

TEST_F(WayIn, AGuestIsMadeWithOneTapAndIsOfferedANameAtTheNextStart)
{
    launchAsNewGuest();
    EXPECT_FALSE(isOpen("loginUI"));
    EXPECT_EQ(captionOf("mLbPassport"), kGuest);
    letHintPass(kRegistered);
    picture("login_servers");

    // The second start finds the guest of the first and offers to bind it. Cancelling must still
    // let the guest in.
    launchToSelection();
    EXPECT_TRUE(showsText(kBindNow) && shows("mBtnBind"));
    picture("login_offer_to_bind");
    tap("mBtnCancel");
    tap("mBtnEnterGame");
    waitForLogin();
    EXPECT_FALSE(isOpen("selectSvrUI"));
    EXPECT_EQ(client().settings.getInteger("curVersion"), gate::kVersion);
}

TEST_F(WayIn, ImpatientTapsOnASlowConnectionStartNothingOver)
{
    launchToSelection();
    const engine::Vec2 button = node<engine::Node>("onOneKeyRegister").toWorldSpace({30, 30});
    int connections = 0;
    // A connection begins with a challenge from the gate, so counting these counts the
    // connections.
    client().net.addObserver<gate::Challenge>([&](const auto&) { ++connections; });
    // Whatever reaches the server is answered up to two seconds later.
    double answered = client().director.time();
    alsoPoll = [&] {
        // The server is polled once in two seconds: after an answer at 10 it stays frozen until
        // 12. The taps below, half a second apart, fall into these silences.
        const bool isDue = client().director.time() >= answered + 2;
        if (isDue)
            answered = client().director.time();
        server.setFrozen(!isDue);
    };
    for (int tap = 0; tap < 40 && isOpen("loginUI"); ++tap) {
        finger().tap(button);
        finger().wait(0.5);
    }
    EXPECT_FALSE(isOpen("loginUI"));
    EXPECT_TRUE(client().clientRole.hadToken());
    EXPECT_EQ(connections, 1);
}

TEST_F(WayIn, AnswersThatComeLateStayOutOfTheCity)
{
    launchAsPlayer();
    CannedHttp slow;
    alsoPoll = [&] { slow.poll(); };
    for (const int status : {200, 500}) {
        launch();
        // A new service for each round, so the requests counted below belong to this round only.
        // The launch comes first because the address is written into the running game's
        // configuration.
        slow = {};
        scon().accountAddress = scon().broadcastAddress = slow.address();
        waitFor("mBtnEnterGame");
        finger().wait(1);
        finger().tap("mBtnEnterGame");
        waitUntil([&] { return isInWorld(); });

        // The answer is held back until the player is in the world, so news or an alert would now
        // appear in the wrong place.
        slow.answerWith(status, R"({"noticelist": [{"id": 9, "type": 2, "content": "ข่าว"}]})");
        settle();
        EXPECT_EQ(slow.requests.size(), 2u);
        EXPECT_FALSE(isOpen("updateNoticeUI") || client().frame.alert.isShowing()) << status;
    }
}

TEST_F(WayIn, AReturningPlayerIsInTheWorldWithinASecondAndNeverInTheDark)
{
    launchAsPlayer("มะลิ");
    tap("mBtnEnterGame");
    const double pressed = client().director.time();
    waitUntil([&] { return !isOpen("selectSvrUI"); });
    EXPECT_TRUE(showsTheGate());
    play("picture login_through_the_gate");
    waitUntil([&] { return isInWorld(); });
    EXPECT_LT(client().director.time() - pressed, 1);
    EXPECT_EQ(client().clientRole.getSelf().getName(), "มะลิ");

    play("wait 0.6");
    EXPECT_FALSE(shows("mBackground")) << "the title picture has gone";
}

TEST_F(WayIn, AMissingServerGetsOneSentenceAndAnotherTry)
{
    launchAsNewGuest();
    server.stop();
    launch();
    waitForText(kNetworkFailure);
    picture("login_no_server");
    tap("mBtnConfirm");

    // The activity control cannot be had either, which stops nothing.
    tap("mBtnEnterGame");
    waitForText(kNetworkFailure);
    tap("mBtnConfirm");
    settle();
    // One failure brings one message, so none may follow the one just closed.
    EXPECT_FALSE(shows("mBtnConfirm"));
    EXPECT_EQ(node<engine::Node>("foot").alpha(), 1);
    EXPECT_EQ(stored(), kGuest);

    server.start();
    tap("mBtnEnterGame");
    waitForLogin();
}

TEST_F(WayIn, AGateThatNeverSpeaksOrHangsUpBringsTheSelectionBack)
{
    launchAsNewGuest();
    // A copy, since the port of this entry is overwritten below and put back later.
    const auth::GateAddress real = scon().serverlist[0].gate[0];
    // The system completes a connection to a listening socket even if nobody accepts it, so the
    // game connects and then hears nothing.
    const Socket mute = Socket::listen();
    scon().serverlist[0].gate[0].port = mute.port();
    tap("mBtnEnterGame");
    play("wait 2\npicture login_waiting");
    EXPECT_TRUE(client().frame.loadingUI.isEnabled());
    waitForText(kLoginFailed);
    tap("mBtnConfirm");

    scon().serverlist[0].gate[0] = real;
    tap("mBtnEnterGame");
    waitUntil([&] { return !isOpen("selectSvrUI"); });
    // The second way to fail: the gate hangs up after the selection has closed. It runs again
    // before the confirmation, so that the next try can succeed.
    server.stop();
    waitForText(kLoginFailed);
    server.start();
    tap("mBtnConfirm");
    waitForText(kBindNow);
    tap("mBtnCancel");
    tap("mBtnEnterGame");
    waitForLogin();
}

TEST_F(WayIn, ATokenThatTheGateRefusesLeadsToTheAccountPanel)
{
    launchAsNewGuest();
    // The gate never issued this token. After the refusal the role has nothing left to log in
    // with, which the second half of the test relies on.
    client().clientRole.setToken("forgotten");
    tap("mBtnEnterGame");
    waitForText(kLoginFailed);
    tap("mBtnConfirm");
    waitFor("onCurPassLogin");

    // With neither token nor password, the way in leads there too.
    play("press back");
    tap("mBtnEnterGame");
    waitFor("onCurPassLogin");
    EXPECT_EQ(typedIn("mPassport"), "");

    // Nor can the panel play on. It asks for an account instead of trying in vain.
    tap("onCurPassLogin");
    waitForText(kLoginExpired);
    EXPECT_TRUE(node<engine::EditBox>("mPassport").isEditing());
}

TEST_F(WayIn, WithoutItsMapTheScreenIsReadyAtOnce)
{
    const TempFolder broken;
    ASSERT_TRUE(writePrivateFile(broken.path() / "effect/map/map_login.map", "<map"));
    // Put in front, so that the broken map is found before the real one.
    options.resourceFolders.insert(options.resourceFolders.begin(), broken.path());
    const LogCapture log;
    launch();
    EXPECT_TRUE(shows("mBtnEnterGame") && isOpen("loginUI") && showsTheGate());
    EXPECT_FALSE(client().frame.loadingUI.isEnabled());
}

TEST_F(WayIn, AFreshMapReplacesTheOldOneAndEndsNoSecondIntro)
{
    launchToSelection();
    call("loginUI", "hide");
    auto& screen = dynamic_cast<auth::SelectSvrUI&>(*client().frame.center.getZelf("selectSvrUI"));
    const std::size_t layers = node<engine::Node>("mBackground").children().size();
    // Builds the background again under an open selection. The same number of layers shows that
    // the old map was removed, and the closed login panel that no second intro has ended.
    screen.createBg();
    play("wait 2");
    EXPECT_EQ(node<engine::Node>("mBackground").children().size(), layers);
    EXPECT_FALSE(isOpen("loginUI"));
    EXPECT_EQ(screen.selectLine().value().port, server.gatePort());
}

TEST_F(WayIn, ControlsKeepToTheEdgesOfEveryWindow)
{
    launchAsNewGuest();
    letHintPass(kRegistered);
    for (const auto& [name, width, height] :
         {std::tuple{"wide", 1900, 768}, std::tuple{"tall", 1136, 868}}) {
        client().director.windowResized(width, height);
        // Read back after the resize and used for the limits below in place of the size that was
        // asked for.
        const engine::Size window = client().director.windowSize();
        picture(std::string("login_servers_") + name);
        EXPECT_LT(node<engine::Node>("mAccountPlate").worldBox().x, 20);
        EXPECT_LT(node<engine::Node>("mBtnEnterGame").worldBox().y, 20);
        EXPECT_GT(node<engine::Node>("mBtnChangePass").worldBox().right(), window.width - 20);

        tap("mBtnChangePass");
        picture(std::string("login_account_") + name);
        EXPECT_GT(node<engine::Node>("mPassword").worldBox().y, window.height / 2)
            << "a keyboard takes the lower half";
        play("press back\nwait 1");
    }
}

class OldClient : public WayIn {
protected:
    // One above the gate's version, so the two differ whatever that number is.
    OldClient() : WayIn({.clientVersion = gate::kVersion + 1}) {}
};

TEST_F(OldClient, IsToldToUpdateAndGetsTheSelectionBack)
{
    launch();
    // Without a token the way in would open the account panel before the gate could compare
    // versions.
    client().clientRole.setToken("any");
    waitFor("gengxingonggao");
    tap("onClose");
    tap("mBtnEnterGame");
    waitForText(kOtherVersion);
    play("wait 0.3\ntap mBtnConfirm");
    waitFor("mBtnEnterGame");
}

} // namespace
