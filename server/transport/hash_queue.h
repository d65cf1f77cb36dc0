#pragma once

#include <deque>
#include <functional>
#include <utility> // Asio 1.74 forgets it

#include <boost/asio/io_context.hpp>
#include <boost/asio/steady_timer.hpp>

namespace server {

// Work that hashes a password, which is slow on purpose and open to strangers. It runs one piece
// at a time and rests as long after each, so that guessers wait for each other and the players for
// one hash at the most.
class HashQueue {
public:
    explicit HashQueue(boost::asio::io_context& context) : mRest(context) {}

    void add(std::function<void()> work);

private:
    void awaitTurn();

    std::deque<std::function<void()>> mWaiting;
    boost::asio::steady_timer mRest;
};

} // namespace server
