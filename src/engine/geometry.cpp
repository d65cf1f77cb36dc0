/*
 * Does the arithmetic for rectangles and affine maps that is too long for the header. Empty
 * rectangles and maps that cannot be undone get answers of their own, so callers need not test for
 * them first.
 */
#include "engine/geometry.h"

#include <cmath>

namespace engine {

float Vec2::length() const
{
    return std::sqrt(x * x + y * y);
}

PixelRect PixelRect::intersected(const PixelRect& other) const
{
    const int left = std::max(x, other.x);
    const int top = std::max(y, other.y);
    // Rectangles that do not meet give a negative width or height here; the answer is then all
    // zeros, whatever their positions.
    const PixelRect common{left, top, std::min(right(), other.right()) - left,
                           std::min(bottom(), other.bottom()) - top};
    return common.isEmpty() ? PixelRect{} : common;
}

PixelRect PixelRect::united(const PixelRect& other) const
{
    // An empty rectangle adds nothing, so its position must not stretch the result.
    if (isEmpty() || other.isEmpty())
        return isEmpty() ? other : *this;
    const int left = std::min(x, other.x);
    const int top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left,
            std::max(bottom(), other.bottom()) - top};
}

Affine Affine::placing(Vec2 position, float rotation, Vec2 scale)
{
    if (rotation == 0)
        return {scale.x, 0, 0, scale.y, position.x, position.y};
    const float cos = std::cos(radians(rotation));
    const float sin = std::sin(radians(rotation));
    // With y up, these signs turn clockwise: at 90 degrees, (1, 0) goes to (0, -1).
    return {cos * scale.x, -sin * scale.x, sin * scale.y, cos * scale.y, position.x, position.y};
}

Rect Affine::apply(const Rect& rect) const
{
    const Vec2 centre = apply(rect.centre());
    const float width = std::abs(a * rect.width) + std::abs(c * rect.height);
    const float height = std::abs(b * rect.width) + std::abs(d * rect.height);
    return {centre.x - width / 2, centre.y - height / 2, width, height};
}

std::optional<Affine> Affine::inverted() const
{
    const float determinant = a * d - b * c;
    if (!std::isfinite(determinant) || std::abs(determinant) < 1e-12f)
        return std::nullopt;
    Affine inverse{d / determinant, -b / determinant, -c / determinant, a / determinant};
    // `inverse` has no shift yet, so this applies its linear part alone.
    const Vec2 origin = inverse.apply(Vec2{-tx, -ty});
    inverse.tx = origin.x;
    inverse.ty = origin.y;
    return inverse;
}

} // namespace engine
