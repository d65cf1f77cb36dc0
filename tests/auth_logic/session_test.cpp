/*
 * Tests how the client logs in, times out, reconnects and gives up, with the test in the role of
 * the gate. Most cases send messages with tell(), let time pass with idle() or long frames, and
 * then compare the display's log, where each opened window, hint or alert is one line. Lines
 * accumulate over a test, so an expected list covers all that was shown since its start. The tests
 * without the fixture build a new session for each case, so that no state carries over.
 */
#include "scripted_session.h"

#include <gmock/gmock.h>

namespace {

using net::Net;
using testing::ElementsAre;
using testing::IsEmpty;
using Lines = std::vector<std::string>;

// What the log holds after a timeout: the old state is torn down, the server selection opens, and
// the alert comes last, on top of it.
const Lines kBackWith448 = {"deallocAll", "selectSvrUI init", "alert 448"};

class Session : public testing::Test, public ScriptedSession {
protected:
    // Lets time pass while the gate answers the keep-alives and nothing else.
    void idle(int seconds)
    {
        // One second per step, so that each keep-alive is answered before the next second counts.
        // A lost connection ends the loop early, and the test then sees the result in the log.
        for (int second = 0; second < seconds && client.native.isConnected(); ++second) {
            client.frame(1);
            // Cleared so that a value other than zero can only come from the answer sent below.
            // With the old value the wait would end before that answer was handled.
            client.auth.lastRecvKeepAliveTime = 0;
            gate.send(gate::KeepLive{});
            until(
                [&] { return client.auth.lastRecvKeepAliveTime || !client.native.isConnected(); });
        }
    }

    NotedDisplay& display = client.display;
};

TEST_F(Session, ASilentGateTimesOutAlsoBehindAFight)
{
    // The client is connected directly, since connect() of the fixture would wait in vain for an
    // encryption that a silent gate does not set up.
    gate.isSilent = true;
    display.showsFight = true;
    client.auth.authLogic().setOneKeyRegister(true);
    client.connect();
    until([&] { return client.connected.has_value(); });
    display.isLoading = true;

    // One second below the limit nothing may show; the next second reaches it exactly.
    client.frame(Net::kReplySeconds - 1);
    EXPECT_THAT(display.shown, IsEmpty());
    client.frame(1);
    EXPECT_EQ(display.shown, kBackWith448);
    EXPECT_FALSE(display.isLoading || client.auth.authLogic().isOneKeyRegister());
}

TEST_F(Session, EveryMessageButAKeepAliveIsProgress)
{
    connect();
    display.isLoading = true;
    tell(gate::AccountInfo{});
    EXPECT_FALSE(display.isLoading);

    // Each stretch stays one second below the limit. Together they exceed it, so the log stays
    // empty only if SYuanbao has started the count anew, while the keep-alives in between have
    // not. The last single second then completes the second stretch.
    idle(Net::kReplySeconds - 1);
    tell(role::SYuanbao{});
    idle(Net::kReplySeconds - 1);
    EXPECT_THAT(display.shown, IsEmpty());
    idle(1);
    EXPECT_EQ(display.shown, kBackWith448) << "the role list never came";
}

TEST_F(Session, ThePlayerMayTakeTimeOverANameAndOverTheShowFight)
{
    connect();
    tell(gate::AccountInfo{});
    tell(login::SRoleList{});
    // Started by hand, so that the refusals below meet a running timeout. The idle seconds after
    // them must still bring no alert.
    client.net.startTimeOut();
    for (int reason = 1; reason <= 8; ++reason)
        tell(login::SCreateRoleFail{static_cast<login::CreateRoleFailReason>(reason)});
    idle(40);
    // Eight refusals leave seven hints, so one of the reasons adds no line.
    EXPECT_THAT(display.shown,
                ElementsAre("selectSvrUI hide", "createPlayerUI init", "hint 406", "hint 40139",
                            "hint 40140", "hint 40141", "hint 410", "hint 411", "hint 9073"));

    // The chosen hero leads to the role login, and role data without a name leads to the show
    // fight. CEnterWorld is held back until that fight is over and the scene has returned.
    tell(login::SSelectHero{{.roleId = kRoleId}});
    EXPECT_EQ(await<login::CRoleLogin>().roleId, kRoleId);
    tell(login::SRoleData{kRoleId, {}});
    await<fight::CStartShowFight>();
    display.showsFight = true;
    idle(60);
    EXPECT_TRUE(gate.received<login::CEnterWorld>().empty());

    display.showsFight = false;
    display.onSceneReturn();
    await<login::CEnterWorld>();
    tell(login::SEnterWorld{});
    idle(40);
    EXPECT_TRUE(client.isInWorld());
}

TEST_F(Session, AShowFightOfALostSessionMovesNoLaterOne)
{
    // The comma operator notes the call and then returns true, which means that no other try is
    // wanted.
    client.auth.loginCallback = [&] { return display.shown.push_back("callback"), true; };
    connect();
    // The second role has its hero, yet no login goes out: the client opens the role creation and
    // waits for SSelectHero.
    tell(login::SRoleList{{{.roleId = 1}, {.roleId = 2, .selectedHero = true}}});
    EXPECT_TRUE(gate.received<login::CRoleLogin>().empty());
    tell(login::SSelectHero{{.roleId = 1}});
    tell(login::SRoleData{1, {}});
    gate.hangUp();
    until([&] { return display.has("callback"); });
    EXPECT_THAT(display.shown, ElementsAre("createRoleUI init", "deallocAll", "callback"));

    logInToRole();
    // The new login has sent its own CEnterWorld. If the lost session's show fight still waited
    // for the scene, this return would send a second one, and catchUp() makes sure that the gate
    // would have it before the count.
    display.onSceneReturn();
    catchUp();
    EXPECT_EQ(gate.received<login::CEnterWorld>().size(), 1u);
}

TEST_F(Session, UnansweredKeepAlivesStartTheWayBack)
{
    logInToRole();
    tell(login::SEnterWorld{});
    display.showsFight = true;
    // However long a frame is, it may count as one unanswered beat at most. These frames therefore
    // only reach the limit, and the next interval crosses it.
    for (int beat = 0; beat < Net::kMostUnansweredKeepAlives; ++beat)
        client.frame(1000);
    catchUp();
    EXPECT_EQ(gate.received<gate::KeepLive>().size(), 2u);
    EXPECT_FALSE(client.role.isReconnect()) << "long frames alone are no silence";

    client.frame(Net::kKeepAliveSeconds);
    EXPECT_TRUE(client.role.isReconnect());
    EXPECT_FALSE(display.isLoading) << "the fight plays on";
    // Sends on every turn while the connection is down. None of these may reach the gate later, so
    // messages sent on the way back are dropped and not queued.
    until([&] {
        client.net.sendProtocol(fight::CRandNum{});
        return client.native.isEncrypted();
    });
    // A role list that comes before the login changes nothing on the display. The client logs in
    // again with the token it kept from AccountInfo.
    tell(login::SRoleList{});
    EXPECT_EQ(await<gate::UserLogin>().token, "token");
    EXPECT_TRUE(gate.received<fight::CRandNum>().empty());
    EXPECT_THAT(display.shown, ElementsAre("mainUI init", "hint 472"));
}

TEST_F(Session, AFightThatCannotGoOnEndsTheWayBackToo)
{
    logInToRole();
    tell(login::SEnterWorld{});
    gate.hangUp();
    until([&] { return client.role.isReconnect(); });
    client.world.returnToServerSelect();
    // Long enough for a leftover reconnect attempt or timeout to show itself in the log.
    client.frame(60);
    EXPECT_FALSE(client.auth.isAuthing() || display.isLoading);
    EXPECT_THAT(display.shown,
                ElementsAre("mainUI init", "hint 472", "deallocAll", "selectSvrUI init"));
}

TEST_F(Session, TheLoginCallbackCanAskForAnotherTry)
{
    client.auth.loginTryCount = 2;
    client.auth.loginCallback = [&] { return --client.auth.loginTryCount == 0; };
    // Only the first connection is made by the test; the client makes the next one itself after
    // the callback returned false. With 2 tries, the first Broken leaves 1 and returns false, the
    // second leaves 0, returns true and ends the loop.
    for (connect(); client.auth.loginTryCount > 0;) {
        until([&] { return client.native.isEncrypted(); });
        tell(gate::Broken{gate::Broken_ProtocolError});
    }
    EXPECT_THAT(display.shown, IsEmpty());
}

TEST(Broken, EachReasonLeavesItsOwnState)
{
    const Lines displaced = {"deallocAll", "selectSvrUI init", "alert 471"};
    // Each session starts with "Name", "secret" and the token "new", so a field that differs from
    // these was changed by the reason. Broken_InvalidToken, for example, clears the token alone.
    // The two lists are the log without and with the account panel open.
    const struct {
        gate::BrokenReason reason;
        std::string passport, password, token;
        bool keepsAlive;
        Lines shown, shownOverPanel;
    } cases[] = {
        {gate::Broken_RapidRegOk, "text 453", "", "new", false, {}, {}},
        {gate::Broken_VerifyAccountOk, "Name", "secret", "new", true, {}, {}},
        {gate::Broken_Relogin, "Name", "secret", "new", true, displaced, displaced},
        {gate::Broken_InvalidToken, "Name", "secret", "", true, {"callback"}, {}},
        {gate::Broken_AccountError, "Name", "", "new", true, {"callback"}, {}},
        {gate::BrokenReason(77), "Name", "secret", "new", true, {"callback"}, {"hint 404"}},
    };
    for (const auto& expected : cases) {
        for (const bool overPanel : {false, true}) {
            SCOPED_TRACE(testing::Message() << expected.reason << ' ' << overPanel);
            ScriptedSession session;
            BareClient& client = session.client;
            auth::AuthLogic& logic = client.auth.authLogic();
            client.display.showsAccountPanel = overPanel;
            client.auth.loginCallback = [&] {
                return client.display.shown.push_back("callback"), true;
            };
            logic.setPassport("Name");
            logic.setPassword("secret");
            logic.setOneKeyRegister(true);
            session.connect();
            session.tell(gate::AccountInfo{.token = "new"});
            session.tell(gate::Broken{expected.reason});
            // Neither the closing connection nor a minute of waiting may add to what the reason
            // itself has shown.
            session.gate.hangUp();
            client.frame(60);

            EXPECT_EQ(logic.getPassport(), expected.passport);
            EXPECT_EQ(logic.getPassword(), expected.password);
            EXPECT_EQ(client.role.getToken(), expected.token);
            EXPECT_EQ(client.net.isKeepAliveOn(), expected.keepsAlive);
            EXPECT_EQ(client.display.shown, overPanel ? expected.shownOverPanel : expected.shown);
            EXPECT_FALSE(logic.isOneKeyRegister());
            EXPECT_TRUE(client.auth.isAuthing());
        }
    }
}

TEST(PlainMessages, AreNotBelieved)
{
    // Messages that arrive before any key exchange, each with the alert it must cause.
    // Broken_InvalidToken would clear the token in an encrypted session; here it must stay.
    const std::pair<protocols::Packet, const char*> cases[] = {
        {protocols::encode(gate::Broken{gate::Broken_InvalidToken}), "alert 448"},
        {protocols::encode(gate::AccountInfo{.token = "forged"}), "alert 470"},
        {protocols::encode(gate::SemkeyOk{}), "alert 470"},
        {protocols::encode(login::SEnterWorld{}), "alert 470"},
    };
    for (const auto& [packet, alert] : cases) {
        ScriptedSession session;
        session.gate.isSilent = true;
        session.client.role.setToken("secret");
        session.client.connect();
        session.until([&] { return session.gate.isConnected(); });
        session.gate.sendPacket(packet);
        // The gate sees the client leave, so the client has closed the connection by itself. That
        // no UserLogin came shows that the token was not sent either.
        session.until([&] { return !session.gate.isConnected(); });

        EXPECT_TRUE(session.client.display.has(alert)) << packet.type;
        EXPECT_EQ(session.client.role.getToken(), "secret");
        EXPECT_TRUE(session.gate.received<gate::UserLogin>().empty());
    }
}

TEST_F(Session, AStrangerCannotRepeatTheKeyExchange)
{
    gate.isSilent = true;
    client.connect();
    until([&] { return gate.isConnected(); });
    // The first key has a wrong version and brings alert 401. The repeated one ends the session
    // with alert 470, and the third adds nothing, as the exact list shows.
    gate.send(gate::Challenge{});
    for (int repeat = 0; repeat < 3; ++repeat)
        gate.send(gate::Pubkey{.version = gate::kVersion + 1});
    until([&] { return display.shown.size() >= 3; });
    EXPECT_THAT(display.shown,
                ElementsAre("alert 401", "deallocAll", "selectSvrUI init", "alert 470"));
}

} // namespace
