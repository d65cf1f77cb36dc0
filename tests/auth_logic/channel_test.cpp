/*
 * Runs a client against a scripted gate and checks what varies with the platform and the provider:
 * the login messages, the calls made to the device and the verdict on a token. Each case builds a
 * fresh ScriptedSession, sets the client's state, triggers one step and compares what the gate
 * received or the device recorded. Nothing carries over between rows, so a row can be added or
 * moved freely.
 */
#include "scripted_session.h"

#include <gmock/gmock.h>

namespace {

using enum native::Platform;
using Lines = std::vector<std::string>;

TEST(Channel, ShapesTheChallengeAndTheLogin)
{
    // Holds both a name and a token, so the expected credentials show whether the client unpacked
    // it. Only the qz rows with pid 65 and 68 yield {"u", "t"}; elsewhere the whole text travels
    // as the token.
    const std::string packed = R"({"userName": "u", "token": "t"})";
    // The first four fields are inputs, the rest are expectations. The partner id follows the pid
    // except in the IPhone row, where pid 67 is sent as 11.
    const struct {
        native::Platform platform;
        std::string provider;
        int pid;
        std::string roleToken;
        int protoId;
        std::string mac;
        int partnerId;
        auth::Credentials sent;
    } cases[] = {
        {Desktop, "tarvok", 0, "t", 5535339, "ABCDEFGHIGKL", 0, {"", "t"}},
        {Desktop, "other", 64, packed, 5535341, "ABCDEFGHIGKL", 64, {"", packed}},
        {Android, "tarvok", 5, "t", 5535339, "mac", 5, {"", "t"}},
        {Android, "qz", 65, packed, 5535339, "mac", 65, {"u", "t"}},
        {Android, "qz", 67, "plain", 5535339, "mac", 67, {"", "plain"}},
        {IPhone, "tarvok", 67, packed, 5535339, "idfa", 11, {"", packed}},
        {IPad, "qz", 68, packed, 5535341, "idfa", 68, {"u", "t"}},
        {IPad, "qz", 69, packed, 5535341, "idfa", 69, {"", packed}},
    };
    for (const auto& expected : cases) {
        // The pointer difference is the row's index, which a failure then prints.
        SCOPED_TRACE(&expected - cases);
        // Desktop gets an empty address, so the fixed text expected there must come from the
        // client itself. The advertising id is set for each platform, which also proves that
        // Android does not send it as mac.
        ScriptedSession session({.platform = expected.platform,
                                 .macAddress = expected.platform == Desktop ? "" : "mac",
                                 .advertisingId = "idfa",
                                 .provider = expected.provider});
        session.client.role.setSdkDataPid(expected.pid);
        session.client.role.setToken(expected.roleToken);
        session.connect();

        EXPECT_EQ(session.await<gate::Challenge>().protoId, expected.protoId);
        const auto login = session.await<gate::UserLogin>();
        EXPECT_EQ(login.mac, expected.mac);
        EXPECT_EQ(login.platform, expected.provider);
        EXPECT_EQ(login.partnerId, expected.partnerId);
        // The extra parentheses keep the comma inside the braces from splitting the macro's
        // arguments.
        EXPECT_EQ((auth::Credentials{login.account, login.token}), expected.sent);
        EXPECT_EQ(session.client.auth.authLogic().getIsVerifyAccountOk(),
                  expected.provider != "tarvok");
    }
}

TEST(Channel, HearsOfTheEntryIntoTheWorld)
{
    // The role id is above the signed 64-bit maximum of 9223372036854775807 but fits an unsigned
    // one, so printing it as signed would fail here.
    const std::string report =
        R"({"balance":50,"dateType":"1","partyName":"nooo","roleId":"18000000000000000001",)"
        R"("roleLevel":9,"roleName":"ดาว","vip":2,"zoneId":111,"zoneName":"S11"})";
    const struct {
        native::Platform platform;
        std::string provider, devToken;
        // An empty list is an expectation too: no such message or call may occur. A device token
        // of "0" suppresses the push message on Android but not the report.
        Lines pushTokens, calls;
    } cases[] = {
        {Desktop, "androidruxa", "push", {}, {}},
        {Android, "tarvok", "push", {"android push 42"}, {}},
        {Android, "androidruxa", "0", {}, {report}},
        {IPhone, "androidruxa", "push", {"ios ios-push 0"}, {"tryIOSPay"}},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(&expected - cases);
        ScriptedSession session({.platform = expected.platform, .provider = expected.provider});
        session.device->devToken = expected.devToken;
        // Set for each row, yet the IPhone row expects 0 in the message; only Android passes 42
        // on.
        session.client.role.setPushMid(42);
        session.logInToRole();
        session.tell(login::SEnterWorld{});

        Lines pushTokens;
        for (const auto& sent : session.gate.received<role::CDeviceToken>())
            pushTokens.push_back(sent.os + ' ' + sent.deviceToken + ' ' + std::to_string(sent.mid));
        EXPECT_EQ(pushTokens, expected.pushTokens);
        EXPECT_EQ(session.device->calls, expected.calls);
    }
}

TEST(Channel, HearsOfANewRole)
{
    const std::pair<const char*, Lines> cases[] = {
        {"tarvok", {}},
        {"brevanto", {R"({"einfo":"0","etype":"1","event":"1"})"}},
        {"androidruxa",
         {R"({"balance":"0","dateType":"3","partyName":"nooo","roleId":"255","roleLevel":"1",)"
          R"("roleName":"ดาว","vip":"0","zoneId":111,"zoneName":"S11"})"}},
    };
    for (const auto& [provider, calls] : cases) {
        ScriptedSession session({.platform = Android, .provider = provider});
        session.connect();
        session.client.role.setCreateName("ดาว");
        // Called for each provider, but only brevanto's list may show a trace of it. The third
        // argument comes out as einfo.
        session.client.auth.channel().brevantoEvent("1", "1", "0");
        // The message gives only the id, 0xff, reported as "255"; the name in the report is the
        // one set above through setCreateName.
        session.tell(login::SCreateRole{0xff});
        EXPECT_EQ(session.device->calls, calls);
    }
}

TEST(Channel, AndroidAloneAddsItsDataToAGuestRegistration)
{
    for (const auto& [platform, data] : {std::pair{Android, "mas"}, {IPhone, ""}}) {
        ScriptedSession session({.platform = platform});
        session.client.auth.channel().getXmlData();
        session.client.auth.authLogic().setOneKeyRegister(true);
        session.connect();
        const auto sent = session.await<gate::RapidRegister>();
        // Joining the three fields lets one comparison cover them: an empty result means that each
        // is empty, although getXmlData ran on both platforms.
        EXPECT_EQ(sent.md + sent.ad + sent.sd, data);
    }
}

TEST(Channel, StartsItsOwnKindOfLoginAndSwitch)
{
    // Each list has one entry per call below. For qz and androidruxa the change of passport turns
    // the first login into a switch and is then used up, so the second is a plain login.
    const std::pair<const char*, Lines> cases[] = {
        {"qz", {"sdkUserSwitch", "sdkLogin", "sdkUserSwitch"}},
        {"androidruxa", {"sdkUserSwitch", "sdkLogin", "sdkUserSwitch"}},
        {"q9lume", {"SdkGames.login", "SdkGames.login", "SdkGames.login"}},
        {"other", {"sdkLogin", "sdkLogin", "sdkUserSwitch"}},
    };
    for (const auto& [provider, calls] : cases) {
        ScriptedSession session({.provider = provider});
        session.client.role.setIsChangePassport(true);
        session.client.auth.channel().startLogin();
        session.client.auth.channel().startLogin();
        session.client.auth.channel().onSDKUserSwitch();
        EXPECT_EQ(session.device->calls, calls) << provider;
    }
}

TEST(Channel, JudgesTheSdksToken)
{
    // For qz, Android accepts the non-empty text, while IPhone needs JSON whose code is 0 as a
    // number or a string. The value false must not pass as 0, and a missing code is a refusal.
    const std::tuple<native::Platform, const char*, bool> cases[] = {
        {Android, "anything", true},
        {Android, "", false},
        {IPhone, R"({"code": 0})", true},
        {IPhone, R"({"code": "0"})", true},
        {IPhone, R"({"code": 1})", false},
        {IPhone, R"({"code": false})", false},
        {IPhone, "{}", false},
        {IPhone, "anything", false},
    };
    for (const auto& [platform, token, isUsable] : cases) {
        ScriptedSession session({.platform = platform, .provider = "qz"});
        session.client.role.setToken(token);
        EXPECT_EQ(session.client.auth.channel().hasUsableToken(), isUsable) << token;
    }
}

} // namespace
