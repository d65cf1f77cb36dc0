/*
 * Paints a laid-out text into an image just large enough for its ink. The glyphs are first
 * rendered to spans of equal cover, whose extent gives the size of the picture. The outline is
 * then stamped from these spans and the letters are blended over it, in this order, since the
 * outline overwrites the whole image. Spans count y upward and image rows run downward; indexOf
 * converts between them.
 */
#include "engine/text/text_picture.h"

#include "engine/text/typeface.h"

#include <algorithm>
#include <climits>
#include <cmath>

namespace engine {
namespace {

// In pixels; the work grows with its square.
constexpr float kThickestOutline = 24;

struct Span {
    int x;
    int y;
    int length;
    std::uint8_t cover;
    Color color;
};

std::vector<Span> spansOf(const TextLayout& layout, float density)
{
    // One shift for the whole text puts the first baseline on a pixel's edge, where it is sharpest.
    const float baseline = layout.glyphs.front().y * density;
    // A baseline at 10.3 pixels gives a lift of -0.3, which every glyph shares, so their heights
    // relative to each other stay as laid out.
    const float lift = std::round(baseline) - baseline;

    std::vector<Span> spans;
    for (const TextLayout::Placed& placed : layout.glyphs)
        layout.typeface->render(placed.glyph, layout.size * density, placed.x * density,
                                placed.y * density + lift,
                                [&](int x, int y, int length, std::uint8_t cover) {
                                    spans.push_back({x, y, length, cover, placed.color});
                                });
    return spans;
}

TextPicture emptyPictureAround(const std::vector<Span>& spans, int margin)
{
    // Needs at least one span, or the extremes would remain and their differences overflow. Right
    // and top lie one past the last pixel, hence the 1 added to y.
    int left = INT_MAX, right = INT_MIN, bottom = INT_MAX, top = INT_MIN;
    for (const Span& span : spans) {
        left = std::min(left, span.x - margin);
        right = std::max(right, span.x + span.length + margin);
        bottom = std::min(bottom, span.y - margin);
        top = std::max(top, span.y + 1 + margin);
    }
    return {left, bottom, Image(right - left, top - bottom)};
}

std::size_t indexOf(const TextPicture& picture, const Span& span)
{
    // In a picture 10 high with its bottom at -2, y = -2 falls in row 9 and y = 7 in row 0.
    const int row = picture.image.height - 1 - (span.y - picture.bottom);
    return std::size_t(row) * picture.image.width + (span.x - picture.left);
}

std::uint32_t inkOf(Color color, int cover)
{
    return premultiplied(color.withAlpha(color.a * cover / 255));
}

// Stamps a disc on every pixel of the letters. Unlike a stroked path this leaves no holes in
// the small loops of Thai letters.
void paintOutline(TextPicture& picture, const std::vector<Span>& spans, float radius, Color color)
{
    struct Tap {
        int offset;
        int lead; // what the disc covers here, less the cover of its middle pixel
    };
    // The disc is worked out once as offsets into the pixel array. With a radius of 2, the place 2
    // across and 1 up is 2.24 away: its lead is -60, and a full cover of 255 leaves 195 there.
    std::vector<Tap> disc;
    const int reach = int(std::ceil(radius));
    for (int y = -reach; y <= reach; ++y)
        for (int x = -reach; x <= reach; ++x)
            if (const float lead = radius - std::hypot(x, y); lead > -1)
                disc.push_back({y * picture.image.width + x, int(lead * 255)});

    std::vector<std::uint8_t> covers(picture.image.pixels.size());
    for (const Span& span : spans) {
        std::uint8_t* const first = &covers[indexOf(picture, span)];
        for (std::uint8_t* middle = first; middle != first + span.length; ++middle)
            for (const Tap& tap : disc) {
                std::uint8_t& cover = middle[tap.offset];
                // The lower bound is the cover already there, so overlapping discs keep the
                // strongest value and never lessen it.
                cover = std::clamp<int>(tap.lead + span.cover, cover, 255);
            }
    }
    std::ranges::transform(covers, picture.image.pixels.begin(),
                           [color](std::uint8_t cover) { return inkOf(color, cover); });
}

void paintSpan(TextPicture& picture, const Span& span)
{
    const std::uint32_t ink = inkOf(span.color, span.cover);
    // Full ink keeps 1/256 of what lies below, which rounds down to nothing; ink without alpha
    // keeps all 256 parts. Red with blue and alpha with green are scaled in pairs, as the gaps
    // between them hold the products.
    const std::uint32_t kept = 256 - (ink >> 24);
    std::uint32_t* const first = &picture.image.pixels[indexOf(picture, span)];
    for (std::uint32_t* pixel = first; pixel != first + span.length; ++pixel) {
        const std::uint32_t redBlue = (*pixel & 0x00FF00FF) * kept >> 8 & 0x00FF00FF;
        const std::uint32_t alphaGreen = (*pixel >> 8 & 0x00FF00FF) * kept & 0xFF00FF00;
        *pixel = ink + (redBlue | alphaGreen);
    }
}

} // namespace

TextPicture paintText(const TextLayout& layout, const TextStyle& style, float density)
{
    const std::vector<Span> spans =
        layout.glyphs.empty() ? std::vector<Span>{} : spansOf(layout, density);
    if (spans.empty())
        return {};

    // The outline shrinks along with the text: 4 units at density 2, with size 21 shrunk to 10.5,
    // give a radius of 2 pixels.
    const float radius =
        std::clamp(style.outline / 2 * density * layout.size / style.size, 0.0f, kThickestOutline);
    // The margin must be no less than the reach of the disc, because paintOutline writes at its
    // offsets without checking bounds.
    TextPicture picture = emptyPictureAround(spans, int(std::ceil(radius)) + 1);
    if (radius > 0)
        paintOutline(picture, spans, radius, style.outlineColor);
    for (const Span& span : spans)
        paintSpan(picture, span);
    return picture;
}

} // namespace engine
