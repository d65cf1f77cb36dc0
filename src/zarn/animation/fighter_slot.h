#pragma once

#include "zarn/role_armature.h"

namespace zarn {

// A <fighter> of an animation. Its keys go to the fighter that is bound to its name, and its
// children stay with that fighter; without one they stay where the file puts the slot.
class FighterSlot : public engine::Node {
public:
    // `places`: the keys say where the fighter is; he gets there from wherever he stands within
    // `glide` seconds. `follows`: the children show only while he does.
    FighterSlot(engine::Director& director, bool places, float glide, bool follows);

    // An `ArmatureNodeGrid` or a bare figure; none lets the last one go.
    void bind(engine::Node* fighter);
    // A slot whose session is off leaves its fighter alone.
    void setActing(bool acting) { mActing = acting; }
    // After the keys of a frame: moves the fighter, or goes after him.
    void sync(float clock);
    // Holds the movement that this slot began, and takes it up again whatever came between.
    void hold();
    void goOn();
    RoleArmature* figure() const;

    bool setProperty(std::string_view name, float value) override;
    bool setTextProperty(std::string_view name, std::string_view value) override;

protected:
    void onCleanup() override { bind(nullptr); }

private:
    void placeFighter(float clock);

    engine::Handle<engine::Node> mFighter;
    bool mPlaces;
    float mGlide;
    bool mFollows;
    bool mActing = true;
    std::optional<engine::Vec2> mGlideFrom;
    float mGlideStart = 0;
    std::optional<unsigned> mCued;
    std::optional<RoleArmature::Playback> mHeld;
    bool mFroze = false;
    bool mTinted = false;
};

// A <bone> inside a <fighter>: it moves and turns with the weapon or the head.
class BoneSlot : public engine::Node {
public:
    // The first of the bones that the figure has at the moment counts.
    BoneSlot(engine::Director& director, std::vector<std::string> bones);

    void sync(const RoleArmature* figure);

private:
    std::vector<std::string> mBones;
};

} // namespace zarn
