/*
 * Takes accounts through registration, login, switching and guest play on the title screens,
 * against a test server that can be stopped and started. A test launches to the selection, fills a
 * form, taps, and waits for a hint, an alert or the closing of a panel. The outcome is then read
 * from the stored account, the token or the name on the title. Launching again within a test
 * stands for the next start of the game, so what was stored before shapes what comes up.
 */
#include "auth/logic/texts.h"
#include "auth/ui/login_ui.h"
#include "login_test.h"

namespace {

using namespace auth::text;

constexpr int kNameTaken = 443;

class Account : public LoginTest {
protected:
    auth::AuthLogic& logic() { return client().authModule.authLogic(); }

    void logInAs(std::string_view name, std::string_view password)
    {
        fill("mEditName", name);
        fillPassword("mEditPassword", password);
        tap("onConfirmClick");
    }

    // Works on the switch panel, whose fields differ from those of the login panel. The question
    // kAskOtherAccount belongs to the step, so this suits only a state in which the client asks
    // it.
    void switchTo(std::string_view name, std::string_view password)
    {
        fill("mPassport", name);
        fillPassword("mPassword", password);
        tap("onConfirmClick");
        waitForText(kAskOtherAccount);
        tap("mBtnConfirm");
    }
};

TEST_F(Account, IsRegisteredByNameAndKnownAtTheNextStart)
{
    prepareAccount("silverfox");
    launchToSelection();
    tap("onRegister");
    EXPECT_TRUE(node<engine::EditBox>("mPass").isEditing());
    // The third name differs from the prepared "silverfox" only in its capitals and still counts
    // as taken.
    const std::tuple<const char*, const char*, int> refused[] = {
        {"moonrider", "moon4321", kPasswordsDiffer},
        {"88rider", "moon1234", kNameStart},
        {"SilverFox", "moon1234", kNameTaken},
    };
    for (const auto& [name, confirmation, hint] : refused) {
        fillNameForm(name, "moon1234", confirmation);
        tap("onRegConfirmClick");
        letHintPass(hint);
        EXPECT_TRUE(node<engine::EditBox>("mPass").isEditing());
    }
    picture("login_register");

    server.stop();
    // The form still holds the last refused entry, and with the server down it gets an alert
    // instead of a hint. The two passwords agree by now, so after the restart only the name has to
    // be changed.
    tap("onRegConfirmClick");
    waitForText(kNetworkFailure);
    tap("mBtnConfirm");
    server.start();

    // The keyboard alone leads through the form.
    fill("mPass", " MoonRider88 ");
    // Name, password and confirmation form a ring. Shift and tab lead from the name back to the
    // confirmation. Two tabs then go by way of the name to the password, and return moves on to
    // the confirmation, where a second return sends the form.
    client().director.input().setShiftHeld(true);
    play("press tab");
    EXPECT_TRUE(node<engine::EditBox>("mPassWordConfirm").isEditing());
    // Shift has to be let go, or the next tabs would run backwards.
    client().director.input().setShiftHeld(false);
    play("press tab\npress tab\npress return");
    EXPECT_TRUE(node<engine::EditBox>("mPassWordConfirm").isEditing());
    play("press return");
    waitForText(kRegistered);
    EXPECT_FALSE(isOpen("loginUI") || shows("mBtnBind"));
    // The name was typed with spaces around it and with capitals; it is kept trimmed and in lower
    // case.
    EXPECT_EQ(captionOf("mLbPassport"), "moonrider88");

    // A second registration that is given up leads back to the first.
    tap("mBtnChangePass");
    tap("onRegisterClick");
    tap("onRegCancelClick");
    EXPECT_FALSE(isOpen("loginUI"));
    tap("mBtnEnterGame");
    waitForLogin();

    launchToSelection();
    EXPECT_EQ(captionOf("mLbPassport"), "moonrider88");
    EXPECT_FALSE(shows("mBtnBind") || shows("mBtnConfirm") || isOpen("changePassUI"));
    tap("mBtnChangePass");
    tap("onRegisterClick");
    waitFor("mBtnConfirm");
    EXPECT_FALSE(showsText(kAskRegister)) << "a named account is not warned of losing a guest's";
    tap("mBtnCancel");
    tap("mBtnEnterGame");
    waitForLogin();
}

TEST_F(Account, AWrongPasswordGetsAHintAndAnotherTryInPlace)
{
    prepareAccount("silverfox");
    launchToSelection();
    tap("onLogin");
    // One character too few and one too many: 6 to 30 are accepted, as "moon00" with its 6 gets as
    // far as the wrong password.
    for (const std::size_t length : {5, 31}) {
        logInAs("silverfox", std::string(length, 'x'));
        letHintPass(kPasswordLength);
        // The client refuses the length by itself, so no login is under way.
        EXPECT_FALSE(client().authModule.isAuthing());
    }

    logInAs("silverfox", "moon00");
    waitForText(kWrongPassword);
    picture("login_wrong_password");
    EXPECT_EQ(typedIn("mEditPassword"), "");
    EXPECT_EQ(typedIn("mEditName"), "silverfox");
    EXPECT_FALSE(shows("mBtnConfirm"));

    logInAs(" SilverFox ", "moon1234");
    waitForLogin();
    EXPECT_FALSE(isOpen("loginUI"));
    EXPECT_EQ(stored(), "silverfox");
}

TEST_F(Account, AGuestWhoFindsNoGateIsNotMadeByTheNextLogin)
{
    prepareAccount("silverfox");
    launchToSelection();
    server.stop();
    tap("onOneKeyRegister");
    waitForText(kNetworkFailure);
    tap("mBtnConfirm");
    server.start();
    tap("onLogin");
    // The failed attempt to become a guest must leave no intent behind, or this login would end in
    // a guest instead of "silverfox".
    logInAs("silverfox", "moon1234");
    waitForLogin();
    EXPECT_EQ(stored(), "silverfox");
}

TEST_F(Account, TheTitleComesBackWithOneAlertOnly)
{
    launchAsPlayer();
    // Closing one alert must leave none on the screen, which would not hold if the return to the
    // title had queued a second.
    const auto returnWith = [&](int alert) {
        client().authModule.returnToServerSelect();
        client().loginPresenter.showAlert(alert, {});
        waitFor("mBtnEnterGame");
        settle();
        EXPECT_TRUE(showsText(alert));
        play("press return\nwait 0.5");
        EXPECT_FALSE(shows("mBtnConfirm"));
    };
    returnWith(kLoginFailed);
    // With the server down the title cannot reach it, and that failure must not add an alert of
    // its own.
    server.stop();
    returnWith(kConnectionLost);
}

TEST_F(Account, TheLoginPanelOpensAsTokenAndCallerSay)
{
    launchToSelection();
    tap("onLogin");
    fill("mEditName", "typed");
    tap("onCancelClick");
    tap("onRegister");
    tap("onRegCancelClick");
    EXPECT_TRUE(shows("mInitLoginBack"));

    call("loginUI", "hide");
    // With a token the panel has no welcome page to go back to, so cancelling the registration
    // closes it. Without one, as above, the same tap leads back to the welcome.
    client().clientRole.setToken("held");
    call("loginUI", "init");
    EXPECT_EQ(typedIn("mEditName"), "");
    call("loginUI", "init", auth::enumLoginUI::eRegister);
    tap("onRegCancelClick");
    EXPECT_FALSE(isOpen("loginUI"));

    // The panel has been closed, and the hint must appear all the same.
    receive(gate::Broken{.reason = gate::Broken_AccountError});
    EXPECT_TRUE(showsText(kWrongPassword)) << "also without a view";
}

TEST_F(Account, AVerifiedAccountClosesThePanelAndIsStored)
{
    launchToSelection();
    tap("onLogin");
    fill("mEditName", " SilverFox");
    // The message names no account, so the name comes from the field, trimmed and in lower case.
    // Further down it comes from setPassport, while the other panel is open.
    receive(gate::Broken{.reason = gate::Broken_VerifyAccountOk});
    EXPECT_FALSE(isOpen("loginUI"));
    EXPECT_EQ(captionOf("mLbPassport"), "silverfox");
    EXPECT_TRUE(logic().getIsVerifyAccountOk());

    tap("mBtnChangePass");
    logic().setPassport("moonrider");
    receive(gate::Broken{.reason = gate::Broken_VerifyAccountOk});
    EXPECT_FALSE(isOpen("changePassUI"));
    EXPECT_EQ(captionOf("mLbPassport"), "moonrider");
}

TEST_F(Account, AGuestIsAskedBeforeAnythingReplacesIt)
{
    launchAsNewGuest();
    letHintPass(kRegistered);
    // The token identifies the guest: it has to survive both refusals and to change only when the
    // new guest is confirmed.
    const std::string token = client().clientRole.getToken();
    tap("mBtnChangePass");
    EXPECT_FALSE(node<engine::Control>("mBtnChangePass").isEnabled());
    EXPECT_EQ(captionOf("mLbCurPass"), kGuest);
    EXPECT_EQ(typedIn("mPassport"), "");

    tap("onOneKeyRegister");
    waitForText(kAskNewGuest);
    picture("login_ask_new_guest");
    play("press back");
    EXPECT_TRUE(isOpen("changePassUI")) << "the question takes the key";
    waitUntil([&] { return !showsText(kAskNewGuest); });
    // Going back withdraws the request as well as the question; otherwise a later login could
    // still create a guest.
    EXPECT_FALSE(logic().isOneKeyRegister());

    tap("onRegisterClick");
    waitForText(kAskRegister);
    tap("mBtnCancel");
    EXPECT_FALSE(isOpen("changePassUI") || isOpen("loginUI"));
    EXPECT_EQ(client().clientRole.getToken(), token);

    tap("mBtnChangePass");
    tap("onOneKeyRegister");
    tap("mBtnConfirm");
    waitUntil([&] { return !isOpen("changePassUI"); });
    settle();
    EXPECT_NE(client().clientRole.getToken(), token);

    tap("mBtnChangePass");
    tap("onCurPassLogin");
    waitForLogin();
}

TEST_F(Account, TheSwitchLogsInToAnotherAccountAndNeverLeavesAnEmptyScreen)
{
    prepareAccount("silverfox");
    launchAsNewGuest();
    tap("mBtnChangePass");
    switchTo("silverfox", "moon00");
    // A refusal leaves the panel open for another try, with the password emptied.
    letHintPass(kWrongPassword);
    EXPECT_EQ(typedIn("mPassword"), "");

    // The gate's key offer has taken the selection away by now.
    tap("onRegisterClick");
    // Cancelling closes the panel with no selection behind it, so the question kBindNow has to
    // come up in its place.
    play("wait 0.5\ntap mBtnCancel");
    waitForText(kBindNow);
    tap("mBtnCancel");
    tap("mBtnChangePass");
    switchTo("silverfox  ", "moon1234");
    waitForLogin();
    EXPECT_FALSE(isOpen("changePassUI"));
    EXPECT_EQ(stored(), "silverfox");

    // Without a token the next start opens the switch panel itself, with the last name filled in
    // but not the password.
    client().clientRole.setToken("");
    launchToSelection();
    EXPECT_EQ(typedIn("mPassport"), "silverfox");
    EXPECT_EQ(typedIn("mPassword"), "");
    picture("login_account");
    tap("onRegisterClick");
    EXPECT_TRUE(shows("mRegisterBack")) << "without a token nothing can be lost";
}

TEST_F(Account, TheSeparateWelcomeLeadsToRegistrationAndToAGuest)
{
    launchToSelection();
    call("loginUI", "hide");
    call("logininitUI", "init");
    tap("onOneKeyRegister");
    waitForText(kNetworkFailure); // no line has ever been chosen
    tap("mBtnConfirm");

    tap("onRegister");
    EXPECT_FALSE(isOpen("logininitUI"));
    fillNameForm(" moonrider");
    // This form refuses the leading space that the one in loginUI trims.
    tap("onConfirmClick");
    waitForText(kNameCharacters);
    // With a line in the settings the same tap that failed before makes the guest.
    client().settings.setInteger("last_line", 2);
    tap("onCancelClick");
    tap("onOneKeyRegister");
    waitFor("mBtnBind");
    EXPECT_FALSE(isOpen("logininitUI"));
    EXPECT_EQ(client().clientRole.getLastSelectLine(), 2);

    // The login type tells registerUI where it was opened from: cancelling must not bring up the
    // welcome as it did before.
    client().clientRole.setLoginType(role::enumLoginType::uichangepass);
    call("changePassUI", "init");
    call("registerUI", "init");
    EXPECT_EQ(typedIn("mPass"), "");
    tap("onCancelClick");
    EXPECT_FALSE(isOpen("logininitUI"));
    call("registerUI", "init");
    fillNameForm("MoonRider");
    tap("onConfirmClick");
    waitUntil([&] { return !isOpen("registerUI"); });
    EXPECT_FALSE(isOpen("changePassUI") || shows("mBtnBind") || client().clientRole.hadToken());
    EXPECT_EQ(captionOf("mLbPassport"), "moonrider");
}

} // namespace
