/*
 * Reads a figure's pose from XML and combines two poses into a third. Adding a change and blending
 * between two moments both go through `weighted`, which mixes the numbers by shares and leaves the
 * rest as its `result` argument has it. The two callers differ in the shares and in the pose they
 * pass there.
 */
#include "zarn/figure/pose.h"

namespace zarn {

namespace {

// Drives both reading and mixing, so a plain number of Pose that is not listed here is neither
// read nor blended.
constexpr std::pair<std::string_view, float Pose::*> kNumbers[] = {
    {"lean", &Pose::lean},     {"head", &Pose::head},
    {"weapon", &Pose::weapon}, {"far-weapon", &Pose::farWeapon},
    {"slide", &Pose::slide},   {"reach", &Pose::reach},
    {"squash", &Pose::squash}, {"sway", &Pose::sway},
};

Pose::Limb readLimb(const engine::XmlElement& element, std::string_view attribute)
{
    std::vector<float> numbers = element.numbers(attribute);
    // Absent numbers become 0 and surplus ones are dropped, so the three indices below are valid.
    numbers.resize(3);
    return {{numbers[0], numbers[1]}, numbers[2]};
}

// `result` with the numbers of a times `shareOfA` plus b times `shareOfB`. An elbow bends one way
// or the other, so it stays as it is.
Pose weighted(Pose result, const Pose& a, float shareOfA, const Pose& b, float shareOfB)
{
    const auto sum = [&](auto ofA, auto ofB) { return ofA * shareOfA + ofB * shareOfB; };
    for (const auto& [name, number] : kNumbers)
        result.*number = sum(a.*number, b.*number);
    result.hip = sum(a.hip, b.hip);
    result.root = {sum(a.root.at, b.root.at), sum(a.root.turn, b.root.turn)};
    for (Side side : kSides) {
        result.hands[side].at = sum(a.hands[side].at, b.hands[side].at);
        result.feet[side] = {sum(a.feet[side].at, b.feet[side].at),
                             sum(a.feet[side].turn, b.feet[side].turn)};
    }
    return result;
}

} // namespace

Pose Pose::read(const engine::XmlElement& element)
{
    Pose pose;
    for (const auto& [name, number] : kNumbers)
        pose.*number = element.number(name);
    pose.hip = element.point("hip");
    pose.hands = {readLimb(element, "near-hand"), readLimb(element, "far-hand")};
    pose.feet = {readLimb(element, "near-foot"), readLimb(element, "far-foot")};
    pose.root = readLimb(element, "at");
    pose.grip = element.choice<std::optional<Grip>>("grip",
                                                    {{"free", Grip::Free},
                                                     {"near", Grip::Near},
                                                     {"far", Grip::Far},
                                                     {"both", Grip::Both},
                                                     {"two", Grip::TwoHanded}},
                                                    std::nullopt);
    if (element.has("open")) {
        // Both hands begin as fists. Any word but "near" or "tray" opens the far hand, so "near
        // tray" gives an open near hand and a far one in the tray form.
        auto& forms = pose.handForms.emplace();
        for (const std::string& word : element.words("open"))
            forms[word == "near" ? kNear : kFar] = word == "tray" ? HandForm::Tray : HandForm::Open;
    }
    pose.face = element.choice("face",
                               {{"shout", Face::Shout},
                                {"hurt", Face::Hurt},
                                {"shut", Face::Shut},
                                {"glad", Face::Glad},
                                {"blink", Face::Blink}},
                               Face::Own);
    pose.armBeforeFace = element.flag("front");
    pose.nocked = element.flag("nocked");
    return pose;
}

bool Pose::holds(Side side) const
{
    // A two-handed grip counts for the near hand alone. Without a grip the answer is false for
    // both sides.
    if (grip == Grip::Both)
        return true;
    return side == kFar ? grip == Grip::Far : grip == Grip::Near || grip == Grip::TwoHanded;
}

Pose Pose::plus(const Pose& change) const
{
    Pose sum = weighted(*this, *this, 1, change, 1);
    // The face is the change's even when that is Face::Own, while grip, hand forms, elbows and
    // flags stay this pose's.
    sum.face = change.face;
    return sum;
}

Pose blend(const Pose& from, const Pose& to, float share)
{
    // A share of 0.25 between leans of 10 and 20 gives 7.5 + 5 = 12.5, and 1.5 gives -5 + 30 = 25.
    return weighted(share < 0.5f ? from : to, from, 1 - share, to, share);
}

} // namespace zarn
