#pragma once

#include <cstdint>
#include <ctime>
#include <optional>

namespace server {

constexpr int kHour = 3600;
constexpr int kDay = 24 * kHour;

// The server's one source of the time, in seconds since 1970. Only the time limits of connections
// do not follow it.
class Clock {
public:
    static constexpr int kZoneOffset = 7 * kHour; // Thailand

    std::int64_t now() const { return mSetTime ? *mSetTime : std::time(nullptr) + mShift; }
    // Counts the midnights of the server's zone.
    std::int64_t today() const { return (now() + kZoneOffset) / kDay; }

    // A clock that has been set stands still, so that a test does not race against it.
    void set(std::optional<std::int64_t> time) { mSetTime = time; }
    void setShift(std::int64_t seconds) { mShift = seconds; }

private:
    std::optional<std::int64_t> mSetTime;
    std::int64_t mShift = 0;
};

} // namespace server
