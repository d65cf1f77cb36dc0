/*
 * Loads roles from the database into a map and hands out references into it, so that callers share
 * one object per role. Changes to that object reach the file through `save`, which also resets the
 * yuanbao and level that later changes are measured against. The other lookups of a role go
 * through `find` to keep this sharing.
 */
#include "server/store/roles.h"

#include "server/clock.h"

namespace server {
namespace {

void markSaved(Role& role)
{
    role.savedYuanbao = role.info.yuanbao;
    role.savedLevel = role.info.level;
}

} // namespace

Role& Roles::create(Role role)
{
    // The id exists only after the insert, so `info` and `energyTime` start as placeholders that
    // `save` fills in.
    mDatabase.execute(
        "INSERT INTO roles (accountId, zoneId, name, info, energyTime) VALUES (?, ?, ?, '', 0)",
        role.accountId, role.zoneId, role.info.name);
    role.id = mDatabase.lastInsertedId();
    save(role);
    return mLoaded[role.id] = role;
}

void Roles::save(Role& role)
{
    mDatabase.execute(
        "UPDATE roles SET info = ?, energyTime = ?, day = ?, level = ?, rank = ? WHERE id = ?",
        role.info, role.energyTime, role.day, role.info.level, role.info.rank, role.id);
    markSaved(role);
}

Role* Roles::find(protocols::RoleId id)
{
    // The loaded object wins over the row, since it may hold changes that are not saved yet.
    if (const auto loaded = mLoaded.find(id); loaded != mLoaded.end())
        return &loaded->second;

    Rows row = mDatabase.query(
        "SELECT accountId, zoneId, info, energyTime, day FROM roles WHERE id = ?", id);
    if (!row.next())
        return nullptr;
    Role role{.id = id,
              .accountId = row.number(0),
              .zoneId = static_cast<int>(row.number(1)),
              .info = row.record<role::RoleInfo>(2),
              .energyTime = row.number(3),
              .day = row.number(4)};
    markSaved(role);
    // A map's elements stay put when others are added, so pointers handed out earlier survive
    // this.
    return &(mLoaded[id] = std::move(role));
}

Role* Roles::of(std::int64_t accountId, int zoneId)
{
    Rows row = mDatabase.query("SELECT id FROM roles WHERE accountId = ? AND zoneId = ?", accountId,
                               zoneId);
    return row.next() ? find(row.number(0)) : nullptr;
}

Role& Roles::operator[](protocols::RoleId id)
{
    if (Role* role = find(id))
        return *role;
    throw StoreError("there is no role " + std::to_string(id));
}

std::vector<protocols::RoleId> Roles::ids()
{
    std::vector<protocols::RoleId> ids;
    for (Rows row = mDatabase.query("SELECT id FROM roles"); row.next();)
        ids.push_back(row.number(0));
    return ids;
}

std::int64_t Roles::latestTime()
{
    Rows row = mDatabase.query("SELECT max(energyTime), max(day) FROM roles");
    row.next();
    // The day count becomes the second at which that day began, to be comparable with the energy
    // time.
    return std::max(row.number(0), row.number(1) * kDay - Clock::kZoneOffset);
}

bool Roles::isNameTaken(int zoneId, std::string_view name)
{
    // The column is NOCASE, so with "Anna" stored, "anna" is taken too; this holds for ASCII
    // letters.
    return mDatabase.query("SELECT 1 FROM roles WHERE zoneId = ? AND name = ?", zoneId, name)
        .next();
}

} // namespace server
