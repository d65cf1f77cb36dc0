// What a save holds, and what the server makes of one that is old, large or unusable.
#include "base/files.h"
#include "base/log.h"
#include "protocols/fuben/messages.h"
#include "server/bag.h"
#include "server/game.h"
#include "server/progress.h"
#include "support/files/game_config.h"
#include "support/session/session_test.h"

#include <gmock/gmock.h>
#include <sqlite3.h>

#include <signal.h>
#include <sys/resource.h>

namespace {

void runSql(const std::filesystem::path& file, const char* sql)
{
    sqlite3* store = nullptr;
    sqlite3_open(file.c_str(), &store);
    EXPECT_EQ(sqlite3_exec(store, sql, nullptr, nullptr, nullptr), SQLITE_OK);
    sqlite3_close(store);
}

class Saves : public SessionTest {
protected:
    using SessionTest::SessionTest;

    bool addItem(int itemId, int count = 1)
    {
        bool isGiven = false;
        server->act([&](server::Game& game) {
            isGiven = server::addItem(game, game.roles[id], itemId, count);
            saveAndTell(game, game.roles[id]);
        });
        awaitEcho(player);
        return isGiven;
    }

    void restart()
    {
        player.net.close();
        server.stop();
        server.start();
        logIn(player);
    }

    const role::RoleInfo& info() { return player.role.getSelf().getInfo(); }

    BareClient& player = addPlayer("มะลิ");
    const protocols::RoleId id = player.role.getSelf().getId();
};

TEST(SaveFile, OneFromBeforeVersionsStillOpens)
{
    const TempFolder folder;
    // The record is {"name": "Mali", "level": 7, "mainHeroId": 20001}.
    runSql(folder.path() / "world.sqlite", R"(
        CREATE TABLE roles (
            id INTEGER PRIMARY KEY, accountId INTEGER NOT NULL, zoneId INTEGER NOT NULL,
            name TEXT NOT NULL COLLATE NOCASE, info BLOB NOT NULL, energyTime INTEGER NOT NULL,
            UNIQUE (accountId, zoneId), UNIQUE (zoneId, name));
        INSERT INTO roles VALUES (1, 1, 6, 'Mali',
            x'83A46E616D65A44D616C69A56C6576656C07AA6D61696E4865726F4964CD4E21', 0);)");

    for (int level = 7; level <= 8; ++level) {
        const auto server = server::Server::start(gameConfig(), {.dataFolder = folder.path()});
        ASSERT_TRUE(server);
        EXPECT_TRUE(server->act([&](server::Game& game) {
            server::Role& role = game.roles[1];
            EXPECT_EQ(role.info.name, "Mali");
            EXPECT_EQ(role.info.level++, level);
            game.roles.save(role);
        }));
    }
}

TEST(SaveFile, OneThatCannotBeUsedIsNamedAndLeftAlone)
{
    using Path = std::filesystem::path;
    const std::function<void(const Path&)> spoilers[] = {
        [](const Path& file) { writePrivateFile(file, std::string(9000, 'x')); },
        [](const Path& file) { resize_file(file, file_size(file) / 2); },
        [](const Path& file) { runSql(file, "PRAGMA user_version = 1000"); },
    };
    for (const auto& spoil : spoilers) {
        const TempFolder folder;
        const Path file = folder.path() / "world.sqlite";
        ASSERT_TRUE(server::Server::start(gameConfig(), {.dataFolder = folder.path()}));
        spoil(file);
        const auto spoilt = readFile(file);

        const LogCapture log;
        EXPECT_FALSE(server::Server::start(gameConfig(), {.dataFolder = folder.path()}));
        EXPECT_TRUE(log.contains(file.string()));
        EXPECT_TRUE(readFile(file) == spoilt);
    }
}

TEST(SaveFile, OneThatHasLostAFileIsRefusedByTheFilesName)
{
    const TempFolder world;
    auto server = server::Server::start(gameConfig(), {.dataFolder = world.path()});
    // As the world has it while its server runs, or after it was killed.
    const auto openWithout = [&](std::string_view lost) {
        const TempFolder copy;
        for (const auto& file : std::filesystem::directory_iterator(world.path()))
            if (file.path().filename() != lost)
                std::filesystem::copy(file, copy.path());
        const LogCapture log;
        const bool opens =
            server::Server::start(gameConfig(), {.dataFolder = copy.path()}) != nullptr;
        EXPECT_TRUE(opens || log.contains((copy.path() / lost).string()));
        return opens;
    };
    EXPECT_TRUE(openWithout(""));
    EXPECT_FALSE(openWithout("world.sqlite"));
    EXPECT_FALSE(openWithout("world.sqlite-wal"));
    server.reset();
    EXPECT_FALSE(exists(world.path() / "world.sqlite-wal"));
    EXPECT_TRUE(openWithout("world.sqlite-wal")) << "it ended in order";

    // All that an older server had written to the file itself when it was killed in its first
    // hours.
    std::filesystem::remove(world.path() / "world.sqlite");
    runSql(world.path() / "world.sqlite", "PRAGMA journal_mode = WAL");
    EXPECT_FALSE(openWithout("world.sqlite-wal"));
    EXPECT_TRUE(openWithout("gate.pub")) << "the first start had not ended";
}

TEST(SaveFile, OneWhoseServerEndedOnAFullDiskOpensOnceThereIsRoom)
{
    const TempFolder folder;
    const auto start = [&] {
        return server::Server::start(gameConfig(), {.dataFolder = folder.path()});
    };
    auto server = start();
    ASSERT_TRUE(server);
    const auto sizeOf = [&](const char* name) { return file_size(folder.path() / name); };
    while (sizeOf("world.sqlite-wal") <= sizeOf("world.sqlite"))
        server->act([](server::Game& game) { game.accounts.create(); });

    // The log cannot grow any more, while what lies in the save itself can still be written.
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    const auto formerly = signal(SIGXFSZ, SIG_IGN);
    const rlimit full{.rlim_cur = sizeOf("world.sqlite-wal"), .rlim_max = before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    server.reset();
    EXPECT_FALSE(start());
    setrlimit(RLIMIT_FSIZE, &before);
    signal(SIGXFSZ, formerly);
    EXPECT_TRUE(start());
}

TEST(SaveFile, ADamagedRecordIsNamedByTableAndId)
{
    const TempFolder folder;
    const auto start = [&] {
        return server::Server::start(gameConfig(), {.dataFolder = folder.path()});
    };
    ASSERT_TRUE(start());
    runSql(folder.path() / "world.sqlite",
           "INSERT INTO roles (id, accountId, zoneId, name, info, energyTime)"
           " VALUES (7, 1, 6, 'Mali', x'83', 0)");
    const LogCapture log;
    EXPECT_TRUE(start());
    EXPECT_TRUE(log.contains("FROM roles WHERE id = 7"));
}

TEST(SaveFile, KeepsEveryShiftOfItsClock)
{
    const TempFolder folder;
    const auto timeAfter = [&](std::int64_t shift) {
        std::int64_t time = 0;
        server::Server::start(gameConfig(), {.dataFolder = folder.path(), .clockShift = shift})
            ->act([&](server::Game& game) { time = game.clock.now(); });
        return time;
    };
    const std::int64_t start = timeAfter(0);
    timeAfter(server::kDay);
    timeAfter(server::kDay);
    EXPECT_EQ((timeAfter(0) - start) / server::kDay, 2);
}

TEST_F(Saves, TheLargestRoleReachesItsClientAndALargerOneIsStillRead)
{
    changeRole(player, [](role::RoleInfo& role) {
        while (role.passedFubens.size() < 1538)
            role.passedFubens.push_back({10001 + int(role.passedFubens.size()), 3});
        while (role.items.size() < server::kMostItemKinds)
            role.items.push_back({role.items.size() + 1, 190000 + int(role.items.size()), 100'000});
        role.friends.assign(100, {1'000'000, "กกกกกกกกกกกกกกกก"});
    });
    restart();
    EXPECT_EQ(info().passedFubens.size(), 1538u);
    EXPECT_EQ(info().items.size(), 800u);

    player.net.close();
    server.changeRole(id, [](role::RoleInfo& role) { role.items.resize(9000); });
    EXPECT_TRUE(server.changeRole(id, [](auto& role) { EXPECT_EQ(role.items.size(), 9000u); }));
}

TEST_F(Saves, EnergyGrowsByTheServersClockAlsoWhileItIsDown)
{
    changeRole(player, [](role::RoleInfo& role) { role.energy = 0; });
    server.passTime(310);
    awaitEcho(player);
    EXPECT_EQ(info().serverTime, server.now());
    EXPECT_EQ(info().energy, 10);
    EXPECT_EQ(info().energySeconds, 10);

    player.net.close();
    server.stop();
    server.passTime(server::kHour - 311);
    restart();
    EXPECT_EQ(info().energy, 119);
    server.passTime(1);
    awaitEcho(player);
    EXPECT_EQ(info().energy, 120) << "an hour after it was empty";

    server.passTime(server::kHour);
    awaitEcho(player);
    changeRole(player, [](role::RoleInfo& role) { role.energy -= 5; });
    awaitEcho(player);
    EXPECT_EQ(info().energy, 115) << "a full bar saves up no time";
}

TEST_F(Saves, LiveOnWhenTheMachinesClockIsPutBack)
{
    constexpr int kYear = 365 * server::kDay;
    const std::filesystem::path file = server.dataFolder() / "world.sqlite";
    server.passTime(kYear);
    awaitEcho(player);
    std::int64_t latest = info().serverTime;

    const std::pair<const char*, std::function<void()>> cases[] = {
        {"while the server runs", [&] { server.passTime(-kYear / 2); }},
        {"between two sessions",
         [&] {
             server.stop();
             server.passTime(-kYear / 2);
         }},
        {"before a server that kept no time",
         [&] {
             server.stop();
             runSql(file, "DELETE FROM states WHERE name = 'clock'");
         }},
    };
    for (const auto& [name, putBack] : cases) {
        SCOPED_TRACE(name);
        changeRole(player, [](role::RoleInfo& role) { role.energy = 0; });
        putBack();
        restart();
        EXPECT_EQ(info().serverTime, latest);
        server.passTime(300);
        awaitEcho(player);
        EXPECT_EQ(std::exchange(latest, info().serverTime) + 300, info().serverTime);
        EXPECT_EQ(info().energy, 10);
    }

    server.passTime(3 * kYear / 2);
    awaitEcho(player);
    EXPECT_EQ(info().serverTime, server.now()) << "the machine's clock has been put right again";
}

TEST_F(Saves, APackIsOpenedOnReceiptAndAFullBagTakesAllOfItOrNothing)
{
    std::optional<int> balance;
    player.net.addObserver<role::SYuanbao>([&](const role::SYuanbao& is) { balance = is.num; });
    EXPECT_TRUE(addItem(140002, 3));
    EXPECT_EQ(balance, 30);
    for (const int nothing : {141501, 144257, 999}) // empty; names no real item; no row
        EXPECT_TRUE(addItem(nothing));
    EXPECT_EQ(info().items.size(), 1u) << "the hero's card alone";

    const auto packs = gameConfig()["citemgift"].rows();
    const auto pack = std::ranges::find_if(packs, [](const cfg::Row* row) {
        return row->number("money") > 0 && row->filledRecords("prop").size() >= 4;
    });
    ASSERT_NE(pack, packs.end());
    changeRole(player, [](role::RoleInfo& role) { role.items.resize(799, {2, 1, 1}); });
    EXPECT_FALSE(addItem((*pack)->id()));
    EXPECT_EQ(info().items.size(), 799u);
    EXPECT_EQ(info().money, 0);

    EXPECT_TRUE(addItem(10001, 5));
    EXPECT_FALSE(addItem(10002));
    EXPECT_TRUE(addItem(10001, 2));
    EXPECT_EQ(server::findItem(info(), 10001)->num, 7);
}

class HeadStart : public Saves {
protected:
    HeadStart() : Saves({.headStart = true}) {}
};

TEST_F(HeadStart, OpensTheCampAndTheStagesBehindItWithAWeaponThatShines)
{
    EXPECT_EQ(info().level, 40);
    EXPECT_EQ(info().yuanbao, 20'000);
    EXPECT_TRUE(info().starsIn(10216));

    std::optional<fight::SStartFight> start;
    player.net.addObserver<fight::SStartFight>([&](const fight::SStartFight& is) { start = is; });
    player.net.sendProtocol(fuben::CEnterFuben{.fubenId = 10217});
    awaitEcho(player);
    const fight::ModelInfo model = start.value().activeFighters.front().modelInfo;
    EXPECT_THAT(model.weaponInlaidStones, testing::Contains(80602));
    EXPECT_GT(model.weaponStrengthLevel, 0);
}

} // namespace
