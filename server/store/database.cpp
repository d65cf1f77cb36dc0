#include "server/store/database.h"

#include "base/files.h"
#include "base/log.h"

#include <sqlite3.h>

namespace server {
namespace {

// With the write-ahead log a commit has reached the system before the answer goes out, so a killed
// server loses nothing that it has confirmed. The lock keeps a second server out, whose sessions
// would overwrite the roles of the first.
constexpr const char* kSchema = R"(
    PRAGMA locking_mode = EXCLUSIVE;
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = NORMAL;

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

void check(int result, sqlite3* database)
{
    if (result != SQLITE_OK && result != SQLITE_ROW && result != SQLITE_DONE)
        throw StoreError(sqlite3_errmsg(database));
}

void check(int result, sqlite3_stmt* statement)
{
    check(result, sqlite3_db_handle(statement));
}

} // namespace

Rows::Rows(sqlite3* database, const char* sql) : mStatement(nullptr, sqlite3_finalize)
{
    sqlite3_stmt* statement = nullptr;
    check(sqlite3_prepare_v2(database, sql, -1, &statement, nullptr), database);
    mStatement.reset(statement);
}

void Rows::bind(int place, std::int64_t number)
{
    check(sqlite3_bind_int64(mStatement.get(), place, number), mStatement.get());
}

void Rows::bind(int place, std::string_view text)
{
    check(sqlite3_bind_text(mStatement.get(), place, text.data(), text.size(), SQLITE_TRANSIENT),
          mStatement.get());
}

void Rows::bind(int place, Blob blob)
{
    check(sqlite3_bind_blob(mStatement.get(), place, blob.bytes.data(), blob.bytes.size(),
                            SQLITE_TRANSIENT),
          mStatement.get());
}

bool Rows::next()
{
    const int result = sqlite3_step(mStatement.get());
    check(result, mStatement.get());
    return result == SQLITE_ROW;
}

std::int64_t Rows::number(int column) const
{
    return sqlite3_column_int64(mStatement.get(), column);
}

std::string Rows::text(int column) const
{
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(mStatement.get(), column));
    return bytes ? std::string(bytes, sqlite3_column_bytes(mStatement.get(), column)) : "";
}

Database::Database(const std::filesystem::path& file) : mHandle(nullptr, sqlite3_close)
{
    // SQLite gives its side files the rights of this one.
    if (std::error_code ignored; !std::filesystem::exists(file, ignored))
        writePrivateFile(file, "");

    sqlite3* handle = nullptr;
    const int result = sqlite3_open(file.c_str(), &handle);
    mHandle.reset(handle);
    check(result, handle);
    const int schemaResult = sqlite3_exec(handle, kSchema, nullptr, nullptr, nullptr);
    if (schemaResult == SQLITE_BUSY)
        throw StoreError(file.string() + " is in use, perhaps by another server");
    check(schemaResult, handle);
}

std::int64_t Database::lastInsertedId() const
{
    return sqlite3_last_insert_rowid(mHandle.get());
}

void Database::rollBack(const StoreError& error)
{
    logError("the store has failed: {}", error.what());
    sqlite3_exec(mHandle.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

} // namespace server
