/*
 * Turns a build and a pose into a joint, an angle and a stretch for every part of a body. The
 * constructor works outward from the hip: trunk, neck and head, then an arm and a leg for each
 * side, both by the same two-bone reach. Weapons come after both arms, because a pole in two hands
 * takes its angle from both fists, and the arrow comes after the weapons.
 */
#include "zarn/figure/bones.h"

#include <cmath>

namespace zarn {

using engine::radians;
using engine::Vec2;

namespace {

constexpr float kHipHeight = 82;
constexpr float kUpperArm = 31;
constexpr float kForearm = 30;
constexpr float kThigh = 36;
constexpr float kShin = 35;
// From the wrist to the middle of the fist.
constexpr float kPalm = 16;

// In degrees, with y down: 0 points to the right and 90 straight down.
float direction(Vec2 from, Vec2 to)
{
    return std::atan2(to.y - from.y, to.x - from.x) / radians(1);
}

Vec2 ahead(Vec2 point, float angle, float distance)
{
    return point + Vec2{std::cos(radians(angle)), std::sin(radians(angle))} * distance;
}

// The remainder folds the difference into -180 to 180, so 350 and 10 are 20 apart, not 340.
float turnedAway(float a, float b)
{
    return std::abs(std::remainder(a - b, 360.0f));
}

struct Reach {
    Vec2 bend;
    Vec2 end;
};

// Two bones from `start` toward `target`, bent to one side.
Reach reach(Vec2 start, Vec2 target, float first, float second, float side)
{
    const float angle = direction(start, target);
    // At least 1, so that the division below never meets zero, and 0.3 short of full stretch, so
    // that the joint keeps a slight bend. A target out of reach is only pointed at: a thigh of 36
    // and a shin of 35 end at 70.7.
    const float distance =
        std::max(1.0f, std::min((target - start).length(), first + second - 0.3f));
    // The law of cosines tells how far along the line the bend lies, and Pythagoras how far beside
    // it. For 36 and 35 at a distance of 70.7 that is about 35.9 along and 3.3 aside.
    const float along = (first * first - second * second + distance * distance) / (2 * distance);
    // A target nearer than the difference of the two lengths would put a negative number under the
    // root; the zero lays the bend on the line instead.
    const float aside = std::sqrt(std::max(0.0f, first * first - along * along)) * side;
    return {ahead(ahead(start, angle, along), angle + 90, aside), ahead(start, angle, distance)};
}

void solveLeg(Bones::Half& half, const Build& build, const Pose::Limb& foot, Vec2 joint)
{
    const float broad = build.shoulders > 1.1f ? 1.15f : 1; // heavy builds stand wider
    const float longer = build.drop * 0.3f;
    // The leg ends at the ankle, which lies 13 above the foot's point, more for a bigger foot.
    const Vec2 target{foot.at.x * broad, foot.at.y - 13 * build.foot};
    // With -1, a leg that points down bends its knee toward positive x.
    const auto [knee, ankle] = reach(joint, target, kThigh + longer, kShin + longer, -1);
    half.thigh = {joint, direction(joint, knee)};
    half.shin = {knee, direction(knee, ankle)};
    half.foot = {ankle, foot.turn};
}

// Answers the middle of the fist.
Vec2 solveArm(Bones::Half& half, const Build& build, const Pose& pose, Side side, Vec2 shoulder)
{
    Vec2 target = pose.hands[side].at;
    target.x += build.arm * (side == kNear ? -1.3f : 1.5f);
    if (build.lean != 0) // a stoop lowers the shoulders, and the hands with them
        target += {14, 22};
    // The hand's turn is no angle here: it multiplies the elbow's offset, so its sign picks the
    // side of the bend. The reach lengthens both bones, and the same factor stretches their
    // pictures below, so the joints still meet.
    const auto [elbow, wrist] = reach(shoulder, target, (kUpperArm + build.arm) * pose.reach,
                                      (kForearm + build.arm) * pose.reach, pose.hands[side].turn);
    half.upperArm = {shoulder, direction(shoulder, elbow), {pose.reach, 1}};
    half.forearm = {elbow, direction(elbow, wrist), {pose.reach, 1}};
    half.pad = {shoulder, 0, side == kNear ? Vec2{1, 1} : Vec2{-0.86f, 0.86f}};
    return ahead(wrist, half.forearm.angle, kPalm * build.hand);
}

// A palm stays in line with its forearm, whatever the weapon does; the fist turns over when that
// bends the wrist less.
void solveGrip(Bones::Half& half, const Build& build, const Pose& pose, Side side, Vec2 fist,
               float weapon)
{
    const HandForm form = pose.handForm(side);
    float turn = half.forearm.angle;
    float flipped = 1;
    if (form == HandForm::Tray) {
        turn = -8;
    } else if (form == HandForm::Fist && (pose.holds(side) || pose.grip == Grip::TwoHanded)) {
        // A forearm at 10 and a weapon at 170 are 160 apart, so the fist flips and turns to -10,
        // which bends the wrist by only 20.
        flipped = turnedAway(weapon, turn) <= 90 ? 1 : -1;
        turn = flipped > 0 ? weapon : weapon - 180;
    }
    // The hand's joint is set back from the fist along the hand's turn, so a turning hand pivots
    // round the grip and not round the wrist.
    half.hand = {ahead(fist, turn, -17 * build.hand), turn, {1, flipped}};

    const float size = build.weapon * (side == kNear ? 1 : 0.96f);
    half.weapon = {fist, weapon, {size, size}};
    if (form == HandForm::Tray) // a casket stands upright on the flat hand
        half.weapon = {fist + Vec2{8, -9} * build.hand, 0, {size, size}};
}

} // namespace

engine::Affine Bone::transform() const
{
    // With y down, the engine's clockwise turn runs the other way.
    return engine::Affine::placing(at, -angle, scale);
}

Bones::Bones(const Build& build, const Pose& pose, bool legless)
{
    const float lean = pose.lean + build.lean;
    const Vec2 hip{pose.hip.x, pose.hip.y - kHipHeight - build.drop};
    torso = {hip, lean};
    back = {hip, lean + pose.sway * 0.5f};
    skirt = {hip, legless ? 0 : lean * 0.6f + pose.sway * 0.35f};

    // Neck, shoulders and hip joints are given in the trunk's space, so they follow its place and
    // lean.
    const engine::Affine trunk = torso.transform();
    neck = {trunk.apply(Vec2{3, -74}), lean * 0.6f};
    head = {neck.at, lean * 0.35f + pose.head - build.lean * 0.3f, {build.head, build.head}};
    // Long hair swings round the middle of the skull.
    hair = {ahead(neck.at, head.angle - 90, 66 * build.head), head.angle + pose.sway, head.scale};

    constexpr Vec2 kShoulders[] = {{-30, -63}, {25, -62}};
    constexpr float kHips[] = {-13, 12};
    std::array<Vec2, 2> fists;
    for (Side side : kSides) {
        const Vec2 shoulder{kShoulders[side].x * build.shoulders, kShoulders[side].y};
        // Hips widen less than shoulders: a factor of 1.44 there is 1.2 here.
        const Vec2 joint{kHips[side] * std::sqrt(build.shoulders), 2};
        fists[side] = solveArm(sides[side], build, pose, side, trunk.apply(shoulder));
        solveLeg(sides[side], build, pose.feet[side], trunk.apply(joint));
    }

    // One pole through both fists takes its angle from the hands.
    const bool pole = pose.grip == Grip::TwoHanded;
    // The pole runs from the near to the far fist at the weapon's angle less 90, so level fists,
    // the far one at the greater x, give 90.
    const float weapon = pole ? direction(fists[kNear], fists[kFar]) + 90 : pose.weapon;
    solveGrip(sides[kNear], build, pose, kNear, fists[kNear], weapon);
    solveGrip(sides[kFar], build, pose, kFar, fists[kFar],
              pose.grip == Grip::Both ? pose.farWeapon : weapon);
    if (pole) {
        const Vec2 middle = (fists[kNear] + fists[kFar]) / 2;
        // Must follow solveGrip, which set this weapon on the near fist. The pole's joint moves to
        // the middle of the fists, then 14 and the slide toward the far one.
        sides[kNear].weapon.at = ahead(middle, weapon - 90, 14 + pose.slide);
    }

    const Bone& bow = sides[kFar].weapon;
    const Vec2 nock = fists[kNear] + Vec2{4, 0};
    arrow = {nock, direction(nock, bow.at + Vec2{30 * bow.scale.x, 0})};
    shield = {fists[kFar], lean * 0.5f, bow.scale};
}

Bone rootOf(const Pose& pose, float size)
{
    // The floor keeps the division finite. Width makes up for height: a squash of 0.25 leaves a
    // quarter of the height and doubles the width.
    const float squash = std::max(pose.squash, 0.01f);
    return {pose.root.at, pose.root.turn, {size / std::sqrt(squash), size * squash}};
}

} // namespace zarn
