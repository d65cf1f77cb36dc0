/*
 * Draws the random numbers that a duel consumes, in batches for one fighter and one type. deal
 * makes the first batch of each type for both fighters, and refill makes another when a request
 * names one of them. All batches come from the one mDice, so the order of the calls decides the
 * numbers.
 */
#include "battle/referee/dealer.h"

#include <algorithm>
#include <limits>

#include "battle/logic/number_queues.h"

namespace battle {
namespace {

constexpr int kNumbersPerDeal = 50;

int highestNumber(const fight::FighterDetail& fighter, fight::RandType type)
{
    if (type != fight::RandAttack)
        return type == fight::RandHit ? 999 : 9999;
    // An attack number is an offset within the fighter's range: 100 to 120 gives at most 20.
    // Working in double avoids overflow in the subtraction, abs accepts swapped bounds, and the
    // cap keeps the cast within int.
    const double range = std::abs(static_cast<double>(fighter.attackHigh) - fighter.attackLow);
    return static_cast<int>(std::min<double>(range, std::numeric_limits<int>::max()));
}

} // namespace

std::vector<fight::SInitRandNum> Dealer::deal(const fight::SStartBureau& bureau)
{
    std::vector<fight::SInitRandNum> messages;
    messages.reserve(2 * kRandTypes.size());
    for (const auto* fighter : {&bureau.activeFighterInfo, &bureau.passiveFighterInfo}) {
        for (const fight::RandType type : kRandTypes)
            messages.push_back({fighter->fighterId, type, draw(*fighter, type)});
    }
    return messages;
}

std::optional<fight::SRandNum> Dealer::refill(const fight::SStartBureau& bureau,
                                              const fight::CRandNum& request)
{
    for (const auto* fighter : {&bureau.activeFighterInfo, &bureau.passiveFighterInfo}) {
        if (fighter->fighterId == request.fighter)
            return {{request.fighter, request.randType, draw(*fighter, request.randType)}};
    }
    // A request for a fighter outside this duel draws nothing, so the sequence of mDice is not
    // disturbed.
    return std::nullopt;
}

std::vector<int> Dealer::draw(const fight::FighterDetail& fighter, fight::RandType type)
{
    const int highest = highestNumber(fighter, type);
    std::vector<int> numbers(kNumbersPerDeal);
    for (int& number : numbers)
        number = mDice.between(0, highest);
    return numbers;
}

} // namespace battle
