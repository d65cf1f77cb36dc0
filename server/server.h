#pragma once

#include "cfg/config.h"
#include "server/options.h"
#include "wire/keys.h"

#include <functional>
#include <memory>

namespace server {

class Game;

// The game server: a gate and an HTTP service on loopback, on the thread that calls it.
class Server {
public:
    // Null, with the reason in the log, when a port or the data folder cannot be had.
    static std::unique_ptr<Server> start(const cfg::Config& config, Options options);
    virtual ~Server() = default;

    // Does what is due and returns at once.
    virtual void poll() = 0;
    // Serves until the process is told to end.
    virtual void run() = 0;

    virtual int gatePort() const = 0;
    virtual int httpPort() const = 0;
    virtual wire::Key publicKey() const = 0;

    // For tests. Each is one step of the server, and what it sends goes out with the next `poll`.

    // The clock stands at `time` from now on. What is due is settled, and every connected role
    // gets its record, which is the client's only clock.
    virtual void setTime(std::int64_t time) = 0;
    // Anything that a handler could do; false when the store has failed.
    virtual bool act(const std::function<void(Game&)>& work) = 0;
};

} // namespace server
