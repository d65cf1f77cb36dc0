#pragma once

#include "protocols/role/messages.h"
#include "server/store/database.h"

#include <map>

namespace server {

struct Role {
    protocols::RoleId id = 0;
    std::int64_t accountId = 0; // below 0 for a role that the server has made
    int zoneId = 0;
    role::RoleInfo info;
    std::int64_t energyTime = 0; // up to when energy has grown back, in server seconds
    std::int64_t day = 0;        // the last one that has begun for it, as `Clock::today` counts

    // As last stored: a change of either has a message of its own.
    int savedYuanbao = 0;
    int savedLevel = 0;

    bool hasHero() const { return info.mainHeroId != 0; }
    bool isComputer() const { return accountId < 0; }
};

// The one owner of every role. Within a step all who ask for a role get the same object, and after
// it nobody keeps one, so no copy can undo a change or outlive a rollback.
//
// An account has at most one role on each line.
class Roles {
public:
    explicit Roles(Database& database) : mDatabase(database) {}

    // Gives the role its id.
    Role& create(Role role);
    void save(Role& role);

    // Null when there is none.
    Role* find(protocols::RoleId id);
    Role* of(std::int64_t accountId, int zoneId);
    // For an id that the store itself has given.
    Role& operator[](protocols::RoleId id);

    std::vector<protocols::RoleId> ids();
    // A time that the world has certainly reached; 0 without roles.
    std::int64_t latestTime();
    bool isNameTaken(int zoneId, std::string_view name);

    // Ends every reference that was handed out.
    void forgetLoaded() { mLoaded.clear(); }

private:
    Database& mDatabase;
    std::map<protocols::RoleId, Role> mLoaded;
};

} // namespace server
