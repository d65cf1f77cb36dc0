#include "server/store/accounts.h"

#include "base/strings.h"
#include "wire/keys.h"

#include <sodium.h>

namespace server {
namespace {

Account accountOf(const Rows& row)
{
    return {row.number(0), row.text(1), row.text(2), row.text(3)};
}

std::string digestOf(std::string_view token)
{
    unsigned char digest[crypto_generichash_BYTES];
    crypto_generichash(digest, sizeof digest, reinterpret_cast<const unsigned char*>(token.data()),
                       token.size(), nullptr, 0);
    return {std::begin(digest), std::end(digest)};
}

} // namespace

Account Accounts::create()
{
    mDatabase.execute("INSERT INTO accounts DEFAULT VALUES");
    return {.id = mDatabase.lastInsertedId()};
}

void Accounts::save(const Account& account)
{
    mDatabase.execute("UPDATE accounts SET name = NULLIF(?, ''), email = NULLIF(?, ''),"
                      " telno = NULLIF(?, '') WHERE id = ?",
                      account.name, account.email, account.telno, account.id);
}

void Accounts::setPassword(const Account& account, std::string_view digest)
{
    const std::string secret = lowerCase(digest);
    char hash[crypto_pwhash_STRBYTES];
    if (crypto_pwhash_str(hash, secret.data(), secret.size(), crypto_pwhash_OPSLIMIT_INTERACTIVE,
                          mCheapHashes ? crypto_pwhash_MEMLIMIT_MIN
                                       : crypto_pwhash_MEMLIMIT_INTERACTIVE) != 0)
        throw StoreError("no memory to hash a password");
    mDatabase.execute("UPDATE accounts SET passwordHash = ? WHERE id = ?", std::string_view(hash),
                      account.id);
}

std::string Accounts::issueToken(const Account& account)
{
    std::string token = wire::toHex(wire::randomKey());
    mDatabase.execute("INSERT INTO tokens VALUES (?, ?)", Blob{digestOf(token)}, account.id);
    return token;
}

bool Accounts::isTaken(std::string_view login)
{
    return mDatabase.query("SELECT 1 FROM accounts WHERE ? IN (name, email, telno)", login).next();
}

std::optional<Account> Accounts::byPassword(std::string_view login, std::string_view digest)
{
    Rows row = mDatabase.query("SELECT id, name, email, telno, passwordHash FROM accounts"
                               " WHERE ? IN (name, email, telno)",
                               login);
    const std::string secret = lowerCase(digest);
    if (!row.next() ||
        crypto_pwhash_str_verify(row.text(4).c_str(), secret.data(), secret.size()) != 0)
        return std::nullopt;
    return accountOf(row);
}

std::optional<Account> Accounts::byToken(std::string_view token)
{
    Rows row = mDatabase.query("SELECT id, name, email, telno FROM tokens"
                               " JOIN accounts ON id = accountId WHERE digest = ?",
                               Blob{digestOf(token)});
    return row.next() ? std::optional(accountOf(row)) : std::nullopt;
}

} // namespace server
