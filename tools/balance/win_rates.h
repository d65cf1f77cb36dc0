#pragma once

#include "balance/journey.h"

namespace balance {

// A share of first tries that were won.
struct Rate {
    int won = 0;
    int tried = 0;

    double share() const { return tried ? static_cast<double>(won) / tried : 0; }
};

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

struct ChapterRates {
    Rate plain;  // normal stages without a boss
    Rate bosses; // with the first elite stage
    Rate nightmare;
    Rate abyss;
    int levelAtEnd = 0; // the lowest with which a player met the first elite stage
    Mean power;         // of the player, as a share of a normal stage's `fighting`
    Mean stars;         // of a first win, in every kind of stage
};

// What many journeys have come to.
struct WinRates {
    std::map<int, ChapterRates> chapters;
    std::map<int, Rate> heroes; // on the story's route
    std::map<int, Rate> stages;
    std::map<int, Mean> powers;    // as a share of `fighting`, by stage of the story's route
    std::map<int, int> mostLosses; // by stage
    Rate whenRed;                  // of hasty players
    Rate whenNotRed;

    void add(const cfg::Config& config, int cardId, const std::map<int, Visit>& visits);
    void add(const std::vector<Try>& tries);

    std::vector<int> redStages() const;
    // Normal stages from chapter 2 on whose `fighting` the player misses by more than a quarter.
    std::vector<int> misjudgedStages(const cfg::Config& config) const;
};

} // namespace balance
