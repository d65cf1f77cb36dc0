#pragma once

#include "engine/text/text_layout.h"
#include "engine/text/word_breaker.h"

#include <map>

namespace engine {

class BitmapFont;
class Director;

// The fonts that all labels share: `director.shared<Fonts>()`. Each is read at its first use.
class Fonts {
public:
    explicit Fonts(Director& director);
    ~Fonts();

    // An empty layout when the font's file is missing.
    TextLayout layOut(std::string_view text, const TextStyle& style);

    // Null when the file is missing or malformed; that is logged once.
    const BitmapFont* bitmapFont(std::string_view path);

private:
    const Typeface* typeface(Weight weight);

    Director& mDirector;
    WordBreaker mBreaker;
    std::map<Weight, std::unique_ptr<Typeface>> mTypefaces;
    std::map<std::string, std::unique_ptr<BitmapFont>, std::less<>> mBitmapFonts;
};

} // namespace engine
