#include "server/store/schema.h"

namespace server {
namespace {

// The first saves carry no version, and have these tables already.
constexpr const char* kAccountsRolesAndFights = R"(
    CREATE TABLE IF NOT EXISTS accounts (
        id INTEGER PRIMARY KEY, name TEXT UNIQUE, email TEXT UNIQUE, telno TEXT UNIQUE,
        passwordHash TEXT);
    CREATE TABLE IF NOT EXISTS tokens (digest BLOB PRIMARY KEY, accountId INTEGER NOT NULL);
    CREATE TABLE IF NOT EXISTS roles (
        id INTEGER PRIMARY KEY, accountId INTEGER NOT NULL, zoneId INTEGER NOT NULL,
        name TEXT NOT NULL COLLATE NOCASE, info BLOB NOT NULL, energyTime INTEGER NOT NULL,
        UNIQUE (accountId, zoneId), UNIQUE (zoneId, name));
    CREATE TABLE IF NOT EXISTS fights (
        id INTEGER PRIMARY KEY AUTOINCREMENT, roleId INTEGER UNIQUE, record BLOB NOT NULL);
    CREATE TABLE IF NOT EXISTS fightEvents (
        fightId INTEGER NOT NULL, serial INTEGER NOT NULL, type INTEGER NOT NULL,
        body BLOB NOT NULL, PRIMARY KEY (fightId, serial)) WITHOUT ROWID;
)";

// `level` and `rank` repeat what `info` holds, so that roles can be searched by them.
constexpr const char* kDaysStatesAndReports = R"(
    ALTER TABLE roles ADD COLUMN day INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE roles ADD COLUMN level INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE roles ADD COLUMN rank INTEGER NOT NULL DEFAULT 0;
    CREATE INDEX rolesByRank ON roles (zoneId, rank, level, accountId);
    CREATE TABLE states (
        owner INTEGER NOT NULL, name TEXT NOT NULL, record BLOB NOT NULL,
        PRIMARY KEY (owner, name));
    CREATE TABLE reports (
        id INTEGER PRIMARY KEY AUTOINCREMENT, time INTEGER NOT NULL, stream BLOB NOT NULL);
    CREATE INDEX reportsByTime ON reports (time);
)";

constexpr const char* kLadder = R"(
    CREATE TABLE ladder (
        roleId INTEGER PRIMARY KEY, bestStreak INTEGER NOT NULL DEFAULT 0,
        weekRank INTEGER NOT NULL DEFAULT 0, isWeekRewardWaiting INTEGER NOT NULL DEFAULT 0);
)";

constexpr const char* kFightersOfReports = R"(
    ALTER TABLE reports ADD COLUMN attackerId INTEGER NOT NULL DEFAULT 0;
    ALTER TABLE reports ADD COLUMN defenderId INTEGER NOT NULL DEFAULT 0;
)";

// A step that has shipped never changes and never moves: add a new one at the end.
constexpr const char* kSteps[] = {
    kAccountsRolesAndFights,
    kDaysStatesAndReports,
    kLadder,
    kFightersOfReports,
};

} // namespace

std::span<const char* const> schemaSteps()
{
    return kSteps;
}

} // namespace server
