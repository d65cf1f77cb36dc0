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
// until it had caught up. When the machine's clock is put back, the world goes on from where it is,
// and keeps that lead until the machine's clock is past it.
class Clock {
public:
    static constexpr int kZoneOffset = 7 * kHour; // Thailand

    // Stands still during a step.
    std::int64_t now() const { return mNow; }
    // Counts the midnights of the server's zone.
    std::int64_t today() const { return (now() + kZoneOffset) / kDay; }

    // By how much the world is to be ahead of the machine, and by how much it is beyond that.
    std::int64_t shift() const { return mShift; }
    std::int64_t lead() const { return mLead; }

    // Goes on with a world that was last saved at `latest`.
    void resume(std::int64_t shift, std::int64_t lead, std::int64_t latest)
    {
        mShift = shift;
        mLead = lead;
        mNow = latest;
        advance();
    }

    void skip(std::int64_t seconds)
    {
        mShift += seconds;
        mNow += seconds;
    }

    // At the beginning of every step.
    void advance()
    {
        const std::int64_t due = mSetTime.value_or(std::time(nullptr)) + mShift;
        mLead = due < mNow ? std::max(mLead, mNow - due) : 0;
        mNow = due + mLead;
    }

    // Takes the place of the machine's clock and stands still, so that a test does not race
    // against it.
    void set(std::optional<std::int64_t> time) { mSetTime = time; }

private:
    std::optional<std::int64_t> mSetTime;
    std::int64_t mShift = 0;
    std::int64_t mLead = 0;
    std::int64_t mNow = 0;
};

} // namespace server
