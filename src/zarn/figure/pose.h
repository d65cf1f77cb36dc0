#pragma once

#include "engine/xml.h"

#include <array>

namespace zarn {

// The arm or leg on the viewer's side, and the other one.
enum Side { kNear, kFar };
inline constexpr std::array kSides{kNear, kFar};

enum class Grip { Free, Near, Far, Both, TwoHanded };
enum class Face { Own, Shout, Hurt, Shut, Glad, Blink };
enum class HandForm { Fist, Open, Tray };

// How a figure stands at one moment. Hands and feet are targets; elbows and knees follow from
// them. In the art's units: the head is 100 high, x forward, y down, the ground at 0.
struct Pose {
    struct Limb {
        engine::Vec2 at;
        // A hand: 1 or -1, the way its elbow bends. A foot: its tilt in degrees.
        float turn = 0;
    };

    engine::Vec2 hip;
    std::array<Limb, 2> hands{};
    std::array<Limb, 2> feet{};
    // The whole figure's offset and turn.
    Limb root;
    float lean = 0;
    float head = 0;
    float weapon = 0;
    float farWeapon = 0;
    // How far a pole has run through the fists, and how much longer the arms are.
    float slide = 0;
    float reach = 0;
    float squash = 0;
    // How far hair, cape and tail trail behind.
    float sway = 0;

    // None leaves these two as the weapon's stance has them.
    std::optional<Grip> grip;
    std::optional<std::array<HandForm, 2>> handForms;
    Face face = Face::Own;
    bool armBeforeFace = false;
    bool nocked = false;

    static Pose read(const engine::XmlElement& element);

    bool holds(Side side) const;
    HandForm handForm(Side side) const { return handForms ? (*handForms)[side] : HandForm::Fist; }
    // This pose with the numbers of `change` added.
    Pose plus(const Pose& change) const;
};

// What is no number comes from the nearer pose. Beyond 1 the movement drifts on.
Pose blend(const Pose& from, const Pose& to, float share);

} // namespace zarn
