#pragma once

#include "cfg/config.h"

// The arena's figures. The screens forecast by them what the server then gives and takes.
namespace arena {

constexpr int kOpeningStage = 10101;
constexpr int kSections = 3;
constexpr int kOpponentsPerSection = 5;
constexpr int kChallengesADay = 15;
constexpr int kDayTiers = 5;
constexpr int kBoostLevel = 40;
constexpr int kMostBoosts = 10;
constexpr int kRevengePrice = 5; // the first of a day is free

// Prices are diamonds.
int challengePrice(int boughtToday);

// The `cjjcproup` row of the n-th boost; null for none and beyond the last.
const cfg::Row* boostRow(const cfg::Config& config, int number);

// What one fight can bring. A loss costs honour and still brings reputation.
struct Stakes {
    int winHonor = 0;
    int lostHonor = 0;
    int winReputation = 0;
    int lostReputation = 0;
};

// All 0 for a section that does not exist. A level beyond the table counts as its last.
Stakes stakesOf(const cfg::Config& config, int section, int level, int fightPower,
                int opponentFightPower);

// The `cjjcwinreward` row of a tier of the day's wins, counted from 0; null for any other number.
const cfg::Row* dayTierOf(const cfg::Config& config, int tier);
bool isDayTierReached(const cfg::Config& config, int tier, int winsToday);
// Its bit in the set of claimed tiers.
constexpr int dayTierBit(int tier)
{
    return 1 << tier;
}

// A week ends on Sunday at 22:00. Both take a time that reads as the server's day and hour.
std::int64_t weekOf(std::int64_t localTime);
// Until the week's last second.
std::int64_t secondsToSettlement(std::int64_t localTime);

// The `cjjcweekrankreward` row for a rank; the lowest band for one that no band holds.
const cfg::Row* weekBandOf(const cfg::Config& config, int rank);

} // namespace arena
