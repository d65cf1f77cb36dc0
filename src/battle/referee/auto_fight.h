// Fights that nobody watches, with both sides on the skill AI: what the server computes, and what
// the benchmark and the balance of the tables measure. The same seed gives the same events.
#pragma once

#include "battle/data/rulebook.h"
#include "battle/referee/referee.h"

namespace battle {

struct PlayedBureau {
    fight::SStartBureau start;
    std::vector<EventPtr> events;
    fight::FightResult result{};
    int rounds = 0;
    Vitals activeLeft;
    Vitals passiveLeft;
};

// The stream of a computed fight is its start, each duel's start and events, and its end.
struct PlayedFight {
    fight::SStartFight start;
    std::vector<PlayedBureau> bureaus;
    fight::SEndFight end;
    bool broken = false; // a duel could not go on; it counts as lost, and the log says why
};

// Plays all duels of a fresh referee.
PlayedFight playFight(const Rulebook& rules, Referee referee, std::uint64_t seed, int fightId = 0,
                      int resId = 0);

// One duel under the time limit of the arena.
PlayedBureau playDuel(const Rulebook& rules, const Contender& active, const Contender& passive,
                      std::uint64_t seed);

} // namespace battle
