#pragma once

#include <optional>
#include <string_view>

namespace engine {

// How a change spreads over its time. Documents write "linear", "out", "back-out", "expo-in-out".
enum class Ease {
    Linear,
    Hold, // stays at the start, and jumps at the very end
    In,
    Out,
    InOut,
    CubicIn,
    CubicOut,
    CubicInOut,
    SineIn,
    SineOut,
    SineInOut,
    ExpoIn,
    ExpoOut,
    ExpoInOut,
    BackIn,
    BackOut,
    BackInOut,
    ElasticOut,
    BounceOut,
};

// The share of the way at a share of the time: exactly 0 at 0 and exactly 1 at 1.
float eased(Ease ease, float time);
std::optional<Ease> easeNamed(std::string_view name);

} // namespace engine
