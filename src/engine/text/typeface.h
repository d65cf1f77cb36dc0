#pragma once

#include <cstdint>
#include <filesystem>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// One shape of a typeface at its place in a text. Measures are in em: times the size of the text.
struct Glyph {
    std::uint32_t id = 0;
    std::uint32_t letter = 0; // where its letter stands in the text; marks name their base
    float advance = 0;
    float offsetX = 0;
    float offsetY = 0;
};

// One font file. It turns letters into glyphs, with the Thai marks stacked as the font asks, and
// glyphs into pixels. Nothing is hinted, so a text has the same proportions at every size.
class Typeface {
public:
    // Gets a run of pixels in a row that a glyph covers equally, 0 to 255; y counts upward.
    using SpanSink = std::function<void(int x, int y, int length, std::uint8_t cover)>;

    // Nothing when the file is missing or no font.
    static std::unique_ptr<Typeface> open(const std::filesystem::path& file);
    ~Typeface();

    // A letter that the font lacks is drawn as its twin in ASCII, or as a question mark.
    std::vector<Glyph> shape(std::u32string_view letters) const;

    // Size and the origin of the glyph are in pixels, and need not be whole.
    void render(std::uint32_t glyph, float size, float x, float y, const SpanSink& sink) const;

private:
    struct Handles;
    explicit Typeface(std::unique_ptr<Handles> handles);

    std::unique_ptr<Handles> mHandles;
};

} // namespace engine
