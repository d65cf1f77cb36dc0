#pragma once

#include "role/components.h"

#include <chrono>
#include <memory>

namespace cfg {
class Row;
}

namespace role {

// The role that the player plays: the server's record of it, the server's clock, and the
// components that features keep on it. It exists from the start, empty until a login fills it.
class OwnRole {
public:
    explicit OwnRole(const cfg::Config& config);
    OwnRole(const OwnRole&) = delete;
    OwnRole& operator=(const OwnRole&) = delete;

    // Back to the empty role, without the features' components.
    void reset();

    void setId(protocols::RoleId id) { mId = id; }
    protocols::RoleId getId() const { return mId; }

    // The lead that stands for the player; its `cprotagonist` row, or null.
    void setPlayerId(int id) { mInfo.playerId = id; }
    const cfg::Row* getPlayerCfg() const;

    void setInfo(RoleInfo info);
    const RoleInfo& getInfo() const { return mInfo; }

    const std::string& getName() const { return mInfo.name; }
    int getLevel() const { return mInfo.level; }
    int getVipLevel() const { return mInfo.vipLevel; }
    int getYuanBao() const { return mInfo.yuanbao; }
    // With what has grown back since the record came; never more than the server counts.
    int getEnergy() const;
    // Until this much has grown back; 0 when it is there.
    int getSecondsUntilEnergy(int wanted) const;
    int getRank() const { return mInfo.rank; }
    int getFightPower() const { return mInfo.fightPower; }
    int getHonour() const { return mInfo.honour; }
    int getMilitaryRank() const { return mInfo.militaryRank; }
    int getWinRate() const { return mInfo.winRate; }

    void setYuanBao(int balance) { mInfo.yuanbao = balance; }
    void setLevel(int level) { mInfo.level = level; }

    // The bonus of the role's VIP level for a `CAchvType`; 0 when it has none.
    int getVipAddNum(int funcType) const;

    // Seconds since 1970 on the server's clock, or on the device's before the first record. With
    // `local`, shifted so that reading them as UTC gives the day and hour of the server's zone.
    std::int64_t getServerTime(bool local = false) const;

    // Null when the role has none. The four of components.h are always there.
    template <class T>
    T* getComponent() const
    {
        const auto found = mComponents.find(T::kName);
        return found == mComponents.end() ? nullptr : static_cast<T*>(found->second.get());
    }

    template <class T, class... Args>
    T& setComponent(Args&&... arguments)
    {
        mComponents[T::kName] = std::make_unique<T>(std::forward<Args>(arguments)...);
        return *getComponent<T>();
    }

    // The role's own, made of the arguments when it has none yet.
    template <class T, class... Args>
    T& ensureComponent(Args&&... arguments)
    {
        T* component = getComponent<T>();
        return component ? *component : setComponent<T>(std::forward<Args>(arguments)...);
    }

    // Once a frame: tells every component when the server's day has changed.
    void checkDailyReset();
    // Tells every component.
    void onEnterWorld();

private:
    std::int64_t secondsOfEnergyGrowth() const;

    const cfg::Config& mConfig;
    protocols::RoleId mId = 0;
    RoleInfo mInfo;
    std::chrono::steady_clock::time_point mInfoArrival;
    std::optional<std::int64_t> mDay;
    std::map<std::string_view, std::unique_ptr<Component>> mComponents;
};

} // namespace role
