#pragma once

#include "protocols/friend/messages.h"
#include "protocols/ranklist/messages.h"
#include "protocols/role/messages.h"

#include <map>

namespace cfg {
class Config;
}

namespace role {

// What one feature keeps on the player's role, under the `kName` of its class. It ends with the
// role, so another account never meets the values of the last.
class Component {
public:
    virtual ~Component() = default;

    // The server's day has changed.
    virtual void dailyClean() {}
    // The world has been entered, perhaps again: what was stored for a screen may be outdated,
    // since answers are lost with a connection.
    virtual void onEnterWorld() {}
};

// An item with what its table says of it. One that is only shown has no uuid.
struct ItemObject {
    std::uint64_t uuid = 0;
    int id = 0;
    int num = 1;
    int type = 0; // CItemType
    int quality = 0;
    std::string_view name;
    std::string_view icon;
};

// The role's items. An id that no item table holds reads as absent.
class ItemComponent : public Component {
public:
    static constexpr std::string_view kName = "item";

    ItemComponent(const cfg::Config& config, const RoleInfo& info) : mConfig(config), mInfo(info) {}

    std::optional<ItemObject> visualNew(int itemId) const;
    std::optional<ItemObject> getItemByUUID(std::string_view hexadecimal) const;
    // Not called: the screens need no more than the hero's id.
    std::optional<ItemObject> getMainHero() const { return visualNew(mInfo.mainHeroId); }

private:
    const cfg::Config& mConfig;
    const RoleInfo& mInfo;
};

// How far the role has come through the stages.
class ChapterComponent : public Component {
public:
    static constexpr std::string_view kName = "chapter";

    ChapterComponent(const cfg::Config& config, const RoleInfo& info) : mConfig(config), mInfo(info)
    {
    }

    // The best result in a stage; nothing when it has not been passed.
    std::optional<int> getStarNum(int fubenId) const;
    bool isNormalFubenPassedByFubenId(int fubenId) const { return getStarNum(fubenId).has_value(); }

    // The first chapter of the main story with a normal stage left to pass, or else the last.
    int getLastNormalChapter() const;

private:
    const cfg::Config& mConfig;
    const RoleInfo& mInfo;
};

// The last ranking received of each type.
class RanklistComponent : public Component {
public:
    static constexpr std::string_view kName = "ranklist";

    void setData(const ranklist::SRanklist& list) { mLists[list.ranklistType] = list; }
    void onEnterWorld() override { mLists.clear(); }

    // Null before the first list.
    const ranklist::SRanklist* getData(ranklist::RanklistType type) const;

private:
    std::map<ranklist::RanklistType, ranklist::SRanklist> mLists;
};

class FriendComponent : public Component {
public:
    static constexpr std::string_view kName = "friend";

    explicit FriendComponent(const RoleInfo& info) : mInfo(info) {}

    // Null when that role is not on the list.
    const Friend* findFiendByUUID(friendproto::FriendListType list, protocols::RoleId roleId) const;

private:
    const RoleInfo& mInfo;
};

} // namespace role
