#pragma once

#include "protocols/gate/messages.h"

#include <filesystem>

namespace server {

struct Options {
    std::filesystem::path dataFolder;
    int gatePort = 0; // 0 lets the system choose
    int httpPort = 0;
    int clientVersion = gate::kVersion;
    bool cheapHashes = false; // for tests, which have no use for a slow password hash
};

} // namespace server
