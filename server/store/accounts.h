#pragma once

#include "server/store/database.h"

#include <optional>

namespace server {

// A guest has none of the three names by which one can log in.
struct Account {
    std::int64_t id = 0;
    std::string name;
    std::string email;
    std::string telno;

    // What the player knows the account by; empty for a guest's.
    const std::string& loginName() const
    {
        return !name.empty() ? name : !telno.empty() ? telno : email;
    }
    bool isGuest() const { return loginName().empty(); }
};

// Accounts with their passwords and login tokens, of which only hashes are kept. A password
// arrives here as its MD5 text, since that is all that a gate ever sees of it.
class Accounts {
public:
    Accounts(Database& database, bool cheapHashes) : mDatabase(database), mCheapHashes(cheapHashes)
    {
    }

    Account create();
    void save(const Account& account);
    void setPassword(const Account& account, std::string_view digest);
    std::string issueToken(const Account& account);

    // `login` is a user name, a phone number or an e-mail address, in lower case.
    bool isTaken(std::string_view login);
    std::optional<Account> byPassword(std::string_view login, std::string_view digest);
    std::optional<Account> byToken(std::string_view token);

private:
    Database& mDatabase;
    bool mCheapHashes;
};

} // namespace server
