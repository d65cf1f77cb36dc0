#pragma once

// Arithmetic on four pixels at once, in the compiler's vector types: SSE2 on a PC, NEON on a phone.

#include "engine/image.h"

#include <cstring>

namespace engine::lanes {

inline constexpr int kCount = 4;

using Pixels = std::uint32_t __attribute__((vector_size(16)));
using Ints = std::int32_t __attribute__((vector_size(16)));
using Floats = float __attribute__((vector_size(16)));
using Words = std::uint16_t __attribute__((vector_size(16)));
using Bytes = std::uint8_t __attribute__((vector_size(16)));
using Longs = std::uint64_t __attribute__((vector_size(16)));

inline constexpr Ints kIndices{0, 1, 2, 3};

// Four pixels with 16 bits for each channel, so that they can be multiplied by up to 256.
struct Channels {
    Words blueRed;
    Words greenAlpha;
};

inline Channels spread(Pixels pixels)
{
    return {Words(pixels) & 255, Words(pixels) >> 8};
}

inline Pixels packed(Channels channels)
{
    return Pixels(channels.blueRed | channels.greenAlpha << 8);
}

inline Pixels load(const std::uint32_t* from)
{
    Pixels pixels;
    std::memcpy(&pixels, from, sizeof pixels);
    return pixels;
}

inline void store(std::uint32_t* to, Pixels pixels)
{
    std::memcpy(to, &pixels, sizeof pixels);
}

inline bool isZero(Pixels pixels)
{
    return (Longs(pixels)[0] | Longs(pixels)[1]) == 0;
}

inline bool isOpaque(Pixels pixels)
{
    return isZero(~pixels >> 24);
}

// One factor a pixel, for both of its words.
inline Words bothWords(Pixels factors)
{
    return Words(factors | factors << 16);
}

inline Channels times(Channels channels, Channels factors)
{
    return {(channels.blueRed * factors.blueRed + 128) >> 8,
            (channels.greenAlpha * factors.greenAlpha + 128) >> 8};
}

// `share` runs from 0 to 255 of 256. The difference may wrap around; the sum comes out right.
inline Channels between(Channels from, Channels to, Words share)
{
    return {((from.blueRed << 8) + (to.blueRed - from.blueRed) * share + 128) >> 8,
            ((from.greenAlpha << 8) + (to.greenAlpha - from.greenAlpha) * share + 128) >> 8};
}

// `front` with what shows of `behind` through it. Light that was added may be more than a channel
// holds, and is cut off.
inline Pixels over(Pixels front, Pixels behind)
{
    const Pixels alpha = front >> 24;
    const Words rest = bothWords(256 - alpha - (alpha >> 7));
    const Bytes sum = Bytes(front) + Bytes(packed(times(spread(behind), {rest, rest})));
    return Pixels(sum | Bytes(sum < Bytes(front)));
}

// The factors with which `times` tints. Additive light is colour that hides nothing.
inline Channels tintFactors(Color tint, bool additive)
{
    const Channels plain = spread(Pixels{} + (premultiplied(tint) & (additive ? 0xFFFFFFu : ~0u)));
    return {plain.blueRed + (plain.blueRed >> 7), plain.greenAlpha + (plain.greenAlpha >> 7)};
}

inline Floats clamped(Floats values, Floats low, Floats high)
{
    const Floats raised = values > low ? values : low;
    return raised < high ? raised : high;
}

// The texels at four places, and the right neighbour of each.
struct Neighbours {
    Pixels left;
    Pixels right;
};

inline Neighbours gather(const std::uint32_t* texels, Ints places)
{
    const auto pair = [&](int lane) {
        std::uint64_t both;
        std::memcpy(&both, texels + places[lane], sizeof both);
        return both;
    };
    const Pixels front = Pixels(Longs{pair(0), pair(1)});
    const Pixels back = Pixels(Longs{pair(2), pair(3)});
    return {__builtin_shufflevector(front, back, 0, 2, 4, 6),
            __builtin_shufflevector(front, back, 1, 3, 5, 7)};
}

} // namespace engine::lanes
