#include "base/log.h"
#include "fighting_client.h"
#include "support/session/session_test.h"

#include <fmt/core.h>
#include <gmock/gmock.h>

#include <random>

namespace {

using testing::HasSubstr;

class ServerRefusals : public SessionTest {
protected:
    std::string answerTo(std::uint16_t port, std::string_view request)
    {
        Socket socket = Socket::connect(port);
        socket.write(request);
        std::string answer;
        until([&] {
            answer += socket.read();
            return !socket.isOpen();
        });
        return answer;
    }

    std::string post(std::string_view path, std::string_view token, std::string_view body)
    {
        return answerTo(server.httpPort(),
                        fmt::format("POST /account/{} HTTP/1.1\r\nAuthorization: Bearer {}\r\n"
                                    "Content-Length: {}\r\n\r\n{}",
                                    path, token, body.size(), body));
    }

    BareClient& client = addClient();
};

TEST_F(ServerRefusals, TheAccountServiceSaysWhatIsWrong)
{
    registerGuest(client);
    const std::string guest = client.role.getToken();
    BareClient& other = addClient();
    registerGuest(other);
    const std::string stranger = other.role.getToken();
    const std::string sound = "&password=secret1&confirmpassword=secret1";
    const struct {
        const char* path;
        std::string token;
        std::string body;
        int code;
    } steps[] = {
        {"registerjson", "", "type=3&username=mali&password=secret1&confirmpassword=secret2", 1},
        {"registerjson", "", "%", 2},
        {"registerjson", "", "type=3&username=mali&password=short&confirmpassword=short", 3},
        {"registerjson", "", "type=9&username=mali" + sound, 4},
        {"registerjson", guest, "type=1&username=a%40b%40c" + sound, 5},
        {"registerjson", "", "type=3&username=x'%3B--" + sound, 6},
        {"registerjson", guest, "type=2&username=123" + sound, 7},
        {"registerjson", guest, "type=2&username=66812345678&validatecode=" + sound, 8},
        {"registerjson", "", "type=3&username=mali&access_token=" + guest + sound, 10},
        {"me", "forged", "", 10},
        {"me", guest, "email=a%40b", 26},
        {"registerjson", "", "type=3&username=mali" + sound, 0},
        {"registerjson", guest, "type=3&username=MALI" + sound, 11},
        {"registerjson", guest, "type=1&username=a%40b" + sound, 0},
        {"registerjson", guest, "type=3&username=other" + sound, 19},
        {"me", guest, "email=c%40d", 19},
        // The answer to a binding may get lost, so the account can ask for the same again.
        {"registerjson", guest, "type=1&username=A%40b" + sound, 0},
        {"me", guest, "email=A%40b", 0},
        {"registerjson", stranger, "type=1&username=a%40b" + sound, 11},
        {"registerjson", stranger, "type=3&username=other" + sound, 0},
        {"registerjson", stranger, "type=1&username=a%40b" + sound, 19},
        {"me", stranger, "email=a%40b", 11},
        {"registerjson", guest, "type=1&username=a%40b&password=other1&confirmpassword=other1", 19},
    };
    for (const auto& [path, token, body, code] : steps)
        EXPECT_THAT(post(path, token, body), HasSubstr(fmt::format("\"error_code\":{}}}", code)))
            << body;
}

TEST_F(ServerRefusals, ARoleNeedsAGoodNameAndBelongsToItsAccount)
{
    BareClient& owner = addClient();
    enterAsNewGuest(owner, "Mali");
    registerGuest(client);
    client.connect();
    untilShown(client, "createPlayerUI init");

    const std::pair<login::CCreateRole, const char*> cases[] = {
        {{"ก", 70001}, "hint 406"},
        {{std::string(17, 'a'), 70001}, "hint 40139"},
        {{"<c=00000000>", 70001}, "hint 40140"},
        {{"two\nlines", 70001}, "hint 40140"},
        {{"mALI", 70001}, "hint 40141"},
        {{"ชบา", 70001, 999}, "hint 9073"},
        {{"ชบา", 70005}, "hint 411"},
    };
    for (const auto& [request, hint] : cases) {
        client.display.shown.clear();
        client.net.sendProtocol(request);
        until([&] { return !client.display.shown.empty(); });
        EXPECT_EQ(client.display.shown.front(), hint) << request.name;
    }

    const LogCapture log;
    client.net.sendProtocol(login::CRoleLogin{.roleId = owner.role.getSelf().getId()});
    until([&] { return client.role.getBrokenReason() == gate::Broken_ProtocolError; });
    EXPECT_THAT(log.problems(), testing::ElementsAre(HasSubstr("LoggedIn: message 207")));
    EXPECT_TRUE(owner.isInWorld());
}

TEST_F(ServerRefusals, GarbageOnEveryPortChangesNothingForAnyoneElse)
{
    const LogCapture quiet;
    enterAsNewGuest(client);
    BareClient& vandal = addClient();
    enterAsNewGuest(vandal, "ชบา");
    const Socket silent[] = {Socket::connect(server.gatePort()),
                             Socket::connect(server.httpPort())};

    std::mt19937 random(7);
    const auto noise = [&](std::size_t size) {
        std::string bytes(size, '\0');
        std::ranges::generate(bytes, random);
        return bytes;
    };
    for (int round = 0; round < 200; ++round) {
        for (const std::uint16_t port : {server.gatePort(), server.httpPort()})
            Socket::connect(port).write(std::string(round % 4, '\0') + noise(random() % 3000));
        post("registerjson", "", noise(random() % 200));
    }
    EXPECT_THAT(answerTo(server.httpPort(), "GET /../identity.key HTTP/1.1\r\n\r\n"),
                HasSubstr(" 404 "));
    EXPECT_THAT(answerTo(server.httpPort(),
                         "POST /account/me HTTP/1.1\r\nTransfer-Encoding: chunked\r\n\r\n1;" +
                             std::string(30'000, 'x')),
                HasSubstr(" 400 "))
        << "an endless chunk header ends by its size, not by the time limit, which sends no answer";

    // Inside a true session: every type of message, empty and as noise.
    for (const protocols::Factory factory :
         {gate::factory(), login::factory(), fuben::factory(), fight::factory()})
        for (const protocols::Decoder& decoder : factory)
            for (const std::string& body : {std::string("\x80"), noise(20)}) {
                vandal.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
                vandal.net.sendPacket({decoder.type, body});
                server.poll();
                vandal.net.close();
                logIn(vandal);
            }

    FightingClient fights(client);
    alsoPoll = [&] { fights.frame(); };
    client.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    until([&] { return fights.outcome == FightingClient::Outcome::Ended; });
    EXPECT_FALSE(client.display.has("hint 472")) << "it never lost its connection";
}

} // namespace
