#pragma once

#include "protocols/gate/messages.h"

#include <chrono>
#include <filesystem>

namespace server {

struct Options {
    std::filesystem::path dataFolder;
    int gatePort = 0; // 0 lets the system choose
    int httpPort = 0;
    int clientVersion = gate::kVersion;
    bool cheapHashes = false; // for tests, which have no use for a slow password hash
    // Of a player; and all the time that a stranger has to log in.
    std::chrono::milliseconds longestSilence = std::chrono::seconds(90);

    bool headStart = false; // new roles start far enough on to try every feature
    // Seconds by which the save's clock moves forward at this start. It never goes back.
    std::int64_t clockShift = 0;

    // For tests: the time at which the clock stands, and the seed of all that is drawn.
    std::optional<std::int64_t> time;
    std::optional<std::uint64_t> seed;
};

} // namespace server
