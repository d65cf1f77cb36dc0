/*
 * Puts a guest account through seven accidents, such as a dead gate, a silent one, a cut settings
 * file and an impatient second tap. Each accident is a method of one fixture; a table names them,
 * and a single parameterized test runs the row its index picks. The checks differ with the harm:
 * some compare the token held before and after, some enter the world and look for the same
 * character, others look at what was stored or shown.
 */
#include "auth/logic/texts.h"
#include "base/files.h"
#include "login_test.h"
#include "ui/alert.h"

namespace {

using namespace auth::text;

// The token is a guest's only key to the account. Each case is an accident that must not cost it.
class GuestSafety : public LoginTest, public testing::WithParamInterface<std::size_t> {
public:
    // Public, as the accidents are, because the table after the class takes the addresses of the
    // methods.
    struct Accident {
        const char* name;
        void (GuestSafety::*happen)();
    };

    void anEmptyNameIsConfirmed()
    {
        launchAsPlayer("มะลิ");
        const std::string token = heldToken();
        tap("mBtnChangePass");
        switchTo("", "moon1234");
        waitForText(kFillEveryField);

        // And should the gate ever call a typed password an invalid token:
        client().authModule.authLogic().setPassword("moon1234");
        client().authModule.connect(client().clientRole.getLastSelectLine(), [](bool) {});
        // The token is compared only after the gate has given a reason for the break; any earlier,
        // the check would prove nothing.
        waitUntil([&] { return client().clientRole.getBrokenReason() != gate::BrokenReasonNone; });
        EXPECT_EQ(heldToken(), token);
    }

    void aSwitchFailsOnADeadGate()
    {
        prepareAccount("silverfox");
        launchAsPlayer("มะลิ");
        tap("mBtnChangePass");
        // The gate dies after the panel has opened and before the switch is confirmed, so the
        // failure falls in the middle of the change.
        server.stop();
        switchTo("silverfox", "moon1234");
        waitForText(kNetworkFailure);
        tap("mBtnConfirm");
        server.start();
        tap("onCurPassLogin");
        expectInTheWorldAs("มะลิ");
    }

    void thePanelIsClosedDuringTheKeyExchange()
    {
        launchAsPlayer("มะลิ");
        tap("mBtnChangePass");
        client().authModule.connect(client().clientRole.getLastSelectLine(), [](bool) {});
        waitUntil([&] { return !isOpen("selectSvrUI"); });
        // The selection has closed and the world has not opened yet, so the back key lands while
        // the connection is being made.
        client().director.input().keyPressed(engine::KeyCode::KEY_BACK);
        waitFor("mBtnEnterGame");
        settle();
        ASSERT_FALSE(isOpen("mainUI"));
        tap("mBtnEnterGame");
        expectInTheWorldAs("มะลิ");
    }

    void playNowMeetsAMuteGate()
    {
        prepareAccount("silverfox");
        launchToSelection();
        settle();
        // A server that is not polled takes the connection and says nothing.
        server.setFrozen(true);
        tap("onOneKeyRegister");
        waitUntil([&] { return client().native.isConnected(); });
        tap("onLogin");
        fill("mEditName", "silverfox");
        fillPassword("mEditPassword", "moon1234");
        tap("onConfirmClick");
        // From here the gate can answer the guest's request as well as the login. The later choice
        // must win, so the stored name is silverfox.
        server.setFrozen(false);
        waitUntil([&] { return client().clientRole.hadToken(); });
        settle();
        EXPECT_EQ(stored(), "silverfox");
    }

    void theQuestionMeetsASecondTapOrEnter()
    {
        launchAsPlayer("มะลิ");
        const std::string token = heldToken();
        // Asks, waits and asks again. The question must still stand afterwards, so the second tap
        // may neither answer nor dismiss it.
        const auto twice = [&](const std::function<void()>& ask, double pause) {
            ask();
            finger().wait(pause);
            ask();
            EXPECT_TRUE(client().frame.alert.isShowing());
            tap("mBtnCancel");
        };
        for (const std::string way : {"onOneKeyRegister", "onRegisterClick", "onConfirmClick"})
            for (const double pause : {0.1, 0.8}) {
                SCOPED_TRACE(way);
                if (!isOpen("changePassUI"))
                    tap("mBtnChangePass");
                settle();
                // The place is found once, while the button lies free. The second tap then lands
                // on the same spot, whatever covers it by then.
                const engine::Vec2 place = finger().find(way)->worldBox().centre();
                twice([&] { finger().tap(place); }, pause);
            }
        fill("mPassport", "silverfox");
        fill("mPassword", "moon1234");
        twice([&] { finger().press(engine::KeyCode::KEY_RETURN); }, 0.1);
        EXPECT_EQ(heldToken(), token);
    }

    void theSettingsLoseTheirEnd()
    {
        launchAsNewGuest();
        const std::string token = heldToken();
        const std::filesystem::path file = options.dataFolder / "settings";
        // Cuts three bytes off the end, so the next start finds a file that breaks off. The token
        // must survive in the copy set aside; a missing copy reads as empty and fails the search.
        std::filesystem::resize_file(file, std::filesystem::file_size(file) - 3);
        launchAsNewGuest();
        const std::string kept = readFile(options.dataFolder / "settings.damaged-1").value_or("");
        EXPECT_NE(kept.find(token), std::string::npos);
    }

    void theDataFolderCannotBeWritten()
    {
        // A file in the folder's place stops root too.
        options.dataFolder /= "in the way";
        ASSERT_TRUE(writePrivateFile(options.dataFolder, ""));
        launchToSelection();
        tap("onOneKeyRegister");
        waitForText(kAccountNotSaved);
        picture("login_account_not_saved");
    }

private:
    std::string heldToken() { return client().clientRole.getToken(); }

    void switchTo(std::string_view name, std::string_view password)
    {
        fill("mPassport", name);
        fillPassword("mPassword", password);
        tap("onConfirmClick");
        tap("mBtnConfirm");
    }

    // The character's name shows that it is the same account, the stored name that it is still a
    // guest's.
    void expectInTheWorldAs(const std::string& name)
    {
        waitUntil([&] { return isInWorld(); });
        play("wait 3");
        EXPECT_EQ(client().clientRole.getSelf().getName(), name);
        EXPECT_EQ(stored(), kGuest);
    }
};

// The row number is the test's parameter and the name becomes part of the test's name, so names
// must be unique and hold no spaces.
constexpr GuestSafety::Accident kAccidents[] = {
    {"AnEmptyNameIsConfirmed", &GuestSafety::anEmptyNameIsConfirmed},
    {"ASwitchFailsOnADeadGate", &GuestSafety::aSwitchFailsOnADeadGate},
    {"ThePanelIsClosedDuringTheKeyExchange", &GuestSafety::thePanelIsClosedDuringTheKeyExchange},
    {"PlayNowMeetsAMuteGate", &GuestSafety::playNowMeetsAMuteGate},
    {"TheQuestionMeetsASecondTapOrEnter", &GuestSafety::theQuestionMeetsASecondTapOrEnter},
    {"TheSettingsLoseTheirEnd", &GuestSafety::theSettingsLoseTheirEnd},
    {"TheDataFolderCannotBeWritten", &GuestSafety::theDataFolderCannotBeWritten},
};

TEST_P(GuestSafety, TheAccountSurvives)
{
    (this->*kAccidents[GetParam()].happen)();
}

INSTANTIATE_TEST_SUITE_P(When, GuestSafety, testing::Range<std::size_t>(0, std::size(kAccidents)),
                         [](const auto& info) { return kAccidents[info.param].name; });

} // namespace
