/*
 * Counts players by how many tries they needed and derives means and shares from the counts;
 * `playUntilWon` plays out one such player.
 */
#include "balance/tries.h"

#include <algorithm>
#include <numeric>

namespace balance {

void Tries::add(int tries)
{
    // Slot 50 takes both the wins at the 50th try and the players who gave up there, so a mean
    // cannot exceed 50.
    ++mPlayers[std::min(tries, kGivesUpAfter)];
}

void Tries::add(const Tries& other)
{
    std::ranges::transform(mPlayers, other.mPlayers, mPlayers.begin(), std::plus());
}

int Tries::players() const
{
    return std::accumulate(mPlayers.begin(), mPlayers.end(), 0);
}

double Tries::mean() const
{
    double sum = 0;
    for (int tries = 1; tries <= kGivesUpAfter; ++tries)
        sum += tries * mPlayers[tries];
    return sum / std::max(players(), 1);
}

double Tries::shareWithin(int tries) const
{
    // `end` lies one past the slot for `tries`, so 3 sums slots 0 to 3. Summing from 0.0 keeps the
    // division from cutting the share to a whole number.
    const auto end = mPlayers.begin() + std::min(tries, kGivesUpAfter) + 1;
    return std::accumulate(mPlayers.begin(), end, 0.0) / std::max(players(), 1);
}

int Tries::enoughFor(double share) const
{
    int tries = 1;
    while (tries < kGivesUpAfter && shareWithin(tries) < share)
        ++tries;
    return tries;
}

Patience patienceFor(const cfg::Row& stage)
{
    return isOnRoad(stage) ? Patience{3, 8} : Patience{5, 15};
}

FirstWin playUntilWon(const Game& game, const cfg::Row& stage, const battle::Contender& hero,
                      const battle::Team& monsters, battle::Dice& dice, int stars)
{
    FirstWin win;
    while (win.stars < stars && win.tries < kGivesUpAfter) {
        ++win.tries;
        win.stars = playStage(game, stage, hero, monsters, dice.next()).end.starNum;
    }
    return win;
}

} // namespace balance
