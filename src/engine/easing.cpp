/*
 * Maps each `Ease` to a row of one table, which pairs a curve with the way to run it. `eased`
 * picks the row by the enum's value, and `easeNamed` turns a row's position back into an `Ease`,
 * so the table and the enum must keep the same order.
 */
#include "engine/easing.h"

#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float kPi = std::numbers::pi_v<float>;

// Each curve is written once, as it starts; the other two ways are its mirror images.
using Curve = float (*)(float);
enum class Way { In, Out, InOut };

constexpr Curve kStraight = [](float t) { return t; };
constexpr Curve kFlat = [](float) { return 0.0f; };
constexpr Curve kSquare = [](float t) { return t * t; };
constexpr Curve kCube = [](float t) { return t * t * t; };
constexpr Curve kSine = [](float t) { return 1 - std::cos(t * kPi / 2); };
// 2^0 - 1 is 0 and 2^10 - 1 is 1023, so the curve runs from 0 to 1.
constexpr Curve kExpo = [](float t) { return (std::exp2(10 * t) - 1) / 1023; };
// Dips below 0 first, to about -0.08 at t = 0.3, so callers must accept results outside 0 to 1.
constexpr Curve kBack = [](float t) { return t * t * (2.7f * t - 1.7f); };
constexpr Curve kElastic = [](float t) { return kExpo(t) * std::cos((1 - t) * 6.5f * kPi); };
constexpr Curve kBounce = [](float t) {
    return t * t * std::abs(std::cos((1 - t * t) * 2.5f * kPi));
};

struct Shape {
    std::string_view name;
    Curve curve;
    Way way;
};

// In the order of `Ease`.
constexpr Shape kShapes[] = {
    {"linear", kStraight, Way::In},     {"hold", kFlat, Way::In},
    {"in", kSquare, Way::In},           {"out", kSquare, Way::Out},
    {"in-out", kSquare, Way::InOut},    {"cubic-in", kCube, Way::In},
    {"cubic-out", kCube, Way::Out},     {"cubic-in-out", kCube, Way::InOut},
    {"sine-in", kSine, Way::In},        {"sine-out", kSine, Way::Out},
    {"sine-in-out", kSine, Way::InOut}, {"expo-in", kExpo, Way::In},
    {"expo-out", kExpo, Way::Out},      {"expo-in-out", kExpo, Way::InOut},
    {"back-in", kBack, Way::In},        {"back-out", kBack, Way::Out},
    {"back-in-out", kBack, Way::InOut}, {"elastic-out", kElastic, Way::Out},
    {"bounce-out", kBounce, Way::Out},
};
// Catches a missing or surplus row, but not two rows that have changed places.
static_assert(std::size(kShapes) == std::size_t(Ease::BounceOut) + 1);

} // namespace

float eased(Ease ease, float time)
{
    if (time <= 0 || time >= 1)
        return time <= 0 ? 0 : 1;
    const Shape& shape = kShapes[std::size_t(ease)];
    if (shape.way == Way::In)
        return shape.curve(time);
    if (shape.way == Way::Out)
        return 1 - shape.curve(1 - time);
    // Each half runs the curve at double speed and half height: with `kSquare`, 0.25 gives 0.125
    // and 0.75 gives 0.875.
    return time < 0.5f ? shape.curve(2 * time) / 2 : 1 - shape.curve(2 - 2 * time) / 2;
}

std::optional<Ease> easeNamed(std::string_view name)
{
    for (const Shape& shape : kShapes)
        if (shape.name == name)
            return Ease(&shape - kShapes);
    return std::nullopt;
}

} // namespace engine
