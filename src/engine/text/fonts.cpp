/*
 * Loads typefaces and bitmap fonts at their first use and keeps them as long as this object lives.
 * The maps hold them by unique_ptr, so pointers handed out stay valid while more fonts are added.
 */
#include "engine/text/fonts.h"

#include "base/log.h"
#include "engine/director.h"
#include "engine/text/bitmap_font.h"
#include "engine/text/typeface.h"

namespace engine {

Fonts::Fonts(Director& director) : mDirector(director) {}

// Defined here because the header only declares BitmapFont, and destroying the map of fonts needs
// the complete type.
Fonts::~Fonts() = default;

TextLayout Fonts::layOut(std::string_view text, const TextStyle& style)
{
    const Typeface* face = typeface(style.weight);
    return face ? layOutText(text, style, *face, mBreaker) : TextLayout();
}

const Typeface* Fonts::typeface(Weight weight)
{
    const auto [entry, isNew] = mTypefaces.try_emplace(weight);
    // After a failure the null stays in the map, so the file is neither tried nor logged again.
    if (isNew) {
        const std::string_view path =
            weight == Weight::Bold ? "font/Kanit_700Bold.ttf" : "font/Kanit_500Medium.ttf";
        if (const auto file = mDirector.resources().find(path))
            entry->second = Typeface::open(*file);
        if (!entry->second)
            logError("{}: the font cannot be read", path);
    }
    return entry->second.get();
}

const BitmapFont* Fonts::bitmapFont(std::string_view path)
{
    const auto [entry, isNew] = mBitmapFonts.try_emplace(std::string(path));
    if (isNew) {
        entry->second = BitmapFont::load(mDirector.resources(), mDirector.textures(), path);
        if (!entry->second)
            logError("{}: the bitmap font cannot be read", path);
    }
    return entry->second.get();
}

} // namespace engine
