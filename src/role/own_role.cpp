#include "role/own_role.h"

#include "cfg/config.h"
#include "cfg/vip.h"

#include <algorithm>
#include <ctime>
#include <utility>

namespace role {
namespace {

constexpr int kSecondsADay = 24 * 60 * 60;

using SteadyTime = std::chrono::steady_clock::time_point;

// The steady clock, which the player cannot set, stops while the machine sleeps. This one goes on.
SteadyTime timeWithSleep()
{
    timespec now{};
    clock_gettime(CLOCK_BOOTTIME, &now);
    return SteadyTime(std::chrono::seconds(now.tv_sec) + std::chrono::nanoseconds(now.tv_nsec));
}

} // namespace

OwnRole::OwnRole(const cfg::Config& config) : mConfig(config)
{
    reset();
}

void OwnRole::reset()
{
    mComponents.clear();
    mId = 0;
    mInfo = {};
    mDay.reset();
    setComponent<ItemComponent>(mConfig, mInfo);
    setComponent<ChapterComponent>(mConfig, mInfo);
    setComponent<RanklistComponent>();
    setComponent<FriendComponent>(mInfo);
}

const cfg::Row* OwnRole::getPlayerCfg() const
{
    return mConfig["cprotagonist"].row(mInfo.playerId);
}

void OwnRole::setInfo(RoleInfo info)
{
    mInfo = std::move(info);
    mInfoArrival = timeWithSleep();
}

// Since the record's energy was last raised by a point.
std::int64_t OwnRole::secondsOfEnergyGrowth() const
{
    return getServerTime() - mInfo.serverTime + mInfo.energySeconds;
}

int OwnRole::getEnergy() const
{
    const std::int64_t grown = secondsOfEnergyGrowth() / kSecondsPerEnergy;
    const auto refilled = std::min<std::int64_t>(mInfo.energy + grown, kFullEnergy);
    return std::max(mInfo.energy, static_cast<int>(refilled));
}

int OwnRole::getSecondsUntilEnergy(int wanted) const
{
    const std::int64_t missing = std::int64_t{wanted} - mInfo.energy;
    return std::clamp<std::int64_t>(missing * kSecondsPerEnergy - secondsOfEnergyGrowth(), 0,
                                    wanted * kSecondsPerEnergy);
}

int OwnRole::getVipAddNum(int funcType) const
{
    return cfg::vipBonus(mConfig, mInfo.vipLevel, funcType).value_or(0);
}

std::int64_t OwnRole::getServerTime(bool local) const
{
    if (mInfo.serverTime == 0)
        return std::time(nullptr);
    const auto since = timeWithSleep() - mInfoArrival;
    return mInfo.serverTime + std::chrono::floor<std::chrono::seconds>(since).count() +
           (local ? mInfo.serverZoneOffset : 0);
}

void OwnRole::checkDailyReset()
{
    if (mInfo.serverTime == 0)
        return;
    // A new record may put the clock back across midnight; that day is not cleaned twice.
    const std::int64_t today = getServerTime(true) / kSecondsADay;
    if (mDay && today <= *mDay)
        return;
    if (std::exchange(mDay, today))
        for (const auto& [name, component] : mComponents)
            component->dailyClean();
}

void OwnRole::onEnterWorld()
{
    for (const auto& [name, component] : mComponents)
        component->onEnterWorld();
}

} // namespace role
