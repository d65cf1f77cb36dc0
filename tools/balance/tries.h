// How many tries the stages take.
#pragma once

#include <array>

#include "balance/journey.h"

namespace balance {

inline constexpr int kGivesUpAfter = 50;

// Of players who each play one stage until they win it.
class Tries {
public:
    void add(int tries);
    void add(const Tries& other);

    int players() const;
    double mean() const;
    double wonAtFirst() const { return shareWithin(1); }
    double shareWithin(int tries) const;
    int enoughFor(double share) const;

private:
    std::array<int, kGivesUpAfter + 1> mPlayers{}; // by their number of tries
};

// What a stage may ask of a player with any starting hero.
struct Patience {
    double mean;
    int most; // tries that are enough in 95 of 100 cases

    bool bears(const Tries& tries) const
    {
        return tries.mean() <= mean && tries.shareWithin(most) >= 0.95;
    }
};

Patience patienceFor(const cfg::Row& stage);

struct FirstWin {
    int tries = 0;
    int stars = 0;
};

// On automatic, until the stage is won with so many stars; at most `kGivesUpAfter` times.
FirstWin playUntilWon(const Game& game, const cfg::Row& stage, const battle::Contender& hero,
                      const battle::Team& monsters, battle::Dice& dice, int stars = 1);

} // namespace balance
