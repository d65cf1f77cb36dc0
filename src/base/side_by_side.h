#pragma once

#include <functional>
#include <thread>

// Calls the job with every index below `count`, on several threads, and returns when all are done.
// An exception on any of them reaches the caller.
void sideBySide(std::size_t count, const std::function<void(std::size_t)>& job,
                std::size_t mostThreads = std::thread::hardware_concurrency());
