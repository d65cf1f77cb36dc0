#pragma once

#include <cstdint>
#include <map>

// One stage of a journey, up to its first win.
struct Visit {
    int level = 0; // of the player at the first try
    int losses = 0;
    double hpLeft = 0; // share, after the last duel of the fight that was won
};

inline constexpr int kGivesUpAfter = 30; // losses on one stage

// A new player on automatic through every stage there is, by stage id. After each loss it wins an
// easy stage once more for the experience. A journey given up lacks the later stages.
std::map<int, Visit> playJourney(int cardId, std::uint64_t seed);
