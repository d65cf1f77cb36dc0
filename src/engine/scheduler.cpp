/*
 * Keeps timers in a list sorted by priority and moves their clocks on in update. The list owns the
 * entries and a Timer refers to one only weakly, so cancelling just sets a flag; update skips
 * ended entries and erases them after its loop.
 */
#include "engine/scheduler.h"

#include "engine/node.h"

#include <cmath>
#include <utility>

namespace engine {

struct Timer::Entry {
    Scheduler::Tick tick;
    double interval = 0;
    // Empty for a timer without a node. A handle that is set but null means that the node is gone,
    // which ends the timer.
    std::optional<Handle<Node>> node;
    int priority = 0;
    bool once = false;
    bool cancelled = false;
    double waited = 0;
    double sinceCall = 0;

    bool hasEnded() const { return cancelled || (node && !*node); }
};

void Timer::cancel()
{
    if (const auto entry = mEntry.lock())
        entry->cancelled = true;
}

bool Timer::isActive() const
{
    const auto entry = mEntry.lock();
    return entry && !entry->hasEnded();
}

Timer Scheduler::schedule(Tick tick, double interval, Node* node, int priority)
{
    Timer::Entry entry{.tick = std::move(tick), .interval = interval, .priority = priority};
    if (node)
        entry.node = node;
    return add(std::move(entry));
}

Timer Scheduler::scheduleOnce(std::function<void()> call, double delay, Node* node)
{
    Timer timer = schedule([call = std::move(call)](float) { call(); }, delay, node);
    // The lock cannot fail here, since mEntries already shares the entry.
    timer.mEntry.lock()->once = true;
    return timer;
}

Timer Scheduler::add(Timer::Entry entry)
{
    // upper_bound puts a new entry behind those of equal priority, so these run in the order they
    // were scheduled.
    const auto place = std::ranges::upper_bound(mEntries, entry.priority, {},
                                                [](const auto& other) { return other->priority; });
    Timer timer;
    timer.mEntry = *mEntries.insert(place, std::make_shared<Timer::Entry>(std::move(entry)));
    return timer;
}

void Scheduler::update(double seconds)
{
    const double passed = scaled(seconds);
    // A copy, since callbacks add timers; those wait for the next frame.
    const auto entries = mEntries;
    for (const auto& entry : entries) {
        if (entry->hasEnded() || (entry->node && !(*entry->node)->isTicking()))
            continue;
        entry->waited += passed;
        entry->sinceCall += passed;
        if (entry->waited + kTimeSlack < entry->interval)
            continue;

        // The rest counts towards the next call, so that a clock does not drift.
        const double rest = entry->waited - entry->interval;
        // A fresh timer with interval 0.5 that has waited 1.3 has a rest of 0.8 and keeps 0.3: it
        // gets one call, not two, and that call is told the full 1.3.
        entry->waited = entry->interval > 0 ? std::fmod(rest, entry->interval) : 0;
        // Set before the call, so a one-shot timer already counts as ended inside its own
        // callback.
        entry->cancelled = entry->once;
        entry->tick(float(std::exchange(entry->sinceCall, 0)));
    }
    std::erase_if(mEntries, [](const auto& entry) { return entry->hasEnded(); });
}

} // namespace engine
