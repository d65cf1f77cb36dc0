#include "engine/text/text_layout.h"

#include "base/utf8.h"
#include "engine/text/markup.h"
#include "engine/text/typeface.h"
#include "engine/text/word_breaker.h"

#include <algorithm>
#include <numeric>
#include <span>

namespace engine {
namespace {

constexpr float kBaselineBelowMiddle = 0.34f;
constexpr float kFullLine = 0.8f;
constexpr float kShrinkStep = 0.95f;
constexpr float kSmallestSize = 6;

// What stands between two line feeds, shaped once and broken as often as the fitting needs.
struct Paragraph {
    std::size_t start = 0; // in the whole text
    std::u32string_view letters;
    std::vector<Glyph> glyphs;
    std::vector<float> reach;             // width in em of the letters before each place
    std::vector<std::size_t> glyphPlaces; // where a letter with its marks begins, and the end
    std::vector<std::size_t> wordPlaces;  // looked for only when the paragraph is too wide
};

struct Line {
    const Paragraph* paragraph;
    std::size_t begin;
    std::size_t end;

    float width() const { return paragraph->reach[end] - paragraph->reach[begin]; }
};

Paragraph shapeParagraph(std::size_t start, std::u32string_view letters, const Typeface& typeface)
{
    Paragraph paragraph{start, letters, typeface.shape(letters), {}, {}, {}};
    paragraph.reach.resize(letters.size() + 1);
    for (const Glyph& glyph : paragraph.glyphs) {
        paragraph.reach[glyph.letter + 1] += glyph.advance;
        paragraph.glyphPlaces.push_back(glyph.letter);
    }
    paragraph.glyphPlaces.push_back(letters.size());
    std::partial_sum(paragraph.reach.begin(), paragraph.reach.end(), paragraph.reach.begin());
    return paragraph;
}

Line withoutEndBlanks(Line line)
{
    while (line.end > line.begin && line.paragraph->letters[line.end - 1] == U' ')
        --line.end;
    return line;
}

// The last of `places` up to which a line from `begin` fits; `begin` itself when none does.
std::size_t lastThatFits(const Paragraph& paragraph, const std::vector<std::size_t>& places,
                         std::size_t begin, float room)
{
    std::size_t end = begin;
    for (auto place = std::ranges::upper_bound(places, begin); place != places.end(); ++place) {
        if (withoutEndBlanks({&paragraph, begin, *place}).width() > room)
            break;
        end = *place;
    }
    return end;
}

// A blank ends a Thai phrase, and a line reads better when it ends there too, if little is lost.
std::size_t atNearbyBlank(const Line& line, float room)
{
    const Paragraph& paragraph = *line.paragraph;
    for (std::size_t end = line.end; Line{&paragraph, line.begin, end}.width() > room * kFullLine;
         --end)
        if (paragraph.letters[end - 1] == U' ' &&
            std::ranges::binary_search(paragraph.wordPlaces, end))
            return end;
    return line.end;
}

// `room` is in em; 0 keeps the paragraph on one line.
void breakParagraph(Paragraph& paragraph, float room, WordBreaker& breaker,
                    std::vector<Line>& lines)
{
    const std::size_t length = paragraph.letters.size();
    if (room <= 0 || paragraph.reach.back() <= room) {
        lines.push_back({&paragraph, 0, length});
        return;
    }
    if (paragraph.wordPlaces.empty()) {
        paragraph.wordPlaces = breaker.find(paragraph.letters);
        paragraph.wordPlaces.push_back(length);
    }
    for (std::size_t begin = 0, end = 0; begin < length; begin = end) {
        end = lastThatFits(paragraph, paragraph.wordPlaces, begin, room);
        if (end < length)
            end = atNearbyBlank({&paragraph, begin, end}, room);
        if (end == begin) // one word is wider than the line
            end = lastThatFits(paragraph, paragraph.glyphPlaces, begin, room);
        if (end == begin)
            end = *std::ranges::upper_bound(paragraph.glyphPlaces, begin);
        lines.push_back(withoutEndBlanks({&paragraph, begin, end}));
    }
}

float widest(const std::vector<Line>& lines)
{
    return std::ranges::max(lines, {}, &Line::width).width();
}

// Breaks the text at the largest size, up to the style's own, at which it keeps inside its room.
std::vector<Line> fitLines(std::vector<Paragraph>& paragraphs, const TextStyle& style,
                           WordBreaker& breaker, float& size)
{
    std::vector<Line> lines;
    for (size = style.size;; size *= kShrinkStep) {
        lines.clear();
        for (Paragraph& paragraph : paragraphs)
            breakParagraph(paragraph, style.wrapWidth / size, breaker, lines);
        const float height = lines.size() * size * style.leading;
        if (style.fitHeight <= 0 || height <= style.fitHeight || size <= kSmallestSize)
            break;
    }
    if (style.fitWidth > 0 && widest(lines) * size > style.fitWidth)
        size = style.fitWidth / widest(lines);
    return lines;
}

} // namespace

TextLayout layOutText(std::string_view text, const TextStyle& style, const Typeface& typeface,
                      WordBreaker& breaker)
{
    const MarkedText marked = style.markup ? parseMarkup(text) : plainText(text);
    const std::u32string_view letters = marked.letters;
    std::vector<Paragraph> paragraphs;
    for (std::size_t start = 0; start <= letters.size();) {
        const std::size_t end = std::min(letters.find(U'\n', start), letters.size());
        paragraphs.push_back(shapeParagraph(start, letters.substr(start, end - start), typeface));
        start = end + 1;
    }

    TextLayout layout;
    layout.typeface = &typeface;
    const std::vector<Line> lines = fitLines(paragraphs, style, breaker, layout.size);
    const float size = layout.size, lineHeight = size * style.leading;
    layout.width = widest(lines) * size;
    layout.height = lines.size() * lineHeight;

    float baseline = layout.height - lineHeight / 2 - size * kBaselineBelowMiddle;
    for (const Line& line : lines) {
        const Paragraph& paragraph = *line.paragraph;
        float x = (layout.width - line.width() * size) * shareBefore(style.align);
        const auto glyphAt = [&](std::size_t place) {
            return std::ranges::lower_bound(paragraph.glyphs, place, {}, &Glyph::letter);
        };
        for (const Glyph& glyph : std::span(glyphAt(line.begin), glyphAt(line.end))) {
            const auto& span = marked.colors[paragraph.start + glyph.letter];
            const Color color = span ? mix(*span, style.color, style.soften) : style.color;
            layout.glyphs.push_back(
                {glyph.id, x + glyph.offsetX * size, baseline + glyph.offsetY * size, color});
            x += glyph.advance * size;
        }
        layout.lines.push_back(
            utf8::encode(paragraph.letters.substr(line.begin, line.end - line.begin)));
        baseline -= lineHeight;
    }
    return layout;
}

} // namespace engine
