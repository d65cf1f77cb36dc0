#include "arena/rules/rules.h"

#include "cfg/numbered_row.h"

#include <algorithm>

namespace arena {
namespace {

constexpr int kSectionRows = 10000;
constexpr int kBoostRows = 50000;
constexpr int kFirstDayTier = 30001;
constexpr int kLevelRows = 60000;
constexpr int kWhole = 10000; // the multipliers are parts of this

constexpr std::int64_t kHour = 3600;
constexpr std::int64_t kDay = 24 * kHour;
constexpr std::int64_t kWeek = 7 * kDay;
constexpr std::int64_t kFirstWeekEnd = 3 * kDay + 22 * kHour; // 1970 began on a Thursday

int levelMultiplier(const cfg::Table& levels, int level)
{
    const cfg::Row* row = levels.row(kLevelRows + std::min(level, levels.highestId() - kLevelRows));
    return row ? row->number("repPct") : 0;
}

int strongerOpponentBonus(const cfg::Table& steps, std::int64_t difference)
{
    for (int id = steps.highestId(); const cfg::Row* step = steps.row(id); --id)
        if (difference > 0 && step->number("fightPowerDiff") <= difference)
            return step->number("repPct");
    return 0;
}

} // namespace

int challengePrice(int boughtToday)
{
    // The count may come from a damaged message.
    constexpr int kMostBought = 1'000'000;
    return 5 * (std::clamp(boughtToday, 0, kMostBought) + 1);
}

const cfg::Row* boostRow(const cfg::Config& config, int number)
{
    return cfg::numberedRow(config["cjjcproup"], kBoostRows, number);
}

Stakes stakesOf(const cfg::Config& config, int section, int level, int fightPower,
                int opponentFightPower)
{
    const cfg::Row* row = cfg::numberedRow(config["cjjchonor"], kSectionRows, section);
    if (!row)
        return {};
    const std::int64_t lead = std::int64_t{opponentFightPower} - fightPower;
    const int multiplier = kWhole + levelMultiplier(config["cjjclevel"], level) +
                           strongerOpponentBonus(config["cjjcfightpowerrep"], lead);
    return {.winHonor = row->number("winHonor"),
            .lostHonor = row->number("lostHonor"),
            .winReputation = row->number("winReputation") * multiplier / kWhole,
            .lostReputation = row->number("lostReputation") * multiplier / kWhole};
}

const cfg::Row* dayTierOf(const cfg::Config& config, int tier)
{
    return tier >= 0 && tier < kDayTiers ? config["cjjcwinreward"].row(kFirstDayTier + tier)
                                         : nullptr;
}

bool isDayTierReached(const cfg::Config& config, int tier, int winsToday)
{
    const cfg::Row* row = dayTierOf(config, tier);
    return row && row->number("winNum") <= winsToday;
}

std::int64_t weekOf(std::int64_t localTime)
{
    return (localTime - kFirstWeekEnd) / kWeek;
}

std::int64_t secondsToSettlement(std::int64_t localTime)
{
    return ((kFirstWeekEnd - 1 - localTime) % kWeek + kWeek) % kWeek;
}

const cfg::Row* weekBandOf(const cfg::Config& config, int rank)
{
    const cfg::Table& bands = config["cjjcweekrankreward"];
    for (const cfg::Row* band : bands.rows())
        if (rank >= band->number("rankMin") && rank <= band->number("rankMax"))
            return band;
    return bands.row(bands.highestId());
}

} // namespace arena
