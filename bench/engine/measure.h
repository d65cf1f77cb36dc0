#pragma once

#include "base/hash.h"
#include "engine/image.h"

#include <fmt/core.h>

#include <ctime>

// The processor seconds that `work` takes: unlike the clock, they do not grow on a busy machine.
template <class Work>
double processorSeconds(Work work)
{
    const std::clock_t start = std::clock();
    work();
    return double(std::clock() - start) / CLOCKS_PER_SEC;
}

inline std::string hashLabel(const engine::Image& picture)
{
    const std::string_view bytes(reinterpret_cast<const char*>(picture.pixels.data()),
                                 picture.pixels.size() * sizeof picture.pixels[0]);
    return fmt::format("hash {:016x}", hashOf(bytes));
}

inline std::vector<std::filesystem::path> resourceFolders()
{
    return {NIMBREL_SOURCE_DIR "/res", NIMBREL_BUILD_DIR "/assets"};
}
