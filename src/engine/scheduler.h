#pragma once

#include "engine/handle.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

class Node;

// Names a timer, across all schedulers. Forgetting it leaves the timer running.
class Timer {
public:
    // Harmless when the timer has ended, and from inside its own callback.
    void cancel();
    bool isActive() const;

private:
    friend class Scheduler;
    struct Entry;
    std::weak_ptr<Entry> mEntry;
};

// Timers and per-frame updates. A scheduler that the director does not drive stands still, and
// goes on exactly where it was when it is put back.
class Scheduler {
public:
    // Gets the scaled seconds since its last call.
    using Tick = std::function<void(float seconds)>;

    // Calls `tick` every `interval` seconds, at most once a frame; 0 is every frame from the next
    // on. With a node, the timer stands still while the node does and ends with it. Lower
    // priorities run first.
    Timer schedule(Tick tick, double interval = 0, Node* node = nullptr, int priority = 0);
    Timer scheduleOnce(std::function<void()> call, double delay, Node* node = nullptr);

    // Time runs at the product of the two scales; the global one is the fight's speed.
    void setTimeScale(double scale) { mTimeScale = scale; }
    void setGlobalTimeScale(double scale) { mGlobalTimeScale = scale; }
    double globalTimeScale() const { return mGlobalTimeScale; }
    double scaled(double seconds) const { return seconds * mTimeScale * mGlobalTimeScale; }

    // Lets `seconds` of real time pass. The director calls it.
    void update(double seconds);

private:
    Timer add(Timer::Entry entry);

    std::vector<std::shared_ptr<Timer::Entry>> mEntries;
    double mTimeScale = 1;
    double mGlobalTimeScale = 1;
};

} // namespace engine
