#pragma once

#include "engine/text/text_style.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {

class Typeface;
class WordBreaker;

// A text set into lines: where every glyph goes, in design units from the lower left corner.
struct TextLayout {
    struct Placed {
        std::uint32_t glyph;
        float x;
        float y;
        Color color;
    };

    const Typeface* typeface = nullptr;
    float size = 0; // of the letters, after shrinking
    float width = 0;
    float height = 0;
    std::vector<Placed> glyphs;
    std::vector<std::string> lines; // as they read, without mark-up
};

// The baseline of a line lies so that letters without marks look centred in it.
TextLayout layOutText(std::string_view text, const TextStyle& style, const Typeface& typeface,
                      WordBreaker& breaker);

} // namespace engine
