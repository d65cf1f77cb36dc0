#include "server/store/roles.h"

#include "protocols/codec.h"

namespace server {

void Roles::create(std::int64_t accountId, int zoneId, Role& role)
{
    mDatabase.execute("INSERT INTO roles VALUES (NULL, ?, ?, ?, ?, ?)", accountId, zoneId,
                      role.info.name, Blob{protocols::encodeBody(role.info)}, role.energyTime);
    role.id = mDatabase.lastInsertedId();
}

void Roles::save(const Role& role)
{
    mDatabase.execute("UPDATE roles SET info = ?, energyTime = ? WHERE id = ?",
                      Blob{protocols::encodeBody(role.info)}, role.energyTime, role.id);
}

std::optional<Role> Roles::of(std::int64_t accountId, int zoneId)
{
    Rows row =
        mDatabase.query("SELECT id, info, energyTime FROM roles WHERE accountId = ? AND zoneId = ?",
                        accountId, zoneId);
    if (!row.next())
        return std::nullopt;
    auto info = protocols::decode<role::RoleInfo>(row.text(1));
    if (!info)
        throw StoreError("a role's record is damaged");
    return Role{static_cast<protocols::RoleId>(row.number(0)), std::move(*info), row.number(2)};
}

bool Roles::exists(protocols::RoleId id)
{
    return mDatabase.query("SELECT 1 FROM roles WHERE id = ?", id).next();
}

bool Roles::isNameTaken(int zoneId, std::string_view name)
{
    return mDatabase.query("SELECT 1 FROM roles WHERE zoneId = ? AND name = ?", zoneId, name)
        .next();
}

} // namespace server
