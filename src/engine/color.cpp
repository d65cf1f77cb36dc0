#include "engine/color.h"

#include "engine/geometry.h"

#include <charconv>

namespace engine {
namespace {

constexpr std::pair<std::string_view, Color> kPalette[] = {
    {"white", colors::kWhite},     {"black", colors::kBlack},    {"clear", colors::kClear},
    {"line", colors::kLine},       {"veil", colors::kVeil},      {"night", colors::kNight},
    {"dusk", colors::kDusk},       {"slate", colors::kSlate},    {"dim", colors::kDim},
    {"gold", colors::kGold},       {"on-gold", colors::kOnGold}, {"cream", colors::kCream},
    {"lacquer", colors::kLacquer},
};

} // namespace

std::optional<Color> Color::parse(std::string_view text)
{
    for (const auto& [name, color] : kPalette)
        if (name == text)
            return color;

    if (text.starts_with('#'))
        text.remove_prefix(1);
    if (text.size() != 6 && text.size() != 8)
        return std::nullopt;
    std::uint32_t hex = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, hex, 16).ptr != end)
        return std::nullopt;
    return text.size() == 6 ? rgb(hex) : rgb(hex >> 8, std::uint8_t(hex));
}

Color mix(Color from, Color to, float share)
{
    const auto channel = [share](float start, float end) {
        return std::uint8_t(std::clamp(mix(start, end, share), 0.0f, 255.0f) + 0.5f);
    };
    return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b),
            channel(from.a, to.a)};
}

} // namespace engine
