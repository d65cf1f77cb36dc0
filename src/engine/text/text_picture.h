#pragma once

#include "engine/image.h"
#include "engine/text/text_layout.h"

namespace engine {

// The pixels of a text, cut to its ink.
struct TextPicture {
    int left = 0; // pixels from the lower left corner of the layout to that of the picture
    int bottom = 0;
    Image image;
};

// `density`: pixels a design unit. Of the style only the outline counts.
TextPicture paintText(const TextLayout& layout, const TextStyle& style, float density);

} // namespace engine
