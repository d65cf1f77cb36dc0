/*
 * Runs queued work in order, one piece per expiry of a single timer.
 */
#include "server/transport/hash_queue.h"

namespace server {

void HashQueue::add(std::function<void()> work)
{
    mWaiting.push_back(std::move(work));
    if (mWaiting.size() == 1)
        awaitTurn();
}

void HashQueue::awaitTurn()
{
    mRest.async_wait([this](boost::system::error_code error) {
        if (error)
            return;
        const auto start = std::chrono::steady_clock::now();
        mWaiting.front()();
        // Removed only after it has run, so an `add` from inside it finds the queue occupied and
        // starts no second wait.
        mWaiting.pop_front();
        mRest.expires_after(std::chrono::steady_clock::now() - start);
        if (!mWaiting.empty())
            awaitTurn();
    });
}

} // namespace server
