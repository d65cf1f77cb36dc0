#pragma once

#include "engine/color.h"
#include "engine/geometry.h"

#include <filesystem>
#include <string_view>
#include <vector>

namespace engine {

// Pixels in memory: rows from the top, each pixel 0xAARRGGBB with its colour multiplied by alpha.
struct Image {
    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> pixels;

    Image() = default;
    Image(int width, int height, Color fill = colors::kClear);
    // From the bytes of a PNG file.
    static std::optional<Image> decode(std::string_view bytes);
    static std::optional<Image> load(const std::filesystem::path& file);
    // Writes a PNG file, and makes its folder.
    bool save(const std::filesystem::path& file) const;

    std::uint32_t* row(int y) { return pixels.data() + std::size_t(y) * width; }
    const std::uint32_t* row(int y) const { return pixels.data() + std::size_t(y) * width; }
    Color colorAt(int x, int y) const;
    PixelRect bounds() const { return {0, 0, width, height}; }
    // For pixels that were filled in with plain colours, as SDL's surfaces hold them.
    void premultiply();
    // Half as wide and high, each pixel the mean of four.
    Image halved() const;
    Image greyed() const;

    bool operator==(const Image&) const = default;
};

// The colour as a pixel of an image.
constexpr std::uint32_t premultiplied(Color color)
{
    const Color c = color * Color{color.a, color.a, color.a, 255};
    return std::uint32_t(c.a) << 24 | std::uint32_t(c.r) << 16 | std::uint32_t(c.g) << 8 | c.b;
}

} // namespace engine
