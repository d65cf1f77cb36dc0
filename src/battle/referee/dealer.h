#pragma once

#include <optional>
#include <vector>

#include "battle/data/dice.h"
#include "protocols/fight/messages.h"

namespace battle {

// Draws the random numbers that the server gives to the fighters of a duel.
class Dealer {
public:
    explicit Dealer(std::uint64_t seed) : mDice(seed) {}

    // Numbers of every kind for both fighters, to be sent before the duel's start.
    std::vector<fight::SInitRandNum> deal(const fight::SStartBureau& bureau);
    // Nothing for a fighter who is not in that duel.
    std::optional<fight::SRandNum> refill(const fight::SStartBureau& bureau,
                                          const fight::CRandNum& request);

private:
    std::vector<int> draw(const fight::FighterDetail& fighter, fight::RandType type);

    Dice mDice;
};

} // namespace battle
