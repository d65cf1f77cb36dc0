#pragma once

// Which pixels of a row a patch covers, and how colours are laid under them.

#include "engine/render/draw_list.h"
#include "engine/render/pixel_lanes.h"

#include <limits>

namespace engine::lanes {

// Columns of one row, the end not included.
struct Span {
    int begin = 0;
    int end = 0;

    bool isEmpty() const { return begin >= end; }
    Span within(Span other) const
    {
        return {std::max(begin, other.begin), std::min(end, other.end)};
    }
};

// The first column whose middle lies at or right of `x`.
inline int columnFrom(float x)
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

// Lays pixels under what a row of the frame holds already, in a command's tint and manner.
class Brush {
public:
    Brush(Color tint, bool additive)
        : mTint(tintFactors(tint, additive)), mTints(tint != Color{} || additive)
    {
    }

    // `source(x)` gives the pixels from column x on. It is not asked where they would be hidden.
    template <class Source>
    void stroke(Image& frame, int y, Span span, Source source) const
    {
        const Brush brush = *this;
        std::uint32_t* row = frame.row(y);
        int x = span.begin;
        for (; x + kCount <= span.end; x += kCount)
            if (const Pixels front = load(row + x); !isOpaque(front))
                store(row + x, brush.laid(source(x), front));
        if (x >= span.end)
            return;

        const Ints inSpan = kIndices < span.end - x;
        if (x + kCount <= frame.width) {
            if (const Pixels front = load(row + x); !isOpaque(front))
                store(row + x, brush.laid(source(x) & Pixels(inSpan), front));
            return;
        }
        std::uint32_t last[kCount] = {};
        std::copy(row + x, row + span.end, last);
        store(last, brush.laid(source(x), load(last)));
        std::copy_n(last, span.end - x, row + x);
    }

private:
    [[gnu::always_inline]] Pixels laid(Pixels source, Pixels front) const
    {
        if (mTints)
            source = packed(times(spread(source), mTint));
        return isZero(front) ? source : over(front, source);
    }

    Channels mTint;
    bool mTints;
};

} // namespace engine::lanes
