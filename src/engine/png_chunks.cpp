/*
 * Splits the bytes of a PNG file into views of its chunks, which are valid only as long as those
 * bytes; signature and checksums are skipped, not verified.
 */
#include "engine/png_chunks.h"

namespace engine {

std::vector<PngChunk> pngChunks(std::string_view file)
{
    constexpr std::size_t kSignature = 8;
    // Length and type before the data, a checksum after it.
    constexpr std::size_t kFrame = 12;

    std::vector<PngChunk> chunks;
    for (std::size_t at = kSignature; at + kFrame <= file.size();) {
        std::size_t length = 0;
        for (const char byte : file.substr(at, 4))
            length = length << 8 | static_cast<unsigned char>(byte);
        // Compared by subtraction, since adding a huge length to `at` could overflow a 32-bit
        // size_t.
        if (length > file.size() - at - kFrame)
            break;
        chunks.push_back({file.substr(at + 4, 4), file.substr(at + 8, length)});
        if (chunks.back().type == "IEND")
            return chunks;
        at += kFrame + length;
    }
    return {};
}

} // namespace engine
