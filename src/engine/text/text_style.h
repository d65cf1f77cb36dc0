#pragma once

#include "engine/color.h"

namespace engine {

enum class Weight { Medium, Bold };
enum class Align { Left, Center, Right };

// How much of the free room lies before a line.
constexpr float shareBefore(Align align)
{
    return align == Align::Left ? 0 : align == Align::Center ? 0.5f : 1;
}

// How a text is set. Measures are in design units.
struct TextStyle {
    float size = 21;
    Weight weight = Weight::Medium;
    Color color;
    float outline = 0; // width of the pen that runs along the letters; half of it shows
    Color outlineColor = colors::kLine;
    Align align = Align::Left; // of the lines among each other
    float leading = 1.45f;     // height of a line, times the size
    float wrapWidth = 0;       // above 0: longer lines break between words
    float fitWidth = 0;        // above 0: a wider text gets smaller
    float fitHeight = 0;       // above 0: a higher text gets smaller
    float soften = 0;          // the share by which colours of the mark-up lean to `color`
    bool markup = true;        // false for what a player typed

    bool operator==(const TextStyle&) const = default;
};

} // namespace engine
