#pragma once

#include "battle/data/rulebook.h"
#include "battle/referee/contender.h"

#include <array>

// The rules over the game's real tables.
const battle::Rulebook& gameRules();

// How far the heroes of a quality have usually come.
struct League {
    int quality;
    int level;
    int superSkillLevel;
};

inline constexpr std::array<League, 7> kLeagues{
    {{1, 8, 1}, {2, 15, 1}, {3, 26, 3}, {4, 35, 5}, {5, 60, 6}, {6, 80, 8}, {7, 100, 10}}};

// One hero with several choices among the role skills that the league's level has taught.
using Entrant = std::vector<battle::Contender>;

// The 47 heroes, in the order of their cards of quality 4.
std::vector<Entrant> heroesOf(const League& league);

// Every hero against every other, from both sides.
struct Tournament {
    Tournament(const std::vector<Entrant>& heroes, int duelsAPair);

    std::vector<double> winShares; // by hero
    std::vector<int> rounds;       // of each duel, sorted
    double winnersHpLeft = 0;      // on average, as a share
    double comebacks = 0;          // share of duels won by the one who was behind at half time
    int undecided = 0;
};
