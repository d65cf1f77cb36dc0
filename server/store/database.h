#pragma once

#include "protocols/codec.h"

#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// The store cannot be read or written. Whoever opened the transaction catches it.
struct StoreError : std::runtime_error {
    using runtime_error::runtime_error;
};

// A value that is bytes and no text.
struct Blob {
    std::string_view bytes;
};

// The result of one statement, row by row.
class Rows {
public:
    bool next();
    std::int64_t number(int column) const;
    std::string text(int column) const; // also the bytes of a blob

    template <protocols::Record T>
    T record(int column) const
    {
        if (auto decoded = protocols::decode<T>(text(column), protocols::Source::Store))
            return std::move(*decoded);
        throw StoreError("a record is damaged: " + statement());
    }

private:
    friend class Database;

    Rows(sqlite3* database, const char* sql);
    // With its values, which tell table and id. It is logged, so no query for records binds a
    // secret.
    std::string statement() const;
    void bind(int place, std::int64_t number);
    void bind(int place, std::string_view text);
    void bind(int place, Blob blob);

    template <protocols::Record T>
    void bind(int place, const T& record)
    {
        bind(place, Blob{protocols::encodeBody(record)});
    }

    std::unique_ptr<sqlite3_stmt, int (*)(sqlite3_stmt*)> mStatement;
};

// The one SQLite file. Values only ever reach a statement as bound parameters: numbers, texts,
// blobs, and records with PROTOCOL_FIELDS.
class Database {
public:
    // Brings the file up to the latest schema. `isFirst` when the folder has never held a world: a
    // missing file is made only then. The error that it throws names the file.
    Database(const std::filesystem::path& file, bool isFirst);
    ~Database();
    Database(const Database&) = delete;
    Database& operator=(const Database&) = delete;

    template <class... Values>
    Rows query(const char* sql, const Values&... values)
    {
        Rows rows(mHandle.get(), sql);
        [[maybe_unused]] int place = 0;
        (rows.bind(++place, values), ...);
        return rows;
    }

    template <class... Values>
    void execute(const char* sql, const Values&... values)
    {
        query(sql, values...).next();
    }

    std::int64_t lastInsertedId() const;
    // Of rows, since the file was opened.
    std::int64_t changeCount() const;

    // Runs `work` so that all of its changes are kept or none; false, and logged, for none.
    template <class Work>
    bool transact(Work&& work)
    {
        try {
            execute("BEGIN");
            work();
            execute("COMMIT");
            return true;
        } catch (const StoreError& error) {
            rollBack(error);
            return false;
        }
    }

private:
    void open(bool isFirst);
    void keepLog(bool isKept);
    void upgrade();
    std::int64_t numberOf(const char* sql);
    void runScript(const std::string& sql);
    void rollBack(const StoreError& error);

    std::filesystem::path mFile;
    std::unique_ptr<sqlite3, int (*)(sqlite3*)> mHandle;
};

} // namespace server
