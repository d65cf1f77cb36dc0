#include "base/side_by_side.h"

#include <algorithm>
#include <atomic>
#include <future>
#include <vector>

void sideBySide(std::size_t count, const std::function<void(std::size_t)>& job,
                std::size_t mostThreads)
{
    std::atomic<std::size_t> next = 0;
    const auto work = [&] {
        for (std::size_t index; (index = next++) < count;)
            job(index);
    };
    // Each is waited for as it goes.
    std::vector<std::future<void>> others;
    while (others.size() + 1 < std::min(count, mostThreads))
        others.push_back(std::async(work));
    work();
    // One that got no thread runs here, and finds nothing left to do.
    for (std::future<void>& other : others)
        other.get();
}
