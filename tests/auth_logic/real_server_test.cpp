/*
 * Runs whole clients against a running server, from a guest's first entry to reconnects, forged
 * gates and altered bytes. Where a test must record, cut or change the traffic, the client dials a
 * relay that forwards to the gate. Network progress happens inside until(), while frame() and
 * update() pass client time by hand, so long waits cost little real time. Results are read from
 * the list of what the display has shown, in order, and from the role, settings and connection
 * state.
 */
#include "base/files.h"
#include "base/log.h"
#include "protocols/fight/messages.h"
#include "support/peers/relay.h"
#include "support/peers/scripted_gate.h"
#include "support/session/session_test.h"

#include <gmock/gmock.h>

namespace {

using auth::AccountService;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// Mixes characters that have a meaning in URLs and forms with a Thai letter, so a login with it
// also shows that the password arrives unchanged.
constexpr const char* kPassword = "p&ss=word+ก";

// Adds a relay in front of the server's gate. The server belongs to the base class and so already
// has its port when the relay member is built.
class Login : public SessionTest {
protected:
    explicit Login(server::Options options = {}) : SessionTest(options)
    {
        // The relay has to be polled while a test waits, or relayed clients would stall. A test
        // that assigns alsoPoll anew takes the relay out of the waiting.
        alsoPoll = [this] { relay.poll(); };
    }

    BareClient::Options optionsVia(std::vector<std::uint16_t> ports)
    {
        auto options = BareClient::optionsFor(server);
        // Each line gets the same ports, so the outcome does not depend on which line the client
        // selects.
        for (auth::Line& line : options.scon.serverlist) {
            line.gate.clear();
            for (const std::uint16_t port : ports)
                line.gate.push_back({"127.0.0.1", port});
        }
        return options;
    }

    BareClient& addRelayedClient() { return addClient(optionsVia({relay.port()})); }

    // Sends one request of the account service and waits for its outcome.
    template <class Request, class... Args>
    bool succeeds(BareClient& client, Request request, Args... arguments)
    {
        // Empty means not answered yet, which is different from a failure. The callback writes to
        // this local by reference, so the wait must come before the return.
        std::optional<AccountService::Outcome> outcome;
        (client.auth.accountService().*request)(arguments..., [&](auto is) { outcome = is; });
        until([&] { return outcome.has_value(); });
        return outcome == AccountService::Outcome::Success;
    }

    // Only fills in the name and the password; the caller still has to connect or log in.
    BareClient& addClientTyping(const std::string& name, const std::string& password)
    {
        BareClient& client = addRelayedClient();
        client.auth.authLogic().setPassport(name);
        client.auth.authLogic().setPassword(password);
        return client;
    }

    Relay relay{server.gatePort()};
};

TEST_F(Login, AGuestMakesARoleAndComesBackByTokenAfterARestart)
{
    const LogCapture log;
    const TempFolder home;
    auto options = BareClient::optionsFor(server);
    // Both clients below use this file, so the second stands for the same device after a restart.
    options.settingsFile = home.path() / "settings.json";
    BareClient& first = addClient(options);
    int prepared = 0;
    first.world.addEnterObserver([&] { ++prepared; });

    registerGuest(first);
    EXPECT_EQ(first.settings.getText("user_name"), "text 453");
    EXPECT_TRUE(first.auth.authLogic().getIsVerifyAccountOk());
    EXPECT_FALSE(first.net.isKeepAliveOn());

    createRole(first, "มะลิ", 40003);
    // Creating the role does not yet end the login; that takes leaving the show fight as well.
    EXPECT_TRUE(first.auth.isAuthing());
    leaveShowFight(first);
    EXPECT_THAT(first.display.shown,
                ElementsAre("selectSvrUI hide", "createPlayerUI init", "createPlayerUI hide",
                            "tip 28001", "createRoleUI init", "mainUI init"));
    // The entry observers must run once, although the way in passes through both role creation and
    // the show fight.
    EXPECT_EQ(prepared, 1);
    // Closing first keeps the second login from being a takeover of a live session, which the next
    // test covers.
    first.net.close();

    BareClient& second = addClient(options);
    logIn(second);
    EXPECT_THAT(second.display.shown, ElementsAre("mainUI init"));
    EXPECT_EQ(second.role.getSelf().getName(), "มะลิ");
    EXPECT_EQ(second.role.getSelf().getId(), first.role.getSelf().getId());
    EXPECT_EQ(second.settings.getText("user_name"), "text 453");
    EXPECT_THAT(log.problems(), IsEmpty());
    EXPECT_FALSE(log.contains(second.role.getToken()));
}

TEST_F(Login, ByNameWithNothingSecretOnTheWire)
{
    BareClient& owner = addClient();
    ASSERT_TRUE(
        succeeds(owner, &AccountService::registerUserName, "Somchai", kPassword, kPassword));
    createRole(owner, "สมชาย");
    leaveShowFight(owner);

    // Differs from the registered name only in case. The same name can neither be registered again
    // nor be entered with a wrong password.
    BareClient& stranger = addClientTyping("somchai", "guessing");
    EXPECT_FALSE(
        succeeds(stranger, &AccountService::registerUserName, "somchai", "123456", "123456"));
    stranger.connect();
    untilShown(stranger, "alert 448");
    EXPECT_EQ(stranger.display.shown.front(), "hint 443");
    EXPECT_EQ(stranger.auth.authLogic().getPassword(), "");
    // A failed login must not throw out the player who is already in; only the successful one
    // further down does.
    EXPECT_TRUE(owner.native.isConnected());

    BareClient& otherDevice = addClientTyping("SOMCHAI", kPassword);
    logIn(otherDevice);
    EXPECT_EQ(otherDevice.role.getSelf().getName(), "สมชาย");
    EXPECT_EQ(otherDevice.settings.getText("user_name"), "somchai");
    // The name is listed in lower case, the form the settings get, and the password as its MD5
    // sum. Both directions are searched, since the token could show up in either.
    const std::string secrets[] = {"somchai", native::md5sum(kPassword),
                                   otherDevice.role.getToken()};
    for (const std::string& secret : secrets)
        EXPECT_THAT(relay.toGate.recording + relay.toClient.recording, Not(HasSubstr(secret)));

    // The first device is told so, and does not fight for the account.
    untilShown(owner, "alert 471");
    // A full minute passes for the client, enough for a reconnect to begin if it wrongly tried
    // one.
    owner.frame(60);
    EXPECT_FALSE(owner.role.isInGame() || owner.native.isConnected());
}

TEST_F(Login, AGuestBindsAPhoneNumberAndThenAnAddress)
{
    BareClient& client = addClient();
    AccountService& service = client.auth.accountService();
    // Asks afresh at each call, so the same check serves before and after binding.
    const auto verdict = [&] {
        std::optional<AccountService::Verdict> found;
        service.checkFormalAccount([] { return true; }, [&](auto is) { found = is; });
        until([&] { return found.has_value(); });
        return *found;
    };
    enterAsNewGuest(client);
    EXPECT_EQ(verdict(), AccountService::Verdict::Guest);

    const std::string phone = "66812345678";
    bool isSent = false;
    client.net.addObserver<gate::SendSmsCodeRe>([&](const gate::SendSmsCodeRe&) { isSent = true; });
    ASSERT_TRUE(service.sendSmsCode(phone));
    // The reply is awaited before the file is read, since the code need not have been written
    // earlier.
    until([&] { return isSent; });
    // The phone number has 11 digits, so position 12 leaves room for one separator; the code is
    // the six characters from there.
    const std::string code = readFile(server.dataFolder() / "sms.txt").value().substr(12, 6);
    // A wrong code fails without spoiling the right one, which still works in the next step.
    EXPECT_FALSE(
        succeeds(client, &AccountService::bindGuestPhone, phone, "x", kPassword, kPassword));
    // The repeat succeeds although the code is spent, so a client that missed the first answer can
    // ask again.
    for (const char* request : {"bound", "asked for again, with a code that is used up"})
        EXPECT_TRUE(
            succeeds(client, &AccountService::bindGuestPhone, phone, code, kPassword, kPassword))
            << request;
    EXPECT_TRUE(succeeds(client, &AccountService::bindFormalEmail, "mali@example.invalid"));
    EXPECT_EQ(verdict(), AccountService::Verdict::Formal);

    std::optional<auth::AccountRecord> record;
    service.lookUpAccount([&](const auto& found) { record = found; });
    until([&] { return record.has_value(); });
    EXPECT_EQ(record->telno, phone);
    EXPECT_EQ(record->email, "mali@example.invalid");

    // The bound number now serves as a login name and leads to the guest's own role.
    BareClient& otherDevice = addClientTyping(phone, kPassword);
    logIn(otherDevice);
    EXPECT_EQ(otherDevice.role.getSelf().getName(), "มะลิ");
}

TEST_F(Login, ComesBackByItselfAfterADropAndAfterTheServersRestart)
{
    BareClient& client = addRelayedClient();
    std::vector<bool> authingAtResume;
    // Records at each resume whether the client was still authing. The first entry adds one value
    // and each return one more, three in the end.
    client.world.setResumeBattle([&] { authingAtResume.push_back(client.world.isAuthing()); });
    enterAsNewGuest(client);
    client.display.shown.clear();
    // The way back is by token, whatever has been typed.
    client.auth.authLogic().setPassport("somebody");
    client.auth.authLogic().setPassword("else");

    relay.cut();
    until([&] { return client.role.isReconnect(); });
    EXPECT_TRUE(client.display.isLoading);
    until([&] {
        // As a running fight would, at every step of the new login.
        client.net.sendProtocol(fight::CRandNum{});
        // Two values mean the first entry and the return after the cut.
        return authingAtResume.size() == 2;
    });

    client.auth.update(60); // the connection has held since, so the next try comes at once again
    server.stop();
    until([&] { return client.auth.isAuthing(); });
    relay.poll(); // turns the first try away
    server.start();
    // Time advances only while there is no connection, so the wait before the next try runs out
    // but a login under way does not time out.
    until([&] {
        if (!client.native.isConnected())
            client.frame(0.1);
        return client.isInWorld();
    });

    EXPECT_THAT(authingAtResume, ElementsAre(true, true, true));
    // One hint per drop, not per try: the try that was turned away while the server was down adds
    // none.
    EXPECT_THAT(client.display.shown, ElementsAre("hint 472", "hint 472"));
    EXPECT_FALSE(client.display.isLoading || client.role.isReconnect());
    EXPECT_EQ(client.role.getSelf().getName(), "มะลิ");
}

TEST_F(Login, GivesUpOnAServerThatStaysAway)
{
    BareClient& client = addClient();
    bool hasLeft = false;
    client.world.addLeaveObserver([&] { hasLeft = true; });
    enterAsNewGuest(client);
    client.display.shown.clear();
    server.stop();

    const LogCapture log;
    double seconds = 0;
    until([&] {
        client.frame(0.1);
        // Counts only the time spent reconnecting, in steps of 0.1, so the time before the drop is
        // noticed is left out.
        seconds += client.role.isReconnect() ? 0.1 : 0;
        return hasLeft;
    });
    // The eight refused tries must be spread over at least 38 seconds of client time rather than
    // made in a burst.
    EXPECT_GE(seconds, 38);
    EXPECT_EQ(std::ranges::count_if(log.problems(),
                                    [](auto& line) { return line.find("refused") != line.npos; }),
              8);
    EXPECT_THAT(client.display.shown,
                ElementsAre("hint 472", "deallocAll", "selectSvrUI init", "alert 473"));
    EXPECT_FALSE(client.display.isLoading);

    server.start();
    // Giving up must leave the client able to log in again once the server is back.
    logIn(client);
}

TEST_F(Login, GivesUpOnAConnectionThatFallsEachTimeItIsBack)
{
    BareClient& client = addRelayedClient();
    enterAsNewGuest(client);
    client.auth.update(60); // until now it has held
    // The check at the top runs before each cut, so eight falls must be survived and only the
    // ninth ends in alert 473. No time to hold is granted between them, so the falls add up.
    for (int falls = 0; falls < 9; ++falls) {
        EXPECT_FALSE(client.display.has("alert 473")) << falls;
        relay.cut();
        // After the last fall the client leaves the game instead of reconnecting; without the
        // second condition this would wait for a reconnect that never comes.
        until([&] { return client.role.isReconnect() || !client.role.isInGame(); });
        until([&] {
            if (!client.native.isConnected())
                client.frame(0.1);
            return !client.role.isReconnect();
        });
    }
    EXPECT_TRUE(client.display.has("alert 473"));
}

TEST_F(Login, PassesOverDeadGatesAndTellsWhenAllAre)
{
    const Socket dead = Socket::dead();
    // The order of gates varies between calls, so the live one may come after one or both dead
    // ones.
    BareClient& lucky = addClient(optionsVia({server.gatePort(), dead.port(), dead.port()}));
    registerGuest(lucky);
    EXPECT_EQ(lucky.connected, true);

    BareClient& unlucky = addClient(optionsVia({dead.port(), dead.port()}));
    unlucky.role.setOneKeyRegisterType(role::enumOneKeyRegisterType::initUIType);
    EXPECT_TRUE(unlucky.auth.authLogic().isOneKeyRegister());
    unlucky.connect();
    until([&] { return unlucky.connected.has_value(); });
    EXPECT_EQ(unlucky.connected, false);
    // A failed connection also withdraws the pending guest registration, and the display stays
    // empty: only the callback tells of the failure.
    EXPECT_FALSE(unlucky.auth.authLogic().isOneKeyRegister());
    EXPECT_THAT(unlucky.display.shown, IsEmpty());

    BareClient& astray = addClient();
    astray.auth.connect(99, [&](bool is) { astray.connected = is; });
    // Checked without waiting: zone 99 has no line, so the callback runs within connect itself.
    EXPECT_EQ(astray.connected, false);
    EXPECT_TRUE(astray.auth.isAuthing());
}

TEST_F(Login, AGateWithAnotherKeyGetsNothingButTheChallenge)
{
    ScriptedGate impostor;
    // This client dials the impostor directly, so the impostor is polled in place of the relay.
    alsoPoll = [&] { impostor.poll(); };
    BareClient& client = addClient(optionsVia({impostor.port()}));
    // Gives the client something to lose: the token must neither reach this gate nor be dropped
    // because of it.
    client.role.setToken("secret");
    client.connect();
    untilShown(client, "alert 470");
    until([&] { return !impostor.isConnected(); });

    EXPECT_EQ(impostor.received<gate::Challenge>().size(), 1u);
    EXPECT_EQ(impostor.received<gate::Semkey>().size(), 0u);
    EXPECT_EQ(impostor.received<gate::UserLogin>().size(), 0u);
    EXPECT_EQ(client.role.getToken(), "secret");
}

TEST_F(Login, NoChangedByteLetsALoginThroughOrCostsTheToken)
{
    BareClient& client = addRelayedClient();
    registerGuest(client);
    const std::string token = client.role.getToken();
    // Logs in once more and returns the last thing shown, which is the player creation screen on
    // success and an alert on failure.
    const auto attempt = [&] {
        client.display.shown.clear();
        client.connect();
        until([&] { return client.connected.has_value(); });
        int frames = 0;
        until([&] {
            // A changed length leaves one side waiting for bytes that never come.
            if (++frames % 100 == 0)
                client.frame(net::Net::kReplySeconds);
            return !client.display.shown.empty();
        });
        return client.display.shown.back();
    };
    ASSERT_EQ(attempt(), "createPlayerUI init");

    const LogCapture quiet;
    for (Relay::Stream* stream : {&relay.toClient, &relay.toGate}) {
        // An unaltered login gives this stream a fresh recording to measure. It also shows that
        // the client still gets in after all the failures on the other stream.
        ASSERT_EQ(attempt(), "createPlayerUI init");
        // Skips past the three letters of "key", so changes begin with the byte after them.
        const std::size_t firstKeyByte = stream->recording.find("key") + 3;
        const std::size_t size = stream->recording.size();
        // Tries every third byte, since each place costs a whole login.
        for (std::size_t place = firstKeyByte; place < size; place += 3) {
            stream->changedByte = place;
            EXPECT_THAT(attempt(), testing::AnyOf("alert 470", "alert 448")) << place;
        }
    }
    // A damaged login says nothing about the token itself, so none of these failures may erase it.
    EXPECT_EQ(client.role.getToken(), token);
}

TEST_F(Login, AChangedByteInTheWorldEndsTheSession)
{
    BareClient& client = addRelayedClient();
    enterAsNewGuest(client);
    // Lies ten bytes beyond what has passed so far, so it hits traffic still to come. The
    // keep-alive below produces that traffic.
    relay.toClient.changedByte = relay.toClient.recording.size() + 10;
    client.frame(net::Net::kKeepAliveSeconds);
    untilShown(client, "alert 470");
    EXPECT_FALSE(client.role.isInGame() || client.native.isConnected());
}

TEST_F(Login, ARecordedLoginServesNeitherSide)
{
    BareClient& client = addRelayedClient();
    enterAsNewGuest(client);

    // Had the gate accepted the recording, it would have thrown the player out.
    Socket thief = Socket::connect(server.gatePort());
    thief.write(relay.toGate.recording);
    // The comma reads first and then tests for closure, so the wait ends when the gate hangs up on
    // the replay.
    until([&] { return thief.read(), !thief.isOpen(); });
    client.frame(net::Net::kKeepAliveSeconds);
    // A keep-alive answer proves that the player's own connection still works after the replay.
    until([&] { return client.auth.lastRecvKeepAliveTime != 0; });
    EXPECT_TRUE(client.isInWorld());

    const Socket falseGate = Socket::listen();
    Socket caller;
    BareClient& victim = addClient(optionsVia({falseGate.port()}));
    victim.connect();
    // Keeps the accepted socket in caller, which must stay open for the recording to be written to
    // it.
    until([&] { return (caller = falseGate.accept()).isOpen(); });
    caller.write(relay.toClient.recording);
    untilShown(victim, "alert 470");
    // The replayed login success must not leave a token behind.
    EXPECT_FALSE(victim.role.hadToken());
}

TEST_F(Login, AnUnknownTokenIsForgotten)
{
    BareClient& client = addClient();
    client.role.setToken("stale");
    client.connect();
    untilShown(client, "alert 448");
    // The server itself rejected this token, so it is dropped; the altered logins and the false
    // gate above leave theirs in place.
    EXPECT_EQ(client.role.getBrokenReason(), gate::Broken_InvalidToken);
    EXPECT_FALSE(client.role.hadToken());
}

// The server asks for a version one above the client's own, so a plain client counts as outdated.
class LoginToANewerGate : public Login {
protected:
    LoginToANewerGate() : Login({.clientVersion = gate::kVersion + 1}) {}
};

TEST_F(LoginToANewerGate, StopsAllButADevelopmentBuild)
{
    BareClient& client = addClient();
    client.connect();
    untilShown(client, "alert 401");
    client.display.onAlertButton();
    // The login stops at the version check, before encryption has begun.
    EXPECT_FALSE(client.native.isEncrypted());
    client.frame(net::Net::kReplySeconds);
    EXPECT_THAT(client.display.shown, ElementsAre("alert 401", "popToRootScene", "deallocAll",
                                                  "selectSvrUI init", "alert 448"));

    // The same gate and client now get through, so only this flag makes the difference.
    client.native.facts().develop = true;
    registerGuest(client);
}

} // namespace
