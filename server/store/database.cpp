#include "server/store/database.h"

#include "base/files.h"
#include "base/log.h"
#include "server/store/schema.h"

#include <sqlite3.h>

namespace server {
namespace {

// With the write-ahead log a commit has reached the system before the answer goes out, so a killed
// server loses nothing that it has confirmed. The lock keeps a second server out, whose sessions
// would overwrite the roles of the first.
constexpr const char* kSettings = R"(
    PRAGMA locking_mode = EXCLUSIVE;
    PRAGMA journal_mode = WAL;
    PRAGMA synchronous = NORMAL;
)";

// SQLite leaves one number of the file's header to its user. It tells of a world whose latest
// changes are in the log beside the file, until its server has ended in order.
constexpr int kInUse = 1;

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

std::string Rows::statement() const
{
    const std::unique_ptr<char, decltype(&sqlite3_free)> text(
        sqlite3_expanded_sql(mStatement.get()), sqlite3_free);
    return text ? text.get() : "";
}

Database::Database(const std::filesystem::path& file, bool isFirst)
    : mFile(file), mHandle(nullptr, sqlite3_close)
{
    try {
        open(isFirst);
        upgrade();
        runScript(
            fmt::format("PRAGMA application_id = {}; PRAGMA wal_checkpoint(TRUNCATE)", kInUse));
    } catch (const StoreError& error) {
        throw StoreError(fmt::format("{}: {}", mFile.string(), error.what()));
    }
}

Database::~Database()
{
    const char* unmark = "PRAGMA application_id = 0";
    if (sqlite3_exec(mHandle.get(), unmark, nullptr, nullptr, nullptr) == SQLITE_OK)
        keepLog(false);
}

void Database::open(bool isFirst)
{
    std::error_code ignored;
    if (!std::filesystem::exists(mFile, ignored)) {
        if (!isFirst)
            throw StoreError("it is missing");
        // SQLite gives its side files the rights of this one.
        writePrivateFile(mFile, "");
    }
    const std::string log = mFile.string() + "-wal";
    const bool hasLog = std::filesystem::exists(log, ignored);

    sqlite3* handle = nullptr;
    const int result = sqlite3_open(mFile.c_str(), &handle);
    mHandle.reset(handle);
    check(result, handle);
    if (sqlite3_db_readonly(handle, "main"))
        throw StoreError("it cannot be written");
    runScript(kSettings);

    // An older server has not marked its file, which is empty if it was killed in its first hours.
    const bool isEmpty = numberOf("SELECT count(*) FROM sqlite_master") == 0;
    if (!hasLog && (numberOf("PRAGMA application_id") == kInUse || (isEmpty && !isFirst)))
        throw StoreError(fmt::format("its latest changes are in {}, which is missing", log));
    keepLog(true);

    Rows verdict = query("PRAGMA quick_check(1)");
    if (!verdict.next() || verdict.text(0) != "ok")
        throw StoreError("it is damaged");
}

// SQLite merges the log into the file and removes it as it closes, also after a start that has
// failed. It must not while the file is marked, or on a full disk the mark would stay alone.
void Database::keepLog(bool isKept)
{
    sqlite3_db_config(mHandle.get(), SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, int(isKept), nullptr);
}

void Database::upgrade()
{
    const auto steps = schemaSteps();
    std::size_t version = numberOf("PRAGMA user_version");
    if (version > steps.size())
        throw StoreError("it was saved by a newer server");

    for (; version < steps.size(); ++version)
        runScript(
            fmt::format("BEGIN; {} PRAGMA user_version = {}; COMMIT", steps[version], version + 1));
}

void Database::runScript(const std::string& sql)
{
    const int result = sqlite3_exec(mHandle.get(), sql.c_str(), nullptr, nullptr, nullptr);
    if (result == SQLITE_BUSY)
        throw StoreError("it is in use, perhaps by another server");
    check(result, mHandle.get());
}

std::int64_t Database::numberOf(const char* sql)
{
    Rows row = query(sql);
    return row.next() ? row.number(0) : 0;
}

std::int64_t Database::changeCount() const
{
    return sqlite3_total_changes64(mHandle.get());
}

std::int64_t Database::lastInsertedId() const
{
    return sqlite3_last_insert_rowid(mHandle.get());
}

void Database::rollBack(const StoreError& error)
{
    logError("the store {} has failed: {}", mFile.string(), error.what());
    sqlite3_exec(mHandle.get(), "ROLLBACK", nullptr, nullptr, nullptr);
}

} // namespace server
