#pragma once

#include "native/platform.h"

#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace client {

// How a client starts. As it stands it is one for a test: no window, and nothing is stored.
struct Options {
    std::filesystem::path tableFolder;
    std::vector<std::filesystem::path> resourceFolders;
    // Where the settings are kept.
    std::filesystem::path dataFolder;
    // The server list in force at the start, and the public key of its gates.
    std::filesystem::path sconFile;
    std::filesystem::path gateKeyFile;
    // The address below which a phone downloads a newer server list.
    std::string updateUrl;

    // The device and the publishing channel; a desktop on the game's own accounts unless changed.
    native::PlatformFacts facts;
    std::shared_ptr<native::DeviceBridge> device;

    bool headless = true;
    bool softwareOnly = false;
    bool verbose = false;
    bool checkOnly = false;
    // Of the window in pixels; 0 is what suits the screen.
    int width = 0;
    int height = 0;

    // For the scripted finger.
    std::filesystem::path script;
    std::filesystem::path pictureFolder;
};

// `options` changed by the words of a command line; none when one of them makes no sense.
std::optional<Options> parseCommandLine(std::span<const std::string> words, Options options);
std::string usage();

} // namespace client
