#pragma once

#include <cstdint>

namespace cfg {
class Config;
}

// The camp's figures. The screens promise by them what the server then pays.
namespace camp {

constexpr int kOpeningStage = 10216;
constexpr int kMostMembers = 4;
constexpr int kTrainingsADay = 3;
constexpr int kMostListedRooms = 50;
constexpr int CENDTIME = 7200;  // seconds that a room runs
constexpr int CWAITTIME = 1799; // seconds after its opening during which it can be joined

// A room can be joined while this is positive.
constexpr std::int64_t joinSecondsLeft(std::int64_t endTime, std::int64_t now)
{
    return CWAITTIME + endTime - now - CENDTIME;
}

// Rates are percent. Below level 10 the figures are negative.
std::int64_t trainingExp(int level, int rate, bool isFull);
// For the whole minutes since an entry; 0 without one.
std::int64_t expSince(int level, int rate, std::int64_t enterTime, std::int64_t now);

// The rate of a room that a player of that VIP level opens.
int vipIncome(const cfg::Config& config, int vipLevel);

} // namespace camp
