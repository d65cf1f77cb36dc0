/*
 * Runs the account service against a scripted web server and checks the request that is sent, the
 * outcome reported to the caller, and what is then stored or shown. A table of six requests serves
 * several tests, and their cases get a fresh session each, so no state passes from one to the
 * next. Answers come in while untilHttpIsIdle runs, which lets a test change things between a
 * request and its answer. One test covers inputs that must stop a request before it is sent.
 */
#include "auth/logic/input_rules.h"
#include "scripted_session.h"

#include <gmock/gmock.h>

namespace {

using auth::AccountService;
using Outcome = AccountService::Outcome;
using Verdict = AccountService::Verdict;
using Done = AccountService::Done;
using Lines = std::vector<std::string>;

// One request and what must follow it: send starts it, path and body are what the server must
// receive, the rest is the state afterwards. Rows are filled by position, so a new field needs its
// value at the same place in each row.
const struct Request {
    bool (*send)(AccountService&, Done);
    // Values are percent-encoded in the body: p&= becomes p%26%3D, as its signs would otherwise
    // split the form. User names go out in lower case, Ann1 as ann1, while the email A@b keeps its
    // capital. A registration empties the token; the other requests keep tok.
    std::string path, body, storedName, password, token;
    // The three replies go to one session, so their hints pile up in order. A reply without a hint
    // leaves no entry, which is why the first two rows hold only two.
    Lines hintsOf0And11And19;
} kRequests[] = {
    {[](AccountService& s, Done d) { return s.registerUserName("Ann1", "p&=", "p&=", d); },
     "/account/registerjson",
     "username=ann1&password=p%26%3D&confirmpassword=p%26%3D&type=3&ad=a&md=m&sd=s",
     "ann1",
     "p&=",
     "",
     {"hint 433", "hint 443"}},
    {[](AccountService& s, Done d) { return s.bindGuestUserName("A-b", "p", "p", d); },
     "/account/registerjson",
     "username=a-b&password=p&confirmpassword=p&type=3&access_token=tok",
     "a-b",
     "p",
     "tok",
     {"hint 434", "hint 443"}},
    {[](AccountService& s, Done d) { return s.bindGuestPhone("08", "77", "p", "q", d); },
     "/account/registerjson",
     "username=08&validatecode=77&password=p&confirmpassword=q&type=2&access_token=tok",
     "08",
     "",
     "tok",
     {"hint 434", "hint 447", "hint 435"}},
    {[](AccountService& s, Done d) { return s.bindGuestEmail("A@b", "p", "q", d); },
     "/account/registerjson",
     "username=A%40b&password=p&confirmpassword=q&type=1&access_token=tok",
     "A@b",
     "",
     "tok",
     {"hint 434", "hint 426", "hint 435"}},
    {[](AccountService& s, Done d) { return s.bindFormalPhone("08", "77", d); },
     "/account/me",
     "telno=08&validatecode=77",
     "08",
     "",
     "tok",
     {"hint 434", "hint 447", "hint 435"}},
    {[](AccountService& s, Done d) { return s.bindFormalEmail("a@b", d); },
     "/account/me",
     "email=a%40b",
     "a@b",
     "",
     "tok",
     {"hint 434", "hint 426", "hint 435"}},
};

struct AccountSession : ScriptedSession {
    AccountSession() : ScriptedSession({.platform = native::Platform::Android})
    {
        client.role.setToken("tok");
        // A registration carries the channel's data as ad, md and sd, so it must be fetched before
        // the first request.
        client.auth.channel().getXmlData();
    }

    // Scripts the reply, sends, and waits until the answer is in. The callback writes to a local
    // and so must run before the return; if it never runs, value() throws and the test fails.
    Outcome ask(const Request& request, int status, std::string_view reply)
    {
        std::optional<Outcome> outcome;
        web.answerWith(status, reply);
        EXPECT_TRUE(request.send(service, [&](Outcome is) { outcome = is; }));
        untilHttpIsIdle();
        return outcome.value();
    }

    AccountService& service = client.auth.accountService();
};

TEST(AccountService, SendsEachRequestAndCommitsItsSuccess)
{
    for (const Request& request : kRequests) {
        SCOPED_TRACE(request.body);
        AccountSession session;
        EXPECT_EQ(session.ask(request, 200, R"({"any": 0})"), Outcome::Success);
        EXPECT_EQ(session.ask(request, 200, R"({"error_code": 11})"), Outcome::Refused);
        EXPECT_EQ(session.ask(request, 200, R"({"error_code": 19})"), Outcome::Refused);

        const auto& [head, body] = session.web.requests.front();
        EXPECT_TRUE(head.starts_with("POST " + request.path + ' '));
        // This is the first request, sent while tok is held in each row. A registration must still
        // leave the header out.
        EXPECT_EQ(head.find("Authorization: Bearer tok\r\n") != head.npos, request.token == "tok");
        EXPECT_EQ(body, request.body);
        EXPECT_EQ(session.client.display.shown, request.hintsOf0And11And19);
        EXPECT_EQ(session.client.settings.getText("user_name"), request.storedName);
        EXPECT_EQ(session.client.auth.authLogic().getPassword(), request.password);
        EXPECT_EQ(session.client.role.getToken(), request.token);
    }
}

TEST(AccountService, ChangesNothingWithoutAClearSuccess)
{
    // Success takes a plain number 0 in the object of a 200 reply. 4294967296 is 2 to the power of
    // 32 and would become 0 if cut to 32 bits, "0" is a string, and the 502 fails although its
    // body says 0.
    const std::tuple<int, const char*, Outcome, Lines> cases[] = {
        {200, R"({"error_code": 4})", Outcome::Refused, {"hint 419"}},
        {200, R"({"error_code": 12, "retries": 0})", Outcome::Refused, {"hint 427"}},
        {200, R"({"a": 4, "b": 4, "c": 4})", Outcome::Refused, {"hint 419"}},
        {200, R"({"error_code": "0"})", Outcome::Refused, {}},
        {200, R"({"error_code": 4294967296})", Outcome::Refused, {}},
        {200, "[0]", Outcome::Refused, {}},
        {502, R"({"error_code": 0})", Outcome::HttpFailure, {}},
    };
    for (const auto& [status, reply, outcome, shown] : cases) {
        SCOPED_TRACE(reply);
        AccountSession session;
        EXPECT_EQ(session.ask(kRequests[0], status, reply), outcome);
        EXPECT_EQ(session.client.display.shown, shown);
        EXPECT_EQ(session.client.role.getToken(), "tok");
        EXPECT_EQ(session.client.settings.getText("user_name"), "");
    }

    // Unlike the failed registration above, which shows nothing, a failed bind gives a hint.
    AccountSession guest;
    EXPECT_EQ(guest.ask(kRequests[1], 502, ""), Outcome::HttpFailure);
    EXPECT_EQ(guest.client.display.shown, Lines{"hint 404"}) << "the account is not bound";
}

TEST(AccountService, SendsADoubleClickOnce)
{
    AccountSession session;
    int answers = 0;
    session.web.answerWith(200, R"({"error_code": 0})");
    // Both clicks are accepted, yet one request goes out and one callback runs.
    for (int click = 0; click < 2; ++click)
        EXPECT_TRUE(kRequests[0].send(session.service, [&](Outcome) { ++answers; }));
    session.untilHttpIsIdle();
    EXPECT_EQ(session.web.requests.size(), 1u);
    EXPECT_EQ(answers, 1);
}

TEST(AccountService, TellsFormalAccountsFromGuests)
{
    // No verdict means that the callback did not run. A telno of false is enough for Formal, while
    // three empty strings leave the matter open.
    const std::tuple<int, const char*, std::optional<Verdict>, Lines> cases[] = {
        {200, R"({"accountName": "", "telno": false})", Verdict::Formal, {}},
        {200, R"({"accountName": "", "email": "", "telno": ""})", Verdict::Unchanged, {}},
        {200, R"({"error_code": 26})", Verdict::Guest, {}},
        {200, R"({"error_code": 11})", std::nullopt, {"hint 426"}},
        {200, "<html>", std::nullopt, {}},
        {500, "{}", std::nullopt, {"alert 404"}},
    };
    for (const auto& [status, reply, expected, shown] : cases) {
        SCOPED_TRACE(reply);
        AccountSession session;
        std::optional<Verdict> verdict;
        session.web.answerWith(status, reply);
        session.service.checkFormalAccount([] { return true; }, [&](Verdict is) { verdict = is; });
        session.untilHttpIsIdle();
        EXPECT_EQ(verdict, expected);
        EXPECT_EQ(session.client.display.shown, shown);
    }

    // The answer that bound a guest's account may have been lost. A known name stays.
    const std::tuple<const char*, const char*, const char*> names[] = {
        {"text 453", R"({"accountName": "ann", "telno": "08", "email": "a@b"})", "ann"},
        {"text 453", R"({"accountName": "", "telno": "08", "email": "a@b"})", "08"},
        {"text 453", R"({"telno": false, "email": "a@b"})", "a@b"},
        {"", R"({"accountName": "ann"})", "ann"},
        {"a@b", R"({"accountName": "ann", "email": "a@b"})", "a@b"},
    };
    // The name is taken from account name, phone number and email in this order, skipping what is
    // empty or false. It replaces only an empty name or "text 453". Settings and passport must
    // agree afterwards.
    for (const auto& [stored, reply, expected] : names) {
        SCOPED_TRACE(reply);
        AccountSession session;
        session.client.settings.setText("user_name", stored);
        session.client.auth.authLogic().setPassport(stored);
        session.web.answerWith(200, reply);
        session.service.checkFormalAccount([] { return true; },
                                           [](Verdict is) { EXPECT_EQ(is, Verdict::Formal); });
        session.untilHttpIsIdle();
        EXPECT_EQ(session.client.settings.getText("user_name"), expected);
        EXPECT_EQ(session.client.auth.authLogic().getPassport(), expected);
    }

    // Nobody waits for it any more, or another account is on its way in.
    AccountSession session;
    const auto ask = [&](bool isWanted) {
        return session.service.checkFormalAccount([=] { return isWanted; },
                                                  [](Verdict) { FAIL(); });
    };
    // Four rounds, none of which may give a verdict or a message. If isWanted is false nobody
    // waits; if it is true, the password typed meanwhile makes the answer void.
    for (const bool isWanted : {false, true}) {
        for (const int status : {200, 500}) {
            session.web.answerWith(status, R"({"error_code": 26})");
            // Emptied before each request, as the round before left it filled.
            session.client.auth.authLogic().setPassword("");
            EXPECT_TRUE(ask(isWanted));
            session.client.auth.authLogic().setPassword("typed");
            session.untilHttpIsIdle();
        }
    }
    EXPECT_EQ(session.client.display.shown, Lines());
    // Without a token there is no account to ask about, so the call itself returns false.
    session.client.role.setToken("");
    EXPECT_FALSE(ask(true));
}

TEST(AccountService, OnlyFalseSaysThatNoNumberIsBound)
{
    const std::pair<std::string, std::optional<std::string>> cases[] = {
        {R"("66812345678")", "66812345678"}, {"false", ""}, {R"("")", std::nullopt}};
    for (const auto& [sent, expected] : cases) {
        AccountSession session;
        // Starts with a value that no case expects, so a callback that never ran cannot pass for a
        // missing number.
        auth::AccountRecord record{.telno = "no answer"};
        session.web.answerWith(200, R"({"telno": )" + sent + "}");
        session.service.lookUpAccount([&](const auth::AccountRecord& read) { record = read; });
        session.untilHttpIsIdle();
        EXPECT_EQ(record.telno, expected) << sent;
    }
}

TEST(AccountService, SendsNothingThatBreaksAnInputRule)
{
    AccountSession session;
    AccountService& service = session.service;
    // Returns the number of the hint and empties the display for the next call. "hint 416" gives
    // 416, as the number starts after five characters; 0 stands for no hint.
    const auto hintFor = [&](bool isSent) {
        EXPECT_FALSE(isSent);
        const Lines shown = std::exchange(session.client.display.shown, {});
        EXPECT_LE(shown.size(), 1u);
        return shown.empty() ? 0 : std::stoi(shown[0].substr(5));
    };
    // One name can get two numbers: " ann" gives 414 on registering and 416 on binding. An empty
    // name is refused without a word.
    const std::tuple<const char*, int, int> names[] = {
        {"", 0, 0}, {"1ann", 416, 416}, {" ann", 414, 416}, {"1@", 414, 414}, {"กa", 414, 416}};
    for (const auto& [name, onRegister, onBind] : names) {
        EXPECT_EQ(hintFor(service.registerUserName(name, "p", "p", {})), onRegister) << name;
        EXPECT_EQ(hintFor(service.bindGuestUserName(name, "p", "p", {})), onBind) << name;
    }
    EXPECT_EQ(hintFor(service.registerUserName("a#b", "p", "p", {})), 414);
    EXPECT_EQ(hintFor(service.registerUserName("1", "p", "P", {})), 413);
    EXPECT_EQ(hintFor(service.bindGuestEmail("ab", "p", "p", {})), 420);
    EXPECT_EQ(hintFor(service.bindFormalEmail("ab", {})), 420);
    EXPECT_EQ(hintFor(service.bindFormalPhone("", "1", {})), 436);
    EXPECT_EQ(hintFor(service.sendSmsCode("0812345678")), 422);
    EXPECT_EQ(hintFor(service.sendSmsCode("0812345678x")), 422);
    EXPECT_TRUE(session.client.http.isIdle());

    // Lengths from 6 to 30 pass. Both limits divide by 6 while 5 and 31 do not, so the remainder
    // tells them apart; it would not do so for other lengths.
    for (const int bytes : {5, 6, 30, 31})
        EXPECT_EQ(auth::checkLoginPassword(std::string(bytes, 'x')) == 415, bytes % 6 != 0);
    EXPECT_EQ(auth::trimmed("\t\v a b\r\n\f"), "a b");
}

} // namespace
