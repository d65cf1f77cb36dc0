#pragma once

#include "protocols/role/messages.h"
#include "server/store/database.h"

namespace server {

struct Role {
    protocols::RoleId id = 0;
    role::RoleInfo info;
    std::int64_t energyTime = 0; // up to when energy has grown back, in server seconds

    bool hasHero() const { return info.mainHeroId != 0; }
};

// An account has at most one role on each line.
class Roles {
public:
    explicit Roles(Database& database) : mDatabase(database) {}

    // Gives the role its id.
    void create(std::int64_t accountId, int zoneId, Role& role);
    void save(const Role& role);

    std::optional<Role> of(std::int64_t accountId, int zoneId);
    bool exists(protocols::RoleId id);
    bool isNameTaken(int zoneId, std::string_view name);

private:
    Database& mDatabase;
};

} // namespace server
