#pragma once

#include <string_view>
#include <vector>

namespace engine {

// One piece of a PNG file.
struct PngChunk {
    std::string_view type;
    std::string_view data;
};

// In their order; none when the file ends before its last chunk does.
std::vector<PngChunk> pngChunks(std::string_view file);

} // namespace engine
