/*
 * Turns guests into named accounts by user name, phone or e-mail address, and adds a phone and an
 * address to accounts that already have a name. A test starts as a player, opens one of the
 * binding screens, and checks the stored name, the token and what the screen shows as bound.
 * LostAnswer sends the binding through a relay that withholds the reply, so service and client
 * disagree until one of its three tests brings them together. Codes are read from a file in the
 * server's data folder.
 */
#include "auth/logic/texts.h"
#include "base/files.h"
#include "login_test.h"
#include "support/peers/relay.h"

namespace {

using namespace auth::text;

constexpr int kWrongCode = 423;
constexpr std::string_view kPhone = "66812345678";
constexpr std::string_view kAddress = "mali@example.org";

class Binding : public LoginTest {
protected:
    void bindName()
    {
        tap("mBtnBind");
        fillNameForm("Mali");
        tap("loginbangding/onBind");
        waitUntil([&] { return !isOpen("loginbindUI"); });
    }

    void enterWorld()
    {
        tap("mBtnEnterGame");
        waitUntil([&] { return isInWorld(); });
        play("wait 1");
    }

    // Asks for the code, and reads it where the server leaves what it would send.
    std::string codeFor(std::string_view phone)
    {
        fill("mTextPhone", phone);
        tap("mGetPhoneMsg");
        settle();
        // The file starts with the number, followed by one separator and the six characters of the
        // code. For the 11 digits of kPhone the code starts at offset 12.
        return readFile(server.dataFolder() / "sms.txt").value().substr(phone.size() + 1, 6);
    }
};

TEST_F(Binding, AUserNameKeepsTheGuestsRole)
{
    launchAsPlayer("มะลิ");
    const std::string token = client().clientRole.getToken();
    launchToSelection();
    // The start asks the guest about binding, and confirming leads straight to the form.
    tap("mBtnConfirm");
    fillNameForm(" mali");
    tap("loginbangding/onBind");
    letHintPass(kNameStart);
    picture("login_bind_name");
    tap("onCancelClick");
    tap("mBtnBind");
    // Cancelling keeps what was typed, even an entry that was refused.
    EXPECT_EQ(typedIn("mPass"), " mali");
    play("press back");

    bindName();
    EXPECT_TRUE(showsText(kBound));
    EXPECT_EQ(captionOf("mLbPassport"), "mali");
    EXPECT_FALSE(shows("mBtnBind"));
    // The token stays the same, so the guest's role, with its name, is found again in the world.
    EXPECT_EQ(client().clientRole.getToken(), token);
    enterWorld();
    EXPECT_EQ(client().clientRole.getSelf().getName(), "มะลิ");
}

class LostAnswer : public Binding {
protected:
    // The account service gives a guest the name "mali", and its answer is lost.
    void bindInVain()
    {
        launchAsPlayer();
        tap("mBtnBind");
        fillNameForm("mali");
        // A reference into the live settings: the binding goes to the relay's port, and the real
        // address is put back before returning, so later requests reach the service directly.
        std::string& address = client().authModule.downloads().scon().accountAddress;
        const std::string real =
            std::exchange(address, "http://127.0.0.1:" + std::to_string(relay.port()));
        // The allowance towards the client is set to 0 again at each poll, so no byte of the reply
        // gets through, while the request still reaches the service.
        alsoPoll = [this] {
            relay.toClient.bytesLeft = 0;
            relay.poll();
        };
        tap("loginbangding/onBind");
        letHintPass(kNetworkFailure);
        // The client still takes itself for a guest, although the service has already given the
        // name.
        EXPECT_EQ(stored(), kGuest);
        address = real;
    }

    // Base classes are constructed before members, so the server exists when its port is read
    // here.
    Relay relay{server.httpPort()};
};

TEST_F(LostAnswer, TheSameBindingSucceedsWhenItIsAskedForAgain)
{
    bindInVain();
    // The form still holds the same name and password. The service counts the repeat as a success
    // and does not report the name as taken.
    tap("loginbangding/onBind");
    waitForText(kBound);
    EXPECT_EQ(captionOf("mLbPassport"), "mali");
    EXPECT_FALSE(isOpen("loginbindUI") || shows("mBtnBind"));
    enterWorld();
}

TEST_F(LostAnswer, AnotherBindingIsToldOfTheFirst)
{
    bindInVain();
    // The service keeps the first name, so the title shows "mali" and not the newly typed "chaba".
    fillNameForm("chaba", "sun12345", "sun12345");
    tap("loginbangding/onBind");
    waitForText(kAlreadyBound);
    picture("login_bound_before");
    EXPECT_EQ(captionOf("mLbPassport"), "mali");
    EXPECT_FALSE(isOpen("loginbindUI") || shows("mBtnBind"));
    enterWorld();
}

TEST_F(LostAnswer, TheNextStartLearnsTheName)
{
    bindInVain();
    launchToSelection();
    picture("login_learned_name");
    EXPECT_EQ(captionOf("mLbPassport"), "mali");
    EXPECT_FALSE(shows("mBtnBind") || shows("mBtnConfirm"));
    enterWorld();
}

TEST_F(Binding, AGuestsPhoneNeedsItsCodeWhichComesOnceInTenSeconds)
{
    launchAsPlayer();
    enterWorld();
    call("bindPassUI", "init");
    picture("login_bind_phone");
    fill("mTextPhone", "0812345678");
    tap("mGetPhoneMsg");
    letHintPass(kBadPhoneNumber);
    // The reference is used only as long as bindPassUI stays open.
    auto& getCode = node<engine::Control>("mGetPhoneMsg");
    // A refused number starts no waiting time, so it can be corrected at once.
    EXPECT_TRUE(getCode.isEnabled());

    const std::string code = codeFor(kPhone);
    // Nine seconds are still too few; the tenth releases the button.
    play("wait 9");
    EXPECT_FALSE(getCode.isEnabled());
    play("wait 1");
    EXPECT_TRUE(getCode.isEnabled());
    // The error answers a request made on this screen and is therefore shown. The same message
    // after the screen has closed shows nothing.
    receive(gate::SendSmsCodeRe{.code = gate::SSCR_NetErr});
    letHintPass(kNetworkFailure);

    fillPassword("mTextPhonePassword", "moon1234");
    fillPassword("mTextPhoneConfirmPassword", "moon1234");
    fill("mTextPhoneMsg", "x");
    tap("onBindPhone");
    waitForText(kWrongCode);
    // A wrong code leaves the form and its passwords as they are, so only the code is typed again.
    fill("mTextPhoneMsg", code);
    tap("onBindPhone");
    waitForText(kBound);
    EXPECT_FALSE(isOpen("bindPassUI"));
    EXPECT_EQ(stored(), kPhone);

    receive(gate::SendSmsCodeRe{.code = gate::SSCR_NetErr});
    EXPECT_FALSE(showsText(kNetworkFailure)) << "nobody has asked";

    // An account that is named by its number is a formal one, and can have an address too.
    tap("mBtnAccount");
    tap("mBtnEmailBind");
    fill("mTextEmail", kAddress);
    tap("onSendEmail");
    waitUntil([&] { return stored() == kAddress; });
}

TEST_F(Binding, AGuestsAddressBecomesItsName)
{
    launchAsPlayer();
    enterWorld();
    call("bindPassUI", "init");
    tap("mBtnEmailBind");
    picture("login_bind_email");
    fill("mTextEmail", "mali");
    tap("onSendEmail");
    waitForText(kBadEmailAddress);

    fill("mTextEmail", kAddress);
    fillPassword("mTextEmailPassword", "moon1234");
    fillPassword("mTextEmailConfirmPassword", "moon1234");
    tap("onSendEmail");
    letHintPass(kBound);
    EXPECT_TRUE(captionOf("mLbHaveBind").ends_with(kAddress));
    EXPECT_FALSE(shows("mNodeEmail"));
    EXPECT_EQ(stored(), kAddress);
    picture("login_bound_email");
    // The address is bound but the phone is not, so its half of the screen still offers the
    // fields.
    tap("mBtnPhoneBind");
    EXPECT_TRUE(shows("mNodePhone") && !shows("mLbHaveBind"));

    // Another run learns it from the service, when the built screen is shown again.
    launchToSelection();
    enterWorld();
    call("bindPassUI", "init");
    call("bindPassUI", "show", true);
    tap("mBtnEmailBind");
    EXPECT_TRUE(captionOf("mLbHaveBind").ends_with(kAddress));
}

TEST_F(Binding, AFormalAccountAddsPhoneAndAddressAndShowsWhatItHas)
{
    launchAsPlayer();
    call("formalBindPassUI", "init");
    tap("mBtnEmailBind");
    // The address field is empty, which would bring up kBadEmailAddress for a named account.
    tap("onSendEmail");
    EXPECT_FALSE(showsText(kBadEmailAddress)) << "a guest's account is not asked at all";
    tap("zhbangding2/onClose");

    bindName();
    enterWorld();
    call("formalBindPassUI", "init");
    tap("zhbangding2/onBind");
    waitUntil([&] { return shows("hint"); });
    // With no number typed, the hint repeats the text that the empty field itself shows.
    EXPECT_EQ(captionOf("hint/mText"), captionOf("mTextPhone"));
    fill("mTextPhoneMsg", codeFor(kPhone));
    tap("zhbangding2/onBind");
    letHintPass(kBound);
    EXPECT_TRUE(shows("mLbHaveBind") && !shows("mNodePhone"));
    picture("login_bound_phone");

    tap("mBtnEmailBind");
    fill("mTextEmail", kAddress);
    play("press return");
    waitForText(kBound);
    // The address takes over as the stored name, although the phone was bound before it.
    EXPECT_EQ(stored(), kAddress);
    tap("zhbangding2/onClose");

    call("formalBindPassUI", "init");
    // The screen opens with the fields and changes to the bound number only when the service's
    // answer is in, hence the wait.
    EXPECT_TRUE(shows("mNodePhone"));
    waitFor("mLbHaveBind");
    tap("mBtnEmailBind");
    EXPECT_TRUE(captionOf("mLabelEmail").ends_with(kAddress));
    tap("mBtnPhoneBind");
    // Both halves share the label mLbHaveBind, so the page is told apart by mLabelEmail being
    // hidden.
    EXPECT_TRUE(shows("mLbHaveBind") && !shows("mLabelEmail"));
}

} // namespace
