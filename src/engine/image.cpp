#include "engine/image.h"

#include "base/files.h"
#include "engine/png_chunks.h"

#include <SDL_image.h>
#include <png.h>

#include <bit>
#include <memory>

namespace engine {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Red with blue, or alpha with green: two channels that one number can work on at once.
constexpr std::uint32_t kPair = 0x00FF00FF;
// The most that a graphics card takes. A file must not ask for any amount of memory.
constexpr std::uint32_t kLongestSide = 16384;

// With room for the spare row of a texture, which would otherwise copy it all once more.
Image blankWithSpareRow(int width, int height)
{
    Image image;
    image.width = width;
    image.height = height;
    image.pixels.reserve(std::size_t(width) * (height + 2));
    image.pixels.resize(std::size_t(width) * height);
    return image;
}

} // namespace

Image::Image(int width, int height, Color fill)
    : width(width), height(height), pixels(std::size_t(width) * height, premultiplied(fill))
{
}

std::optional<Image> Image::decode(std::string_view bytes)
{
    // libpng stops after the pixels, and would not notice that a file was cut short.
    if (pngChunks(bytes).empty())
        return std::nullopt;
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, decltype(&png_image_free)> reader(&png, png_image_free);
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size()) ||
        std::max(png.width, png.height) > kLongestSide)
        return std::nullopt;

    // Straight into its place: by way of a surface of SDL, a picture would take twice its memory.
    Image image = blankWithSpareRow(int(png.width), int(png.height));
    png.format = std::endian::native == std::endian::little ? PNG_FORMAT_BGRA : PNG_FORMAT_ARGB;
    png.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
    if (!png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr))
        return std::nullopt;
    image.premultiply();
    return image;
}

std::optional<Image> Image::load(const std::filesystem::path& file)
{
    const auto bytes = readFile(file);
    return bytes ? decode(*bytes) : std::nullopt;
}

bool Image::save(const std::filesystem::path& file) const
{
    std::vector<Color> plain;
    plain.reserve(pixels.size());
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            plain.push_back(colorAt(x, y));

    std::error_code ignored;
    std::filesystem::create_directories(file.parent_path(), ignored);
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(plain.data(), width, height, 32,
                                                             width * 4, SDL_PIXELFORMAT_RGBA32),
                          SDL_FreeSurface);
    return surface && IMG_SavePNG(surface.get(), file.c_str()) == 0;
}

Color Image::colorAt(int x, int y) const
{
    const std::uint32_t pixel = row(y)[x];
    const std::uint32_t alpha = pixel >> 24;
    if (alpha == 0 || alpha == 255)
        return Color::rgb(pixel, std::uint8_t(alpha));
    const auto channel = [&](int shift) {
        return std::uint8_t(std::min(255u, ((pixel >> shift & 255) * 255 + alpha / 2) / alpha));
    };
    return {channel(16), channel(8), channel(0), std::uint8_t(alpha)};
}

void Image::premultiply()
{
    for (std::uint32_t& pixel : pixels)
        if (pixel >> 24 != 255)
            pixel = pixel >> 24 ? premultiplied(Color::rgb(pixel, std::uint8_t(pixel >> 24))) : 0;
}

Image Image::halved() const
{
    Image half = blankWithSpareRow((width + 1) / 2, (height + 1) / 2);
    for (int y = 0; y < half.height; ++y) {
        const std::uint32_t* upper = row(2 * y);
        const std::uint32_t* lower = row(std::min(2 * y + 1, height - 1));
        std::uint32_t* out = half.row(y);
        for (int x = 0; x < half.width; ++x) {
            const int left = 2 * x;
            const int right = std::min(left + 1, width - 1);
            const auto mean = [&](int shift) {
                const std::uint32_t sum =
                    (upper[left] >> shift & kPair) + (upper[right] >> shift & kPair) +
                    (lower[left] >> shift & kPair) + (lower[right] >> shift & kPair);
                return ((sum + 0x00020002) >> 2 & kPair) << shift;
            };
            out[x] = mean(0) | mean(8);
        }
    }
    return half;
}

Image Image::greyed() const
{
    Image grey = *this;
    for (std::uint32_t& pixel : grey.pixels)
        pixel = (pixel & 0xFF000000) | Color::rgb(pixel).brightness() * 0x010101u;
    return grey;
}

} // namespace engine
