#pragma once

#include <cstdint>

namespace battle {

// A seeded generator (SplitMix64) that gives the same numbers on every machine, which the
// distributions of the standard library do not. Not for secrets.
class Dice {
public:
    explicit Dice(std::uint64_t seed) : mState(seed) {}

    std::uint64_t next()
    {
        std::uint64_t mixed = mState += 0x9E3779B97F4A7C15ull;
        mixed = (mixed ^ (mixed >> 30)) * 0xBF58476D1CE4E5B9ull;
        mixed = (mixed ^ (mixed >> 27)) * 0x94D049BB133111EBull;
        return mixed ^ (mixed >> 31);
    }

    // Both ends included.
    int between(int low, int high)
    {
        const std::uint64_t count = static_cast<std::int64_t>(high) - low + 1;
        return static_cast<int>(low + static_cast<std::int64_t>((next() >> 32) * count >> 32));
    }

private:
    std::uint64_t mState;
};

} // namespace battle
