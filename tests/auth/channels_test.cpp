/*
 * Runs the game's way in with a fake channel SDK and checks which SDK entry is asked for at the
 * intro, at the button that changes the account and at the button that enters. The fake goes in
 * through the launch options and is shared with the test, which reads what the game asked for.
 * Taking the record empties it, so each expectation covers only the step before it.
 */
#include "login_test.h"

namespace {

using native::Platform;

// Notes what the screen asks of the channel's SDK.
struct NotedSdk : native::DeviceBridge {
    std::string calls;

    void sdkLogin() override { calls += "login "; }
    void sdkUserSwitch() override { calls += "switch "; }
    void loginSdk() override { calls += "games "; }
    void getXmlData(std::function<void(const std::string&)> receive) override
    {
        receive(R"({"md": "m", "sd": "s", "ad": "a"})");
    }
};

class Channels : public LoginTest {
protected:
    // Members are built before this body runs, so sdk exists by now although it is declared last.
    Channels() { options.device = sdk; }

    std::string takeCalls()
    {
        settle();
        return std::exchange(sdk->calls, {});
    }

    std::shared_ptr<NotedSdk> sdk = std::make_shared<NotedSdk>();
};

TEST_F(Channels, TheSdkTakesThePlaceOfTheAccountScreens)
{
    struct Case {
        const char* provider;
        Platform platform;
        const char* token;
        const char* atIntro;
        const char* atSwitch;
        const char* atEnter; // nothing: it connects
    };
    // For example, qz without a token calls login again at the enter button, while with the token
    // "any" it calls nothing and connects.
    const Case cases[] = {
        {"qz", Platform::Android, "", "login ", "switch ", "login "},
        {"qz", Platform::Android, "any", "login ", "switch ", ""},
        {"q9lume", Platform::Android, "", "games ", "games ", "games "},
        {"brevanto", Platform::IPhone, R"({"code": 0})", "login ", "switch ", ""},
        {"brevanto", Platform::IPad, R"({"code": 3})", "login ", "switch ", "switch "},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(std::string(one.provider) + ' ' + one.token);
        options.facts = {.platform = one.platform, .provider = one.provider};
        launchToSelection();
        role::ClientRole& player = client().clientRole;
        EXPECT_EQ(takeCalls(), one.atIntro);
        EXPECT_EQ(player.getSdkProvider(), one.provider);
        EXPECT_EQ(player.getRuxaDataMd(), one.platform == Platform::Android ? "m" : "");
        EXPECT_FALSE(player.hadToken()) << "not even that of the last run";
        EXPECT_FALSE(shows("mLbCurPassShow") || shows("mBtnBind") || isOpen("loginUI"));

        tap("mBtnChangePass");
        EXPECT_EQ(takeCalls(), one.atSwitch);

        player.setToken(one.token);
        tap("mBtnEnterGame");
        // Ends on either outcome. The record was emptied above, so an old word cannot end the wait
        // early.
        waitUntil([&] { return client().authModule.isAuthing() || !sdk->calls.empty(); });
        // Read without takeCalls, whose settling could carry the game past the state that the next
        // line checks.
        EXPECT_EQ(std::exchange(sdk->calls, {}), one.atEnter);
        EXPECT_EQ(client().authModule.isAuthing(), std::string_view(one.atEnter).empty());
    }
}

TEST_F(Channels, AWishForAnotherAccountIsMetOnce)
{
    options.facts.provider = "qz";
    launch();
    client().clientRole.setIsChangePassport(true);
    EXPECT_EQ(takeCalls(), "switch ");
    call("selectSvrUI", "hide");
    call("selectSvrUI", "show");
    // The first showing used up the wish, so this one asks for a plain login.
    EXPECT_EQ(takeCalls(), "login ");
}

} // namespace
