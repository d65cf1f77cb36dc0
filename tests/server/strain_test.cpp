// One peer, or the store, makes trouble: the others play on, and nothing is told that is not kept.
#include "base/files.h"
#include "base/log.h"
#include "fighting_client.h"
#include "server/progress.h"
#include "support/session/session_test.h"
#include "wire/channel.h"

#include <gmock/gmock.h>
#include <sqlite3.h>

namespace {

using auth::AccountService;

class ServerUnderStrain : public SessionTest {
protected:
    ServerUnderStrain() { enterAsNewGuest(player); }

    // Puts a server with other options in the place of the test's own.
    [[nodiscard]] std::unique_ptr<server::Server> replaceServer(server::Options options)
    {
        player.net.close();
        server.stop();
        options.dataFolder = server.dataFolder();
        options.gatePort = server.gatePort();
        options.httpPort = server.httpPort();
        auto other = server::Server::start(gameConfig(), options);
        alsoPoll = [&running = *other] { running.poll(); };
        return other;
    }

    void changeStore(const char* sql)
    {
        player.net.close();
        server.stop();
        sqlite3* store = nullptr;
        sqlite3_open((server.dataFolder() / "world.sqlite").c_str(), &store);
        EXPECT_EQ(sqlite3_exec(store, sql, nullptr, nullptr, nullptr), SQLITE_OK);
        sqlite3_close(store);
        server.start();
        logIn(player);
    }

    // Of the player's latest fight.
    int storedEvents()
    {
        int count = 0;
        server->act([&](server::Game& game) {
            const auto record = game.fights.of(player.role.getSelf().getId());
            count = game.fights.events(record.value().start.fightId).size();
        });
        return count;
    }

    const role::RoleInfo& info() { return player.role.getSelf().getInfo(); }

    const LogCapture log;
    BareClient& player = addClient();
};

TEST_F(ServerUnderStrain, PasswordGuessersWaitForEachOtherAndNobodyForThem)
{
    const auto withRealHashes = replaceServer({.longestSilence = TestServer::kPatience});
    bool isRegistered = false;
    addClient().auth.accountService().registerUserName("mali", "secret1", "secret1",
                                                       [&](auto) { isRegistered = true; });
    until([&] { return isRegistered; });
    logIn(player);

    constexpr int kGuessers = 10;
    int refused = 0;
    std::vector<BareClient*> guessers;
    while (guessers.size() < kGuessers) {
        BareClient& guesser = *guessers.emplace_back(&addClient());
        guesser.net.registerProtoHandler<gate::SemkeyOk>(
            [&](const gate::SemkeyOk&) { guesser.native.startCrypto(); });
        guesser.net.addObserver<gate::Broken>([&](const gate::Broken&) { ++refused; });
        guesser.connect();
        until([&] { return guesser.native.isEncrypted(); });
    }
    for (BareClient* guesser : guessers)
        guesser->net.sendProtocol(gate::UserLogin{.account = "mali", .token = "guess"});

    awaitEcho(player);
    EXPECT_LT(refused, kGuessers / 2);
    until([&] { return refused == kGuessers; });
}

TEST_F(ServerUnderStrain, WhoeverDoesNotTakeTheAnswersIsNotServedFurther)
{
    // Their answers are far more than the system holds for one socket.
    for (int request = 0; request < 400; ++request)
        player.net.sendProtocol(fight::CFubenFightReport{.fubenId = 10208});
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    player.net.sendProtocol(fight::BeginRound{1});
    for (int turn = 0; turn < 10; ++turn)
        server.poll();

    player.net.close();
    logIn(player);
    EXPECT_EQ(info().energy, role::kFullEnergy);
}

TEST_F(ServerUnderStrain, AStrangerKeepsNoPlaceByTalking)
{
    const auto impatient = replaceServer({.longestSilence = std::chrono::milliseconds(100)});
    Socket stranger = Socket::connect(server.gatePort());
    until([&] {
        stranger.write(wire::Channel().pack(protocols::encode(gate::KeepLive{})));
        return stranger.read(), !stranger.isOpen();
    });
}

TEST_F(ServerUnderStrain, AnEventThatNoFightProducesIsNotStored)
{
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    player.net.sendProtocol(fight::SkillEach{.result = {.addedEffects = std::vector(2000, 60001)}});
    until([&] { return player.role.isReconnect(); });
    EXPECT_EQ(player.role.getBrokenReason(), gate::Broken_ProtocolError);
}

TEST_F(ServerUnderStrain, EventsAfterAFightsEndAreConfirmedButNotStored)
{
    int confirmed = 0;
    player.net.addObserver<fight::SConfirmProto>([&](const auto& is) { confirmed = is.sn; });
    FightingClient fights(player);
    alsoPoll = [&] { fights.frame(); };
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    until([&] { return fights.outcome.has_value(); });
    awaitEcho(player);
    alsoPoll = nullptr;

    const int before = confirmed;
    const int stored = storedEvents();
    for (int event = 0; event < 100; ++event)
        player.net.sendProtocol(fight::EndSkill{});
    awaitEcho(player);
    EXPECT_GE(confirmed, before + 100);
    EXPECT_EQ(storedEvents(), stored);
}

TEST_F(ServerUnderStrain, ADuelThatIsNeverDecidedFillsNoStoreEvenAcrossResumptions)
{
    int fightId = 0;
    player.net.addObserver<fight::SStartFight>([&](const auto& is) { fightId = is.fightId; });
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    awaitEcho(player);
    const auto isThrownOut = [&] { return player.role.isReconnect(); };
    for (int batch = 0; batch < 8 && !isThrownOut(); ++batch) {
        player.net.sendProtocol(fight::CWillResume{.resume = true, .fightId = fightId});
        for (int event = 0; event < 1000; ++event)
            player.net.sendProtocol(fight::BeginRound{batch % 2});
        player.auth.lastRecvKeepAliveTime = 0;
        player.net.sendProtocol(gate::KeepLive{});
        until([&] { return player.auth.lastRecvKeepAliveTime != 0 || isThrownOut(); });
    }
    EXPECT_TRUE(isThrownOut());
    EXPECT_LE(storedEvents(), 5000);
}

TEST_F(ServerUnderStrain, AFightIsPaidOnceWhateverItsEventsAndResumptions)
{
    fight::SStartFight start;
    int awards = 0;
    player.net.addObserver<fight::SStartFight>([&](const fight::SStartFight& is) { start = is; });
    player.net.addObserver<fight::SFightAward>([&](const fight::SFightAward&) { ++awards; });
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    until([&] { return start.fightId != 0; });

    constexpr fight::Amount kMost = protocols::kLargestNumber;
    const int hero = start.activeFighters.front().fighterId;
    for (int round = 0; round < 2; ++round) {
        for (const fight::FighterPublic& monster : start.passiveFighters) {
            player.net.sendProtocol(fight::BeginRound{hero});
            player.net.sendProtocol(fight::Effect{hero, 0, kMost, -kMost});
            player.net.sendProtocol(fight::CRandNum{fight::RandType(-1), monster.fighterId});
            player.net.sendProtocol(fight::FighterRevive{hero, -kMost, kMost});
        }
        player.net.sendProtocol(fight::CWillResume{.resume = true, .fightId = start.fightId});
        awaitEcho(player);
        player.net.close();
        logIn(player);
    }
    EXPECT_EQ(awards, 3) << "each resumption tells of it again";
    EXPECT_EQ(info().money, 50);
}

TEST_F(ServerUnderStrain, AStepThatCannotBeStoredIsNeitherToldNorPaid)
{
    changeStore("CREATE TRIGGER full BEFORE INSERT ON fightEvents"
                " BEGIN SELECT RAISE(FAIL, 'disk full'); END");
    player.net.addObserver<role::SRoleInfo>([](const role::SRoleInfo&) { ADD_FAILURE(); });
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    player.net.sendProtocol(fight::BeginRound{1});
    untilShown(player, "hint 472");
    until([&] { return !player.role.isReconnect(); });
    EXPECT_EQ(info().energy, role::kFullEnergy);
    EXPECT_TRUE(log.contains("disk full"));
}

TEST_F(ServerUnderStrain, AFailedStepLeavesNoTraceWithAnotherPlayerEither)
{
    const auto id = player.role.getSelf().getId();
    EXPECT_FALSE(server->act([&](server::Game& game) {
        game.roles[id].info.yuanbao = 999;
        saveAndTell(game, game.roles[id]);
        throw server::StoreError("disk full");
    }));
    awaitEcho(player);
    EXPECT_EQ(info().yuanbao, 0);

    changeRole(player, [](role::RoleInfo& stored) { ++stored.yuanbao; });
    EXPECT_EQ(info().yuanbao, 1);
    EXPECT_FALSE(player.display.has("hint 472")) << "its connection has held";
}

TEST_F(ServerUnderStrain, AStageCostsNothingUntilItsFightHasBegun)
{
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    awaitEcho(player);
    player.net.close();
    logIn(player);
    EXPECT_EQ(info().energy, role::kFullEnergy);

    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    for (int round = 0; round < 2; ++round)
        player.net.sendProtocol(fight::BeginRound{1});
    awaitEcho(player);
    EXPECT_EQ(info().energy, role::kFullEnergy - 2);
}

TEST_F(ServerUnderStrain, AFightThatCannotBeStoredDoesNotBringTheClientBackForEver)
{
    changeStore("CREATE TRIGGER full BEFORE INSERT ON fightEvents"
                " BEGIN SELECT RAISE(FAIL, 'disk full'); END");
    FightingClient fights(player);
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10001});
    until([&] {
        fights.frame();
        player.frame(player.native.isConnected() ? 0 : 0.5);
        return player.display.has("alert 473") || player.display.shown.size() > 50;
    });
    EXPECT_TRUE(player.display.has("alert 473"));
}

TEST_F(ServerUnderStrain, ASecondServerLeavesTheFolderAlone)
{
    const auto published = readFile(server.sconFile());
    EXPECT_EQ(server::Server::start(gameConfig(), {.dataFolder = server.dataFolder()}), nullptr);
    EXPECT_EQ(readFile(server.sconFile()), published);
    awaitEcho(player);
}

TEST_F(ServerUnderStrain, AskingAgainAtOnceGivesNoNewGuessesAtAPhoneCode)
{
    const std::string phone = "66812345678";
    AccountService& service = player.auth.accountService();
    const auto binds = [&](const std::string& code) {
        std::optional<AccountService::Outcome> outcome;
        service.bindGuestPhone(phone, code, "secret1", "secret1", [&](auto is) { outcome = is; });
        until([&] { return outcome.has_value(); });
        return outcome == AccountService::Outcome::Success;
    };
    service.sendSmsCode(phone);
    awaitEcho(player);
    for (int guess = 0; guess < 5; ++guess)
        EXPECT_FALSE(binds("guess"));
    service.sendSmsCode(phone);
    awaitEcho(player);
    EXPECT_FALSE(binds(readFile(server.dataFolder() / "sms.txt").value().substr(12, 6)));
}

} // namespace
