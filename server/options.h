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
};

} // namespace server
