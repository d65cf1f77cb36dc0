#include "engine/render/software_painter.h"

#include "engine/render/pixel_lanes.h"

#include <cmath>
#include <limits>

namespace engine {
namespace {

using namespace lanes;

// Columns of one row, the end not included.
struct Span {
    int begin = 0;
    int end = 0;

    Span within(Span other) const
    {
        return {std::max(begin, other.begin), std::min(end, other.end)};
    }
};

// The first column whose middle lies at or right of `x`.
int columnFrom(float x)
{
    constexpr float kFarAway = 1e6f;
    const float shifted = std::clamp(x, -kFarAway, kFarAway) - 0.5f;
    const int whole = int(shifted);
    return whole + (float(whole) < shifted);
}

// Tells which pixels of a row have their middles inside a convex quad. Two quads that share an edge
// share no pixel and leave none out.
class Outline {
public:
    explicit Outline(const Quad& corners)
    {
        for (std::size_t index = 0; index < corners.size(); ++index) {
            Vec2 upper = corners[index];
            Vec2 lower = corners[(index + 1) % corners.size()];
            if (upper.y > lower.y)
                std::swap(upper, lower);
            if (upper.y < lower.y)
                mEdges[mCount++] = {upper, lower.y, (lower.x - upper.x) / (lower.y - upper.y)};
        }
    }

    Span spanAt(int row) const
    {
        const float y = float(row) + 0.5f;
        float left = std::numeric_limits<float>::max();
        float right = -left;
        for (int index = 0; index < mCount; ++index) {
            const Edge& edge = mEdges[index];
            if (y < edge.upper.y || y >= edge.bottom)
                continue;
            const float x = edge.upper.x + (y - edge.upper.y) * edge.slope;
            left = std::min(left, x);
            right = std::max(right, x);
        }
        return {columnFrom(left), columnFrom(right)};
    }

private:
    struct Edge {
        Vec2 upper;
        float bottom = 0;
        float slope = 0;
    };
    Edge mEdges[4];
    int mCount = 0;
};

// Lays pixels onto a row of the frame in a command's tint and manner.
class Brush {
public:
    explicit Brush(const DrawCommand& command)
        : mTint(tintFactors(command.tint)), mTints(command.tint != Color{}), mAdds(command.additive)
    {
    }

    bool isPlain() const { return !mTints && !mAdds; }

    // `source(x)` gives the pixels from column x on.
    template <class Source>
    void stroke(std::uint32_t* row, int rowWidth, Span span, Source source) const
    {
        const Brush brush = *this;
        for (int x = span.begin; x < span.end; x += kCount) {
            Pixels pixels = source(x);
            if (span.end - x < kCount)
                pixels &= Pixels(kIndices < span.end - x);
            if (isZero(pixels))
                continue;

            if (x + kCount <= rowWidth) [[likely]] {
                pixels = brush.laid(pixels, load(row + x));
                std::memcpy(row + x, &pixels, sizeof pixels);
            } else {
                const std::size_t bytes = std::size_t(rowWidth - x) * sizeof *row;
                std::uint32_t last[kCount] = {};
                std::memcpy(last, row + x, bytes);
                const Pixels result = brush.laid(pixels, load(last));
                std::memcpy(row + x, &result, bytes);
            }
        }
    }

private:
    [[gnu::always_inline]] Pixels laid(Pixels source, Pixels target) const
    {
        if (mTints)
            source = packed(times(spread(source), mTint));
        if (mAdds)
            return added(source, target);
        return isOpaque(source) ? source : over(source, target);
    }

    Channels mTint;
    bool mTints;
    bool mAdds;
};

// Reads a texture between its texels, and never beyond the command's source.
class Sampler {
public:
    explicit Sampler(const DrawCommand& command)
        : mTexture(*command.texture), mSource(command.source), mMap(command.toTexture)
    {
    }

    // Whether texels and pixels lie exactly on each other.
    bool isAligned() const
    {
        return mMap.a == 1 && mMap.b == 0 && mMap.c == 0 && mMap.d == 1 &&
               mMap.tx == std::floor(mMap.tx) && mMap.ty == std::floor(mMap.ty);
    }

    void copyRow(const Brush& brush, Image& frame, int y, Span span) const
    {
        const int v = y + int(mMap.ty);
        if (v < mSource.y || v >= mSource.bottom())
            return;
        const int shift = int(mMap.tx);
        const Texture::RowExtent& extent = mTexture.rowExtents()[std::size_t(v)];
        const Span filled = Span{extent.begin, extent.end}.within({mSource.x, mSource.right()});
        span = span.within({filled.begin - shift, filled.end - shift});
        if (span.begin >= span.end)
            return;

        const std::uint32_t* texels = mTexture.image().row(v);
        if (extent.opaque && brush.isPlain())
            std::copy(texels + (span.begin + shift), texels + (span.end + shift),
                      frame.row(y) + span.begin);
        else
            brush.stroke(frame.row(y), frame.width, span,
                         [=](int x) { return load(texels + (x + shift)); });
    }

    void sampleRow(const Brush& brush, Image& frame, int y, Span span) const
    {
        // Places are counted in 256ths of a texel, from the middle of the first one.
        const Vec2 start = (mMap.apply(Vec2{0.5f, float(y) + 0.5f}) - Vec2{0.5f, 0.5f}) * 256;
        const Vec2 step = Vec2{mMap.a, mMap.b} * 256;
        const Floats left = Floats{} + float(mSource.x * 256);
        const Floats right = Floats{} + float((mSource.right() - 1) * 256);
        const Floats top = Floats{} + float(mSource.y * 256);
        const Floats bottom = Floats{} + float((mSource.bottom() - 1) * 256);
        const int pitch = mTexture.image().width;
        const auto along = [](int x, float from, float by, Floats low, Floats high) {
            const Floats columns = __builtin_convertvector(kIndices + x, Floats);
            return __builtin_convertvector(clamped(columns * by + from, low, high), Ints);
        };

        if (step.y == 0) {
            const int v = int(std::clamp(start.y, top[0], bottom[0]));
            const std::uint32_t* texels = mTexture.image().row(v >> 8);
            const Words down = Words{} + std::uint16_t(v & 255);
            brush.stroke(frame.row(y), frame.width,
                         span.within(filledColumns(v >> 8, start.x, step.x)), [=](int x) {
                             const Ints u = along(x, start.x, step.x, left, right);
                             return blended(texels, pitch, u >> 8, u & 255, down);
                         });
            return;
        }
        const std::uint32_t* texels = mTexture.image().row(0);
        brush.stroke(frame.row(y), frame.width, span, [=](int x) {
            const Ints u = along(x, start.x, step.x, left, right);
            const Ints v = along(x, start.y, step.y, top, bottom);
            return blended(texels, pitch, (v >> 8) * pitch + (u >> 8), u & 255,
                           bothWords(Pixels(v & 255)));
        });
    }

private:
    [[gnu::always_inline]] static Pixels blended(const std::uint32_t* texels, int pitch,
                                                 Ints places, Ints across, Words down)
    {
        const Neighbours upper = gather(texels, places);
        const Neighbours lower = gather(texels + pitch, places);
        if (isZero(upper.left | upper.right | lower.left | lower.right))
            return Pixels{};
        return packed(between(between(spread(upper.left), spread(lower.left), down),
                              between(spread(upper.right), spread(lower.right), down),
                              bothWords(Pixels(across))));
    }

    // The columns of the frame that texture row `v` and the next can reach: layers of a landscape
    // are mostly empty.
    Span filledColumns(int v, float start, float step) const
    {
        const auto& extents = mTexture.rowExtents();
        Span filled{mSource.right(), mSource.x};
        for (int row = v; row < std::min(v + 2, mSource.bottom()); ++row)
            if (const auto& extent = extents[std::size_t(row)]; extent.begin < extent.end)
                filled = {std::min(filled.begin, extent.begin), std::max(filled.end, extent.end)};
        if (filled.begin >= filled.end)
            return {};
        const auto [first, last] = std::minmax({(float(filled.begin - 1) * 256 - start) / step,
                                                (float(filled.end) * 256 - start) / step});
        return {columnFrom(first), columnFrom(last) + 2};
    }

    const Texture& mTexture;
    PixelRect mSource;
    Affine mMap;
};

void paintCommand(Image& frame, const DrawCommand& command, const PixelRect& box)
{
    const Outline outline(command.corners);
    const Brush brush(command);
    const auto eachRow = [&](auto paintRow) {
        for (int y = box.y; y < box.bottom(); ++y)
            if (const Span span = outline.spanAt(y).within({box.x, box.right()});
                span.begin < span.end)
                paintRow(y, span);
    };

    if (!command.texture) {
        eachRow([&](int y, Span span) {
            brush.stroke(frame.row(y), frame.width, span, [](int) { return ~Pixels{}; });
        });
    } else if (const Sampler sampler(command); sampler.isAligned()) {
        eachRow([&](int y, Span span) { sampler.copyRow(brush, frame, y, span); });
    } else {
        eachRow([&](int y, Span span) { sampler.sampleRow(brush, frame, y, span); });
    }
}

} // namespace

void paintInSoftware(Image& frame, const DrawList& list, const PixelRect& area, Color background)
{
    const PixelRect box = area.intersected(frame.bounds());
    for (int y = box.y; y < box.bottom(); ++y)
        std::fill_n(frame.row(y) + box.x, box.width, premultiplied(background));
    for (const DrawCommand& command : list)
        if (const PixelRect touched = command.bounds.intersected(box); !touched.isEmpty())
            paintCommand(frame, command, touched);
}

} // namespace engine
