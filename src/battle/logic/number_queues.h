#pragma once

#include <array>
#include <optional>
#include <vector>

#include "battle/data/constants.h"

namespace battle {

inline constexpr std::array kRandTypes = {
    fight::RandHit,      fight::RandCritical, fight::RandAttack,  fight::RandEffect32,
    fight::RandEffect37, fight::RandEffect41, fight::RandEffect48};

// The numbers that the server has sent for one fighter and that are still to be drawn, by kind.
class NumberQueues {
public:
    // More numbers are asked for when a draw finds exactly this many.
    static constexpr std::size_t kRefillMark = 10;

    // Numbers of a kind that nothing draws are dropped.
    void addRandNum(fight::RandType type, std::vector<int> numbers);
    std::size_t size(fight::RandType type) const;
    std::optional<int> take(fight::RandType type);
    // The kinds that had numbers and have fallen below the refill mark.
    std::vector<fight::RandType> shortKinds() const;

private:
    struct Queue {
        std::vector<int> numbers;
        std::size_t next = 0;
    };

    // The last queue stands for every unknown kind and stays empty.
    std::array<Queue, kRandTypes.size() + 1> mQueues;
};

} // namespace battle
