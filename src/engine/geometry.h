#pragma once

#include <algorithm>
#include <optional>

namespace engine {

// A point or a step in design units: origin bottom left, y up.
struct Vec2 {
    float x = 0;
    float y = 0;

    constexpr Vec2 operator+(Vec2 other) const { return {x + other.x, y + other.y}; }
    constexpr Vec2 operator-(Vec2 other) const { return {x - other.x, y - other.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float factor) const { return {x * factor, y * factor}; }
    constexpr Vec2 operator/(float divisor) const { return {x / divisor, y / divisor}; }
    constexpr Vec2& operator+=(Vec2 other) { return *this = *this + other; }
    constexpr Vec2& operator-=(Vec2 other) { return *this = *this - other; }
    bool operator==(const Vec2&) const = default;
    float length() const;
};

struct Size {
    float width = 0;
    float height = 0;

    constexpr Vec2 centre() const { return {width / 2, height / 2}; }
    bool operator==(const Size&) const = default;
};

// The size that every screen is laid out for.
inline constexpr Size kDesignSize{1136, 768};
// As far as landscapes and veils reach. A window of a more extreme shape gets bars.
inline constexpr Size kLargestView{1776, 1136};

struct Rect {
    float x = 0;
    float y = 0;
    float width = 0;
    float height = 0;

    static constexpr Rect of(Size size) { return {0, 0, size.width, size.height}; }
    constexpr float right() const { return x + width; }
    constexpr float top() const { return y + height; }
    constexpr Vec2 origin() const { return {x, y}; }
    constexpr Size size() const { return {width, height}; }
    constexpr Vec2 centre() const { return {x + width / 2, y + height / 2}; }
    constexpr bool isEmpty() const { return width <= 0 || height <= 0; }
    constexpr bool contains(Vec2 point) const
    {
        return point.x >= x && point.x <= right() && point.y >= y && point.y <= top();
    }
    bool operator==(const Rect&) const = default;
};

// Whole pixels of a picture or of the window: origin top left, y down.
struct PixelRect {
    int x = 0;
    int y = 0;
    int width = 0;
    int height = 0;

    constexpr int right() const { return x + width; }
    constexpr int bottom() const { return y + height; }
    constexpr bool isEmpty() const { return width <= 0 || height <= 0; }
    PixelRect intersected(const PixelRect& other) const;
    PixelRect united(const PixelRect& other) const;
    bool operator==(const PixelRect&) const = default;
};

// The borders of a nine-slice picture that keep their size, in design units.
struct Insets {
    float left = 0;
    float top = 0;
    float right = 0;
    float bottom = 0;

    bool operator==(const Insets&) const = default;
};

// Maps (x, y) to (a x + c y + tx, b x + d y + ty).
struct Affine {
    float a = 1;
    float b = 0;
    float c = 0;
    float d = 1;
    float tx = 0;
    float ty = 0;

    static constexpr Affine translation(Vec2 by) { return {1, 0, 0, 1, by.x, by.y}; }
    static constexpr Affine scaling(float x, float y) { return {x, 0, 0, y, 0, 0}; }
    // Scales, then turns by degrees clockwise, then moves.
    static Affine placing(Vec2 position, float rotation, Vec2 scale = {1, 1});

    constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // The upright box around the mapped rectangle.
    Rect apply(const Rect& rect) const;
    // `inner` first, then this.
    constexpr Affine operator*(const Affine& inner) const
    {
        const Vec2 origin = apply(Vec2{inner.tx, inner.ty});
        return {a * inner.a + c * inner.b,
                b * inner.a + d * inner.b,
                a * inner.c + c * inner.d,
                b * inner.c + d * inner.d,
                origin.x,
                origin.y};
    }
    // None when the map flattens everything, as a scale of 0 does.
    std::optional<Affine> inverted() const;
    bool operator==(const Affine&) const = default;
};

constexpr float radians(float degrees)
{
    return degrees * 0.017453292519943295f;
}

constexpr float mix(float from, float to, float share)
{
    return from * (1 - share) + to * share;
}

constexpr Vec2 mix(Vec2 from, Vec2 to, float share)
{
    return {mix(from.x, to.x, share), mix(from.y, to.y, share)};
}

} // namespace engine
