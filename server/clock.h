#pragma once

#include <algorithm>
#include <cstdint>
#include <ctime>
#include <optional>

namespace server {

constexpr int kHour = 3600;
constexpr int kDay = 24 * kHour;

// The world's one source of the time, in seconds since 1970. Only the time limits of connections
// do not follow it.
//
// It follows the machine's clock, but never goes back: energy, days and weeks would stand still
// until it had caught up. When the machine's clock is put back, the world goes on from where it is.
class Clock {
public:
    static constexpr int kZoneOffset = 7 * kHour; // Thailand

    // Stands still during a step.
    std::int64_t now() const { return mNow; }
    // Counts the midnights of the server's zone.
    std::int64_t today() const { return (now() + kZoneOffset) / kDay; }

    // By how much the world is ahead of the machine.
    std::int64_t shift() const { return mShift; }

    // Goes on with a world that was last saved at `latest`.
    void resume(std::int64_t shift, std::int64_t latest)
    {
        mShift = shift;
        mNow = latest;
        advance();
    }

    void skip(std::int64_t seconds)
    {
        mShift += seconds;
        advance();
    }

    // At the beginning of every step.
    void advance()
    {
        const std::int64_t machine = mSetTime.value_or(std::time(nullptr));
        mShift = std::max(mShift, mNow - machine);
        mNow = machine + mShift;
    }

    // Takes the place of the machine's clock and stands still, so that a test does not race
    // against it.
    void set(std::optional<std::int64_t> time) { mSetTime = time; }

private:
    std::optional<std::int64_t> mSetTime;
    std::int64_t mShift = 0;
    std::int64_t mNow = 0;
};

} // namespace server
