#include "engine/render/software_painter.h"

#include "engine/render/brush.h"

#include <atomic>
#include <cmath>
#include <future>
#include <utility>

namespace engine {
namespace {

using namespace lanes;

constexpr float kRowsAhead = 2;
// So many rows stay in the processor's cache while every picture is laid under them.
constexpr int kBandRows = 48;
// Fewer pixels than this do not pay for starting a thread.
constexpr int kPixelsAThread = 200'000;
constexpr int kMostThreads = 4;

// One of a texture's axes along a row of the target. Places count in 256ths of a texel from the
// middle of the first, and never leave the command's source.
class Axis {
public:
    Axis(float atFirstPixel, float step, int first, int count)
        : mStart((atFirstPixel - 0.5f) * 256), mStep(step * 256),
          mLow(Floats{} + float(first * 256)), mHigh(Floats{} + float((first + count - 1) * 256))
    {
    }

    Ints placesFrom(int x) const
    {
        const Floats columns = __builtin_convertvector(kIndices + x, Floats);
        return __builtin_convertvector(clamped(columns * mStep + mStart, mLow, mHigh), Ints);
    }

    // The columns of the target that these texels can reach.
    Span reachOf(Span texels) const
    {
        const auto [first, last] = std::minmax({(float(texels.begin - 1) * 256 - mStart) / mStep,
                                                (float(texels.end) * 256 - mStart) / mStep});
        return {columnFrom(first), columnFrom(last) + 2};
    }

private:
    float mStart;
    float mStep;
    Floats mLow;
    Floats mHigh;
};

std::pair<Axis, Axis> axesOf(const DrawCommand& command, int y)
{
    const Affine& map = command.toTexture;
    const PixelRect& source = command.source;
    const Vec2 first = map.apply(Vec2{0.5f, float(y) + 0.5f});
    return {{first.x, map.a, source.x, source.width}, {first.y, map.b, source.y, source.height}};
}

// Layers of a landscape are mostly empty.
Span filledTexels(const DrawCommand& command, int v)
{
    const Texture::RowExtent& extent = command.texture->rowExtents()[std::size_t(v)];
    return Span{extent.begin, extent.end}.within({command.source.x, command.source.right()});
}

// For a picture whose texels lie exactly on pixels.
void copyRow(const DrawCommand& command, const Brush& brush, Image& frame, int y, Span span)
{
    const int v = y + int(command.toTexture.ty);
    if (v < command.source.y || v >= command.source.bottom())
        return;
    const int shift = int(command.toTexture.tx);
    const Span filled = filledTexels(command, v);
    span = span.within({filled.begin - shift, filled.end - shift});
    const std::uint32_t* texels = command.texture->image().row(v);
    brush.stroke(frame, y, span, [=](int x) { return load(texels + (x + shift)); });
}

// For a turned or skewed picture.
void sampleRow(const DrawCommand& command, const Brush& brush, Image& frame, int y, Span span)
{
    const std::uint32_t* texels = command.texture->image().row(0);
    const int pitch = command.texture->image().width;
    // Much of the cost is waiting for memory, so what a later row will read is asked for now.
    const Vec2 later = Vec2{command.toTexture.c, command.toTexture.d} * kRowsAhead;
    const std::ptrdiff_t ahead = std::ptrdiff_t(columnFrom(later.y)) * pitch + columnFrom(later.x);
    const std::ptrdiff_t last = pitch * command.texture->image().height - 1;
    brush.stroke(frame, y, span, [=, axes = axesOf(command, y)](int x) {
        const Ints u = axes.first.placesFrom(x);
        const Ints v = axes.second.placesFrom(x);
        const Ints places = (v >> 8) * pitch + (u >> 8);
        const auto* soon = texels + std::clamp<std::ptrdiff_t>(places[0] + ahead, 0, last);
        __builtin_prefetch(soon);
        __builtin_prefetch(soon + pitch);
        const Neighbours upper = gather(texels, places);
        const Neighbours lower = gather(texels + pitch, places);
        if (isZero(upper.left | upper.right | lower.left | lower.right))
            return Pixels{};
        const Words down = bothWords(Pixels(v & 255));
        return packed(between(between(spread(upper.left), spread(lower.left), down),
                              between(spread(upper.right), spread(lower.right), down),
                              bothWords(Pixels(u & 255))));
    });
}

// For an upright picture of any size. Each row of the texture is stretched sideways only once, and
// a row of the frame is a mix of two such.
class Stretcher {
public:
    Stretcher(const DrawCommand& command, const PixelRect& box)
        : mCommand(command), mAcross(axesOf(command, 0).first), mColumns{box.x, box.right()}
    {
        for (int x = box.x; x < box.right(); x += kCount) {
            const Ints u = mAcross.placesFrom(x);
            mTaps.push_back({u >> 8, bothWords(Pixels(u & 255))});
        }
        for (Row& row : mRows)
            row.pixels.resize((mTaps.size() + 1) * kCount);
    }

    void paintRow(const Brush& brush, Image& frame, int y, Span span)
    {
        const auto isOpen = [](std::uint32_t pixel) { return pixel >> 24 != 255; };
        if (std::none_of(frame.row(y) + span.begin, frame.row(y) + span.end, isOpen))
            return;
        const int v = axesOf(mCommand, y).second.placesFrom(0)[0];
        const Row& upper = stretched(v >> 8);
        const Row& lower = v & 255 ? stretched((v >> 8) + 1) : upper;
        span = span.within({std::min(upper.filled.begin, lower.filled.begin),
                            std::max(upper.filled.end, lower.filled.end)});
        brush.stroke(frame, y, span,
                     [above = upper.pixels.data(), below = lower.pixels.data(),
                      down = Words{} + std::uint16_t(v & 255), left = mColumns.begin](int x) {
                         return packed(between(spread(load(above + (x - left))),
                                               spread(load(below + (x - left))), down));
                     });
    }

private:
    struct Tap {
        Ints places;
        Words share;
    };
    struct Row {
        int v = -1;
        Span filled;
        std::vector<std::uint32_t> pixels;
    };

    const Row& stretched(int v)
    {
        Row& row = mRows[v & 1];
        if (std::exchange(row.v, v) == v)
            return row;
        std::ranges::fill(row.pixels, 0);
        const Span filled = filledTexels(mCommand, v);
        row.filled = filled.isEmpty() ? Span{mColumns.end, mColumns.begin}
                                      : mAcross.reachOf(filled).within(mColumns);

        const std::uint32_t* texels = mCommand.texture->image().row(v);
        const Tap* taps = mTaps.data();
        std::uint32_t* out = row.pixels.data();
        const int end = row.filled.end - mColumns.begin;
        for (int tap = (row.filled.begin - mColumns.begin) / kCount; tap * kCount < end; ++tap) {
            const auto [left, right] = gather(texels, taps[tap].places);
            store(out + tap * kCount,
                  packed(between(spread(left), spread(right), taps[tap].share)));
        }
        return row;
    }

    const DrawCommand& mCommand;
    Axis mAcross;
    Span mColumns;
    std::vector<Tap> mTaps;
    Row mRows[2];
};

[[gnu::flatten]] void paintCommand(Image& frame, const DrawCommand& command, const PixelRect& box)
{
    const Outline outline(command.corners);
    const Brush brush(command.tint, command.additive);
    const auto eachRow = [&](auto paintRow) {
        for (int y = box.y; y < box.bottom(); ++y)
            if (const Span span = outline.spanAt(y).within({box.x, box.right()}); !span.isEmpty())
                paintRow(y, span);
    };

    const Affine& map = command.toTexture;
    if (!command.texture) {
        eachRow(
            [&](int y, Span span) { brush.stroke(frame, y, span, [](int) { return ~Pixels{}; }); });
    } else if (map == Affine::translation({std::floor(map.tx), std::floor(map.ty)})) {
        eachRow([&](int y, Span span) { copyRow(command, brush, frame, y, span); });
    } else if (map.b == 0 && map.c == 0) {
        Stretcher stretcher(command, box);
        eachRow([&](int y, Span span) { stretcher.paintRow(brush, frame, y, span); });
    } else {
        eachRow([&](int y, Span span) { sampleRow(command, brush, frame, y, span); });
    }
}

void paintBand(Image& frame, const DrawList& list, const PixelRect& box, Color background)
{
    for (int y = box.y; y < box.bottom(); ++y)
        std::fill_n(frame.row(y) + box.x, box.width, 0);

    // From front to back: most of a figure's parts and of a landscape's layers are hidden, and are
    // then never read.
    for (auto command = list.rbegin(); command != list.rend(); ++command)
        if (const PixelRect touched = command->bounds.intersected(box); !touched.isEmpty())
            paintCommand(frame, *command, touched);

    const Brush brush(background, false);
    for (int y = box.y; y < box.bottom(); ++y)
        brush.stroke(frame, y, {box.x, box.right()}, [](int) { return ~Pixels{}; });
}

} // namespace

void paintInSoftware(Image& frame, const DrawList& list, const PixelRect& area, Color background)
{
    // A texture gets these at first use, which must not happen on two threads at once.
    for (const DrawCommand& command : list)
        if (command.texture) {
            command.texture->image();
            command.texture->rowExtents();
        }

    const PixelRect box = area.intersected(frame.bounds());
    std::atomic<int> nextRow = box.y;
    const auto paintBands = [&] {
        for (int y; (y = nextRow.fetch_add(kBandRows)) < box.bottom();)
            paintBand(frame, list, box.intersected({box.x, y, box.width, kBandRows}), background);
    };
    int threads = std::min(box.width * box.height / kPixelsAThread, kMostThreads);
    if (threads > 1)
        threads = std::min(threads, int(std::thread::hardware_concurrency()));
    // Each is waited for as it goes. One that gets no thread is never run, and is not missed.
    std::vector<std::future<void>> others;
    while (std::ssize(others) + 1 < threads)
        others.push_back(std::async(paintBands));
    paintBands();
}

} // namespace engine
