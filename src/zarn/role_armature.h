#pragma once

#include "engine/node.h"
#include "zarn/figure/outfit.h"

namespace zarn {

// A hero, a soldier or a beast. Its feet stand at its origin and it looks to the right; at scale 1
// it has the size of a fighter on the stage, about 400 high. One whose files are missing or broken
// shows a stand-in and takes every call.
//
// Timelines change its text properties "move" (see `cue`), "clothes" and "weapon"; the `restore`
// operations undo what they did.
class RoleArmature : public engine::Node {
public:
    // Where a figure is in its movement, to go on from there later.
    struct Playback {
        std::string name = "stand";
        float time = 0;
        float speed = 1;
        bool loops = true;
        // Tells one start of a movement from the next.
        unsigned serial = 0;
    };

    // "role/<resId>". It stands and breathes.
    static std::unique_ptr<RoleArmature> create(engine::Director& director, std::string_view path);
    // Without a path it shows nothing until it gets clothes.
    explicit RoleArmature(engine::Director& director, std::string_view path = {});

    // "dual", "pike", "staff", "sword", "heavy" or "box": the default weapon, and with the weapon
    // the stance and the attack. Until it is set, it is that of the weapon in hand.
    void setRace(std::string_view race);
    std::string getRace() const;
    void setClothes(std::string_view path);
    // "weapon/<race>_<nnn>". For "_000" a figure of that race takes the weapon it was drawn with.
    void setWeapon(std::string_view path);
    // All three at once, so that no picture is loaded for a state in between.
    void wear(std::string_view clothes, std::string_view race, std::string_view weapon);
    bool isStandIn() const { return !mOutfit; }
    // In its stance, with what it wears on its head; unscaled.
    float height() const;

    // A speed of 0 or less is the movement's own. One that does not loop holds its last pose, or
    // stands again if it ends in the stance. An unknown name is logged and changes nothing.
    void playAnimation(std::string_view name, float speed = 1, bool loop = false);
    // "attack", or "attack 0.3" to have its blow land after so many seconds.
    void cue(std::string_view words);
    const Playback& playback() const { return mPlayback; }
    void resumeFrom(const Playback& playback);
    // A frozen figure holds its pose until it thaws or starts another movement.
    void setFrozen(bool frozen) { mFrozen = frozen; }
    bool isFrozen() const { return mFrozen; }

    // White, in its colours, and drawn the plain way.
    void restoreColor();
    void restoreClothes();
    void restoreWeapon();

    // Lets the weapon on "weaponL" or "weaponR" shine as the file says.
    void setBoneParticle(std::string_view bone, std::string_view path);
    void clearBoneParticle(std::string_view bone);
    // From the space of "head", "weaponL" or "weaponR" to the figure's; none for an empty hand.
    std::optional<engine::Affine> boneTransform(std::string_view bone) const;

    bool setTextProperty(std::string_view name, std::string_view value) override;

protected:
    void draw(engine::Canvas& canvas) override;

private:
    // What the game gave the figure, and what an animation has put in its place for a while.
    struct Worn {
        std::string own;
        std::string shown;
    };

    void change(Worn& worn, Worn wanted);
    void dress();
    bool start(Playback playback);
    void advance(float seconds);
    Pose pose() const;

    Worn mClothes;
    Worn mWeapon;
    std::string mRace;
    BoneGlows mGlows;
    std::optional<Outfit> mOutfit;

    Playback mPlayback;
    // There whenever the outfit is.
    std::optional<Movement> mMovement;
    Pose mFadeFrom;
    float mFadeLeft = 0;
    float mClock = 0;
    unsigned mStarts = 0;
    bool mFrozen = false;
};

} // namespace zarn
