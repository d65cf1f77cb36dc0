/*
 * Opens a font file in two libraries: HarfBuzz turns letters into glyphs and FreeType turns glyphs
 * into spans of pixels. Both work on the same handles, which live as long as the typeface. Shaping
 * refills one shared buffer and rendering overwrites the face's one glyph slot, so calls on the
 * same typeface must not overlap, although the methods are const.
 */
#include "engine/text/typeface.h"

#include <cmath>

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <hb.h>

namespace engine {
namespace {

char32_t asciiTwin(char32_t letter)
{
    constexpr char32_t kFirstFullWidth = 0xFF01, kLastFullWidth = 0xFF5E;
    // The full-width forms follow the order of ASCII: 0xFF21 becomes 0x21 + 0x20 = 0x41, the
    // letter A.
    if (letter >= kFirstFullWidth && letter <= kLastFullWidth)
        return letter - kFirstFullWidth + U'!';

    constexpr std::u32string_view kLetters = U"\t\u00A0\u3000、。・★☆✓✔✕✖「」『』【】《》〜→←";
    constexpr std::u32string_view kTwins = U"   ,..**vvxx\"\"\"\"[]<>~><";
    static_assert(kLetters.size() == kTwins.size());
    // A letter and its twin stand at the same place in the two strings, so additions must go into
    // both.
    const std::size_t at = kLetters.find(letter);
    return at == std::u32string_view::npos ? U'?' : kTwins[at];
}

// Joiners and separators without a width, the selectors that follow an emoji, and control
// characters such as the carriage return of a text from the server.
bool isInvisible(char32_t letter)
{
    return (letter < U' ' && letter != U'\t') || (letter >= 0x200B && letter <= 0x200F) ||
           letter == 0x2060 || (letter >= 0xFE00 && letter <= 0xFE0F) || letter == 0xFEFF;
}

// FreeType takes a plain function, so the sink travels through its user pointer and is called from
// here, once a span.
void forwardSpans(int y, int count, const FT_Span* spans, void* sink)
{
    for (int i = 0; i < count; ++i)
        (*static_cast<const Typeface::SpanSink*>(sink))(spans[i].x, y, spans[i].len,
                                                        spans[i].coverage);
}

} // namespace

struct Typeface::Handles {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = hb_buffer_create();

    ~Handles()
    {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        // Closing the library also frees the face opened from it. The shaper is still null when
        // open gave up early, which HarfBuzz accepts.
        FT_Done_FreeType(library);
    }
};

std::unique_ptr<Typeface> Typeface::open(const std::filesystem::path& file)
{
    auto handles = std::make_unique<Handles>();
    if (FT_Init_FreeType(&handles->library) != 0 ||
        FT_New_Face(handles->library, file.c_str(), 0, &handles->face) != 0)
        return nullptr;

    // HarfBuzz counts references: the font holds its face and the face its blob, so both can be
    // released here at once.
    hb_blob_t* blob = hb_blob_create_from_file(file.c_str());
    hb_face_t* face = hb_face_create(blob, 0);
    handles->shaper = hb_font_create(face);
    hb_face_destroy(face);
    hb_blob_destroy(blob);
    return std::unique_ptr<Typeface>(new Typeface(std::move(handles)));
}

Typeface::Typeface(std::unique_ptr<Handles> handles) : mHandles(std::move(handles)) {}

Typeface::~Typeface() = default;

std::vector<Glyph> Typeface::shape(std::u32string_view letters) const
{
    hb_buffer_t* buffer = mHandles->buffer;
    hb_buffer_clear_contents(buffer);
    // Clearing the buffer also resets its content type, direction and script, so they are set anew
    // for each text.
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_script(buffer, HB_SCRIPT_THAI);
    for (std::size_t i = 0; i < letters.size(); ++i) {
        if (isInvisible(letters[i]))
            continue;
        hb_codepoint_t unused = 0;
        const bool known = hb_font_get_nominal_glyph(mHandles->shaper, letters[i], &unused);
        // The index goes along as the cluster and comes back as Glyph::letter. Skipped letters
        // still use up theirs, so glyphs keep pointing at the right place in the original text.
        hb_buffer_add(buffer, known ? letters[i] : asciiTwin(letters[i]), i);
    }
    hb_shape(mHandles->shaper, buffer, nullptr, 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
    // A new HarfBuzz font is scaled to the units of its face, so dividing by the units per em
    // yields em.
    const float em = mHandles->face->units_per_EM;
    std::vector<Glyph> glyphs(count);
    for (unsigned i = 0; i < count; ++i)
        glyphs[i] = {infos[i].codepoint, infos[i].cluster, places[i].x_advance / em,
                     places[i].x_offset / em, places[i].y_offset / em};
    return glyphs;
}

void Typeface::render(std::uint32_t glyph, float size, float x, float y, const SpanSink& sink) const
{
    FT_Face face = mHandles->face;
    // The outline comes in font units, without hinting; scaling is left to the matrix below.
    if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE) != 0)
        return;

    // FreeType counts in 64ths of a pixel, and its matrices in 65536ths.
    FT_Outline& outline = face->glyph->outline;
    // With size 20 and 1000 units per em the scale is 83886, so 500 units become 640 64ths, which
    // are 10 pixels.
    const FT_Fixed scale = std::lround(size * 64 * 65536 / face->units_per_EM);
    const FT_Matrix matrix{scale, 0, 0, scale};
    FT_Outline_Transform(&outline, &matrix);
    FT_Outline_Translate(&outline, std::lround(x * 64), std::lround(y * 64));

    FT_Raster_Params parameters{};
    // In direct mode FreeType hands the spans to the callback and fills no bitmap.
    parameters.flags = FT_RASTER_FLAG_AA | FT_RASTER_FLAG_DIRECT;
    parameters.gray_spans = forwardSpans;
    parameters.user = const_cast<SpanSink*>(&sink);
    FT_Outline_Render(mHandles->library, &outline, &parameters);
}

} // namespace engine
