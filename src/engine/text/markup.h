#pragma once

#include "engine/color.h"

#include <optional>
#include <string>
#include <vector>

namespace engine {

// A text without its colour mark-up: the letters to show, and the colour that each was given.
struct MarkedText {
    std::u32string letters;
    std::vector<std::optional<Color>> colors; // none: the colour of the label
};

// "<c=RRGGBBAA>" colours what follows, up to "</c>", the next opening tag or the end. Letter case,
// blanks inside a tag, a lost closing bracket and doubled brackets are forgiven; whatever else
// begins with "<" is text.
MarkedText parseMarkup(std::string_view text);

// The same letters with no tag looked for: for what a player typed.
MarkedText plainText(std::string_view text);

} // namespace engine
