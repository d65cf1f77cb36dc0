/*
 * Chooses the body, weapon, build and glows of a figure once, then turns each pose into placed
 * pictures and draws them back to front. `make` settles what stays fixed, and the other public
 * methods only read it. Drawing and height share `partsIn`, which places a human's parts on solved
 * bones and a beast's parts where they were drawn. Every placement starts from `rootTransform`,
 * which brings the y-down units of a pose to the y-up stage.
 */
#include "zarn/figure/outfit.h"

#include "zarn/library.h"

#include <cmath>

namespace zarn {

using namespace engine;

namespace {

// Design units to one unit of the art, on the stage of a duel.
constexpr float kStageScale = 1.36f;

struct HalfNames {
    std::string_view upperArm, forearm, pad, thigh, shin, foot;
    // By `HandForm`.
    std::array<std::string_view, 3> hands;
};
// Indexed by `Side`, so near must stay first. The near hand shows its open picture for two forms;
// only the far one has a tray.
constexpr HalfNames kHalves[] = {
    {"upper_arm.near",
     "forearm.near",
     "pad.near",
     "thigh.near",
     "shin.near",
     "foot.near",
     {"hand.near fist", "hand.near open", "hand.near open"}},
    {"upper_arm.far",
     "forearm.far",
     "pad.far",
     "thigh.far",
     "shin.far",
     "foot.far",
     {"hand.far fist", "hand.far open", "hand.far tray"}},
};
// By `Face`.
constexpr std::string_view kHeads[] = {"head",      "head shout", "head hurt",
                                       "head shut", "head glad",  "head blink"};

// A face without a picture of its own falls back to the plain head; the answer is null only when
// that is missing too.
const Dress::Part* headOf(const Dress& body, Face face)
{
    const Dress::Part* head = body.part(kHeads[int(face)]);
    return head ? head : body.part("head");
}

} // namespace

std::optional<Glow> Glow::load(const Resources& resources, std::string_view path)
{
    const auto root = XmlElement::load(resources, path);
    if (!root)
        return std::nullopt;
    // The floor keeps the period above zero, because `drawGlows` divides by it.
    return Glow{root->required("part"), root->number("dimmest", 1),
                std::max(root->number("period", 1), 0.01f)};
}

std::optional<Outfit> Outfit::make(Library& library, std::string_view clothes,
                                   std::string_view race, std::string_view weapon,
                                   const BoneGlows& glows)
{
    Outfit outfit;
    outfit.mSkeleton = library.skeleton();
    outfit.mMount = library.mount();
    // Both start as the same dress, so the clothes' own weapon stays in use unless `arm` finds
    // another.
    outfit.mWeapon = outfit.mBody = library.dress(clothes);
    if (!outfit.mBody || !(outfit.mKind = outfit.mMount->kind(outfit.mBody->kind)))
        return std::nullopt;
    // A beast is complete here: it gets no build, shield or glow.
    if (outfit.mBody->isBeast())
        return outfit;

    const Build* build = outfit.mSkeleton->build(outfit.mBody->build);
    if (!build)
        return std::nullopt;
    outfit.mBuild = *build;
    outfit.arm(library, race, weapon);
    // Must follow `arm`, which may change the kind: the weapon in hand decides whether a shield is
    // allowed, and the clothes whether there is one to show.
    outfit.mHasShield = outfit.mKind->allowsShield && outfit.mBody->part("shield");
    if (!glows.empty() && !outfit.mWeapon->weapon.empty())
        outfit.mGlowPictures = library.dress("weapon/glow/" + outfit.mWeapon->weapon);
    for (const auto& [bone, glow] : glows) {
        // A bone that this kind ties to no hand is dropped. When two bones mean the same hand, the
        // later glow replaces the earlier.
        if (const auto side = outfit.mKind->side(bone))
            outfit.mGlows[*side] = glow;
    }
    return outfit;
}

// Tries the named weapon first, then the "_000" weapon of the wanted race, also when the named one
// fails to load. If nothing loads, or the mount does not know the kind of what was loaded, the
// clothes' own weapon and kind remain.
void Outfit::arm(Library& library, std::string_view race, std::string_view weapon)
{
    std::shared_ptr<const Dress> held;
    if (!weapon.empty() && !weapon.ends_with("_000"))
        held = library.dress(weapon);
    // Archers and the unarmed stay what they are, whatever race their card must name.
    const Mount::Kind* wanted = mMount->kind(race);
    // With equal kinds nothing is loaded, since the clothes' own weapon is already of the wanted
    // race.
    if (!held && mKind->isRace && wanted && wanted->isRace && wanted != mKind)
        held = library.dress("weapon/" + wanted->name + "_000");
    // Weapon and kind change together, because the kind decides which hands and movements belong
    // to the picture.
    if (const Mount::Kind* kind = held ? mMount->kind(held->kind) : nullptr) {
        mWeapon = std::move(held);
        mKind = kind;
    }
}

std::optional<Movement> Outfit::movement(std::string_view name) const
{
    // A shield sets the stance, whatever the weapon, but the movement's name still comes from the
    // weapon's kind.
    return mSkeleton->movement(mKind->movement(name), mHasShield ? "shield" : mKind->name.c_str());
}

Affine Outfit::rootTransform(const Pose& pose) const
{
    // The negative factor turns y up. With size and squash 1 and the root at rest, a point at y
    // -100 lands at a height of 136.
    return Affine::scaling(kStageScale, -kStageScale) * rootOf(pose, mBody->size).transform();
}

// None for a hand that holds nothing in this pose, and for every bone of a beast but its head. The
// answer fits this one pose, so a moving figure must be asked again.
std::optional<Affine> Outfit::bone(std::string_view name, const Pose& pose) const
{
    std::optional<Bone> found;
    if (mBody->isBeast()) {
        if (const Dress::Part* head = mBody->part("head"); head && name == "head")
            found = Bone{head->drawn.at, pose.head};
    } else if (name == "head") {
        found = Bones(mBuild, pose, mBody->legless).head;
    } else if (const auto side = mKind->side(name); side && pose.holds(*side)) {
        found = Bones(mBuild, pose, mBody->legless).sides[*side].weapon;
    }
    if (!found)
        return std::nullopt;
    // The second mirror cancels the one in `rootTransform`, so that what hangs on the bone is not
    // upside down.
    return rootTransform(pose) * found->transform() * Affine::scaling(1, -1);
}

std::vector<Outfit::Placed> Outfit::humanParts(const Pose& pose, const Bones& bones) const
{
    const Affine root = rootTransform(pose);
    std::vector<Placed> placed;
    // A part that the dress lacks is skipped, so clothes need no picture for every name below.
    const auto put = [&](const Dress::Part* part, const Bone& bone) {
        if (part)
            placed.push_back({part, root * bone.transform() * part->toBone});
    };
    const auto body = [&](std::string_view name, const Bone& bone) {
        put(mBody->part(name), bone);
    };
    const auto weapon = [&](Side side) {
        if (pose.holds(side))
            put(mWeapon->part("weapon"), bones.sides[side].weapon);
    };
    const auto hand = [&](Side side) {
        body(kHalves[side].hands[int(pose.handForm(side))], bones.sides[side].hand);
    };
    // A pole held in both hands lies between the trunk and the far fist.
    const bool pole = pose.grip == Grip::TwoHanded;
    const auto arm = [&](Side side) {
        body(kHalves[side].upperArm, bones.sides[side].upperArm);
        body(kHalves[side].forearm, bones.sides[side].forearm);
        if (!pole)
            weapon(side);
        // With a pole the far hand waits until the pole is put, so that it closes over it. The
        // near arm comes after the pole anyway and keeps its hand.
        if (!pole || side == kNear)
            hand(side);
        body(kHalves[side].pad, bones.sides[side].pad);
    };

    // From here on the order of the calls is the order of drawing: whatever is put later covers
    // what came before.
    body("back", bones.back);
    body("crest", bones.head);
    body("hair", bones.hair);
    arm(kFar);
    if (mHasShield)
        body("shield", bones.shield);
    body("skirt_back", bones.skirt);
    for (Side side : {kFar, kNear}) {
        body(kHalves[side].thigh, bones.sides[side].thigh);
        body(kHalves[side].shin, bones.sides[side].shin);
        body(kHalves[side].foot, bones.sides[side].foot);
    }
    body("neck", bones.neck);
    body("torso", bones.torso);
    body("skirt", bones.skirt);
    if (pose.nocked)
        put(mWeapon->part("arrow"), bones.arrow);
    if (pole) {
        // The pole is put once, by the near side, whose weapon bone was moved between the fists.
        weapon(kNear);
        hand(kFar);
    }
    // The near arm is put exactly once, either here under the head or after it.
    if (!pose.armBeforeFace)
        arm(kNear);
    put(headOf(*mBody, pose.face), bones.head);
    if (pose.armBeforeFace)
        arm(kNear);
    return placed;
}

std::vector<Outfit::Placed> Outfit::beastParts(const Pose& pose) const
{
    const Affine root = rootTransform(pose);
    std::vector<Placed> placed;
    for (const Dress::Part& part : mBody->parts) {
        // These are the other faces. `headOf` puts the right one in the place of the plain head;
        // drawn from the list, they would all show at once.
        if (part.name.starts_with("head "))
            continue;
        const bool isHead = part.name == "head";
        // The head and the tail turn round their own joints, and the other parts stay as they were
        // drawn.
        const Bone bone{part.drawn.at, isHead ? pose.head : part.name == "tail" ? pose.sway : 0};
        placed.push_back(
            {isHead ? headOf(*mBody, pose.face) : &part, root * bone.transform() * part.toBone});
    }
    return placed;
}

std::vector<Outfit::Placed> Outfit::partsIn(const Pose& pose) const
{
    return mBody->isBeast() ? beastParts(pose)
                            : humanParts(pose, Bones(mBuild, pose, mBody->legless));
}

float Outfit::height(const Pose& pose) const
{
    // Starting from 0, the answer is never negative, even if all parts lie below the origin.
    float top = 0;
    for (const auto& [part, place] : partsIn(pose)) {
        const auto& [width, height] = part->fill.size();
        const Vec2 pivot = part->fill.pivot;
        // A raised weapon does not make the figure taller, but an arrow or a shield still counts.
        if (part->name != "weapon")
            top = std::max(
                top, place.apply(Rect{-pivot.x * width, -pivot.y * height, width, height}).top());
    }
    return top;
}

void Outfit::drawGlows(Canvas& canvas, const Pose& pose, const Bones& bones, float clock) const
{
    for (Side side : kSides) {
        const auto& glow = mGlows[side];
        const Dress::Part* part =
            glow && pose.holds(side) ? mGlowPictures->part(glow->part) : nullptr;
        if (!part)
            continue;
        // The sine becomes a share from 0 to 1. With a dimmest of 0.4 the glow starts at 0.7, is
        // full after a quarter of the period and at 0.4 after three quarters.
        const float breath = 0.5f + 0.5f * std::sin(radians(360 * clock / glow->period));
        const float alpha = std::clamp(mix(glow->dimmest, 1, breath), 0.0f, 1.0f);
        canvas.draw(part->fill,
                    rootTransform(pose) * bones.sides[side].weapon.transform() * part->toBone,
                    colors::kWhite.withAlpha(std::uint8_t(255 * alpha)));
    }
}

void Outfit::draw(Canvas& canvas, const Pose& pose, float clock) const
{
    canvas.state().glides = true;
    const std::vector<Placed> placed = partsIn(pose);
    // `drawGlows` reads the pictures without a test of its own, so this one is needed when they
    // failed to load. Drawn first, the glow lies behind the whole figure.
    if (mGlowPictures)
        drawGlows(canvas, pose, Bones(mBuild, pose, mBody->legless), clock);

    // The lines are solid shapes under the fills. They fade first, or a see-through figure would
    // look like its own shadow.
    const float alpha = canvas.state().alpha;
    // A full alpha stays 1, while 0.5 leaves the lines only about 0.03.
    canvas.state().alpha = std::pow(alpha, 5.0f);
    // All lines go down before any fill, so no part's line crosses the fill of its neighbour.
    for (const auto& [part, place] : placed)
        canvas.draw(part->line, place);
    canvas.state().alpha = alpha;
    for (const auto& [part, place] : placed)
        canvas.draw(part->fill, place);
}

} // namespace zarn
