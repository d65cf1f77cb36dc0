#pragma once

#include "auth/logic/server_files.h"
#include "auth/logic/services.h"

#include <random>

namespace auth {

// What a login sends as account and token.
struct Credentials {
    std::string account;
    std::string token;

    bool operator==(const Credentials&) const = default;
};

// The client's one account state: who is about to log in, and to which line. A `Line` that it
// answers with lasts until the next server configuration is downloaded.
class AuthLogic {
public:
    AuthLogic(Services services, ServerConfig& scon) : mServices(services), mScon(scon) {}

    void initialize() { mIsVerifyAccountOk = false; }

    void setPassport(std::string name) { mPassport = std::move(name); }
    const std::string& getPassport() const { return mPassport; }

    // The password is never stored anywhere but here.
    void setPassword(std::string password) { mPassword = std::move(password); }
    const std::string& getPassword() const { return mPassword; }

    void setAccountName(std::string name) { mAccountName = std::move(name); }
    const std::string& getAccountName() const { return mAccountName; } // no screen shows it

    void setPlatformUid(std::string uid);
    std::string getPlatformUid() const; // not called: only a channel would ask for it

    // Whether the next session registers a guest. The role's one-key kind says so too, and is
    // cleared with the flag.
    void setOneKeyRegister(bool on);
    bool isOneKeyRegister() const;

    // The account of a channel's SDK always counts as verified.
    void setIsVerifyAccountOk(bool verified) { mIsVerifyAccountOk = verified; }
    bool getIsVerifyAccountOk() const;

    // The lower-cased name with the password's digest; without a password, and on the way back
    // after a lost connection, no name and the role's token.
    Credentials tokens() const;

    // After a login that failed: the next one must neither register a guest nor use the typed
    // password in place of a token that is held.
    void forgetAttempt();

    void sendVerifyAccount(); // not called: a panel checks a password by logging in
    void onVerifySuccess();

    // Makes the guest name the passport and the stored name.
    void becomeGuest();

    // Does the same with the name of a formal account that was known as a guest's until now.
    void learnName(const std::string& name);

    // Whether the stored name is the guest name.
    bool isGuest() const;

    int getLineCount(int areaId) const;
    const Line* getFirstLineInfo() const;
    const Line* getLineInfoByIdx(int idx, int areaId) const; // counted from 1
    const Line* getLineInfoByZoneId(int zoneid) const { return findLine(zoneid); }
    std::optional<std::string> getSerNameByZoneId(int zoneid) const;
    std::optional<int> getSerPayZoneIdByZoneId(int zoneid) const;

    // One of the line's gates, at random.
    std::optional<GateAddress> getAddrByZoneId(int zoneid);

    // The line's gates, each time with another one in front.
    std::optional<std::vector<GateAddress>> getAddrsByZoneId(int zoneid);

    // The stored line, else the recommended one, else the first, else 0. It becomes the role's
    // last selected line.
    int getSelectLineZoneId();

    // Stores the line when `getSelectLineZoneId` would fall back to another one, so that the gate
    // is never asked for a line other than the one connected to.
    void keepFallBackFrom(int zoneid);

private:
    Line* findLine(int zoneid) const;
    const Line* storedLine() const;
    std::size_t draw(std::size_t first, std::size_t last);

    Services mServices;
    ServerConfig& mScon;
    std::minstd_rand mRandom{std::random_device{}()};
    std::string mPassport;
    std::string mPassword;
    std::string mAccountName;
    bool mBeOneKeyRegister = false;
    bool mIsVerifyAccountOk = false;
};

} // namespace auth
