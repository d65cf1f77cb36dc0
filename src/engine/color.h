#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace engine {

// Red, green, blue and alpha from 0 to 255, not premultiplied. White unless said otherwise.
struct Color {
    std::uint8_t r = 255;
    std::uint8_t g = 255;
    std::uint8_t b = 255;
    std::uint8_t a = 255;

    static constexpr Color rgb(std::uint32_t hex, std::uint8_t alpha = 255)
    {
        return {std::uint8_t(hex >> 16), std::uint8_t(hex >> 8), std::uint8_t(hex), alpha};
    }
    // "#RRGGBB" or "#RRGGBBAA" (the # may be missing), or a name of the palette ("gold").
    static std::optional<Color> parse(std::string_view text);

    constexpr Color withAlpha(std::uint8_t alpha) const { return {r, g, b, alpha}; }
    constexpr std::uint8_t brightness() const
    {
        return std::uint8_t((r * 77 + g * 150 + b * 29) >> 8);
    }
    // One colour seen through the other.
    constexpr Color operator*(Color other) const
    {
        const auto times = [](int x, int y) { return std::uint8_t((x * y + 127) / 255); };
        return {times(r, other.r), times(g, other.g), times(b, other.b), times(a, other.a)};
    }
    bool operator==(const Color&) const = default;
};

Color mix(Color from, Color to, float share);

// The game's palette. Documents use the same words in lower case: "gold", "night", "on-gold".
namespace colors {
inline constexpr Color kWhite = Color::rgb(0xFFFFFF);
inline constexpr Color kBlack = Color::rgb(0x000000);
inline constexpr Color kClear = Color::rgb(0x000000, 0);
inline constexpr Color kLine = Color::rgb(0x170F2A);
inline constexpr Color kVeil = Color::rgb(0x0A0F26);
inline constexpr Color kNight = Color::rgb(0x0E1630);
inline constexpr Color kDusk = Color::rgb(0x1C2A52);
inline constexpr Color kSlate = Color::rgb(0x31417A);
inline constexpr Color kDim = Color::rgb(0xA9B4DC);
inline constexpr Color kGold = Color::rgb(0xE9B44C);
inline constexpr Color kOnGold = Color::rgb(0x4A2408);
inline constexpr Color kCream = Color::rgb(0xFFF4DC);
inline constexpr Color kLacquer = Color::rgb(0xB93A50);
} // namespace colors

} // namespace engine
