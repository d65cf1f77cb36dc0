#pragma once

#include <cstdint>
#include <map>

// One stage of a journey, up to its first win.
struct Visit {
    int level = 0; // of the player at the first try
    int losses = 0;
    int rounds = 0;    // of the fight that was won
    double hpLeft = 0; // share, after the last duel of that fight
};

inline constexpr int kGivesUpAfter = 30; // losses on one stage

// A new player on automatic through the chapters 1 to 4, by stage id. After each loss it wins an
// easy stage once more for the experience. A journey given up lacks the later stages.
std::map<int, Visit> playJourney(int cardId, std::uint64_t seed);
