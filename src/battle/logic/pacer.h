#pragma once

#include <optional>

#include "battle/data/dice.h"
#include "battle/logic/fight.h"

namespace battle {

// When, in milliseconds into an automatic skill, the AI gets its chance before the skill takes
// effect. Never 0, which in a record means "after the skill".
int aiChanceDelay(int percent, int validTimeMS);

// Stands in for the scene where nobody watches: makes the scene's calls in the scene's order.
class Pacer {
public:
    explicit Pacer(std::uint64_t seed) : mDice(seed) {}

    // One step of the running duel, with the whole of the automatic skill that it may start. A duel
    // whose clock never moves is ended with the battle alert.
    void step(Fight& fight);

private:
    Dice mDice;
    std::int64_t mLastTime = -1;
    int mStepsAtThatTime = 0;
};

} // namespace battle
