#pragma once

#include "engine/canvas.h"
#include "zarn/figure/dress.h"
#include "zarn/figure/mount.h"

namespace zarn {

class Library;

// What shines behind a strengthened weapon, as its file in "effect/particle/" says.
struct Glow {
    // The part of "weapon/glow/<shape>", and how its alpha breathes.
    std::string part;
    float dimmest = 1;
    float period = 1;

    static std::optional<Glow> load(const engine::Resources& resources, std::string_view path);
};
using BoneGlows = std::map<std::string, Glow, std::less<>>;

// A body with its weapon: knows how it moves and draws it in any pose. Its space has the feet at
// the origin and looks to the right, in design units.
class Outfit {
public:
    // The default weapon ("" or "..._000") of the figure's own race is the one it was drawn with.
    // None when the body cannot be had.
    static std::optional<Outfit> make(Library& library, std::string_view clothes,
                                      std::string_view race, std::string_view weapon,
                                      const BoneGlows& glows);

    const Mount::Kind& kind() const { return *mKind; }
    std::optional<Movement> movement(std::string_view name) const;
    // "head", "weaponL" or "weaponR"; none for a hand that is empty.
    std::optional<engine::Affine> bone(std::string_view name, const Pose& pose) const;
    // From the feet to the top of all but the weapon.
    float height(const Pose& pose) const;
    // `clock` lets the glows breathe.
    void draw(engine::Canvas& canvas, const Pose& pose, float clock) const;

private:
    struct Placed {
        const Dress::Part* part = nullptr;
        engine::Affine place;
    };

    void arm(Library& library, std::string_view race, std::string_view weapon);
    engine::Affine rootTransform(const Pose& pose) const;
    std::vector<Placed> humanParts(const Pose& pose, const Bones& bones) const;
    std::vector<Placed> beastParts(const Pose& pose) const;
    std::vector<Placed> partsIn(const Pose& pose) const;
    void drawGlows(engine::Canvas& canvas, const Pose& pose, const Bones& bones, float clock) const;

    std::shared_ptr<const Skeleton> mSkeleton;
    std::shared_ptr<const Mount> mMount;
    std::shared_ptr<const Dress> mBody;
    // The body again when the weapon is its own.
    std::shared_ptr<const Dress> mWeapon;
    std::shared_ptr<const Dress> mGlowPictures;
    std::array<std::optional<Glow>, 2> mGlows;
    const Mount::Kind* mKind = nullptr;
    Build mBuild;
    bool mHasShield = false;
};

} // namespace zarn
