#pragma once

#include "balance/tries.h"

namespace balance {

struct Mean {
    double sum = 0;
    int count = 0;

    void add(double value)
    {
        sum += value;
        ++count;
    }
    double value() const { return count ? sum / count : 0; }
};

// How the players of many journeys fare on one stage.
struct StageRates {
    const cfg::Row* stage = nullptr;
    std::array<Tries, kStartingHeroes> tries; // by hero
    Mean stars;                               // of a first win
    Mean power;                               // of the player, as a share of `fighting`
    int level = 0;                            // the lowest with which a player came

    Tries allTries() const;
};

// Of every stage of the story. Each player fights for so many first wins on each stage.
std::vector<StageRates> stageRates(const Game& game, int journeysAHero, int winsAVisit);

// Stages of the road whose card shows the mean player as too weak.
std::vector<int> redStages(const std::vector<StageRates>& stages);
// Those from chapter 2 on whose `fighting` the mean player misses by more than a quarter.
std::vector<int> misjudgedStages(const std::vector<StageRates>& stages);

struct ChapterRates {
    Tries plain; // normal stages without a boss
    Tries bosses;
    Tries nightmare;
    Tries abyss;
    Tries elite;
    int levelAtEnd = 0;
    Mean power; // on the road
    Mean stars;
};

std::map<int, ChapterRates> chapterRates(const std::vector<StageRates>& stages);

} // namespace balance
