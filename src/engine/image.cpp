#include "engine/image.h"

#include "base/files.h"
#include "engine/png_chunks.h"

#include <SDL_image.h>

#include <memory>

namespace engine {
namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

// Red with blue, or alpha with green: two channels that one number can work on at once.
constexpr std::uint32_t kPair = 0x00FF00FF;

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
    // SDL does not notice the end of the bytes, and would read a damaged length for seconds.
    if (pngChunks(bytes).empty())
        return std::nullopt;
    // Once, and before two threads could both try.
    [[maybe_unused]] static const int formats = IMG_Init(IMG_INIT_PNG);
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
    if (!source)
        return std::nullopt;
    Surface plain(IMG_LoadPNG_RW(source), SDL_FreeSurface);
    SDL_RWclose(source);
    // Only a palette or a transparent colour needs a copy in between.
    if (plain && (plain->format->palette || SDL_HasColorKey(plain.get())))
        plain.reset(SDL_ConvertSurfaceFormat(plain.get(), SDL_PIXELFORMAT_ARGB8888, 0));
    if (!plain)
        return std::nullopt;

    Image image = blankWithSpareRow(plain->w, plain->h);
    if (SDL_ConvertPixels(plain->w, plain->h, plain->format->format, plain->pixels, plain->pitch,
                          SDL_PIXELFORMAT_ARGB8888, image.pixels.data(), image.width * 4) != 0)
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
