#pragma once

#include "cfg/config.h"
#include "server/options.h"
#include "wire/keys.h"

namespace server {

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
};

} // namespace server
