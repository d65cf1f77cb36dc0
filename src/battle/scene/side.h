#pragma once

#include "battle/scene/helper.h"
#include "zarn/ca_armature_node.h"

#include <array>

namespace battle {

// One side of the stage: the fighter, his dummies, his shadow and the gems on his weapon. It is
// built once and dressed anew for each duel.
class Side {
public:
    // Hidden copies of the fighter, which an animation may show as his after-images.
    static constexpr int NUM_DUMMIES = 4;

    static constexpr std::string_view kShadowFile = "role/shadow.png";
    static constexpr std::string_view kTurnRingFile = "effect/light/prop/turn.png";

    // The fighter starts hidden.
    Side(engine::Node& camera, zarn::CAArmatureNode& layer, const cfg::Config& config,
         const fight::ModelInfo& model, bool left);

    zarn::ArmatureNodeGrid& fighter() const { return mFighter; }
    const fight::ModelInfo& model() const { return mModel; }

    void updateFighters(const fight::ModelInfo& model, bool visible);
    void playWeaponCA(const fight::ModelInfo& model);
    // Undoes what animations did to the looks of the fighter and of his dummies.
    void reset(bool resetPos, bool resetAni);
    void unfreeze();
    // Where he is, in the last pose of a fall.
    void layDown();
    // Whose turn it is stands in front, and in a ring of light.
    void setTurn(bool his);
    // Whether he stands a step toward his opponent.
    bool hasMoved() const;

    // Lets the animation drive the fighter as `slot`, and the dummies as `slot` with their number.
    void bind(zarn::CA& animation, std::string_view slot) const;
    static void release(zarn::CA& animation, std::string_view slot);

    // Every frame: the shadow goes after the fighter.
    void follow();
    // His place lies elsewhere in a window of another width.
    void followWindow();

private:
    zarn::ArmatureNodeGrid& addFigure(zarn::CAArmatureNode& layer, const fight::ModelInfo& model);
    engine::Vec2 homeInWindow() const;
    void restore(zarn::ArmatureNodeGrid& figure) const;

    engine::Node& mCamera;
    const cfg::Config& mConfig;
    fight::ModelInfo mModel;
    bool mLeft;
    engine::Vec2 mHome;
    std::array<zarn::ArmatureNodeGrid*, NUM_DUMMIES> mDummies{};
    zarn::ArmatureNodeGrid& mFighter;
    engine::Node& mShadow;
    engine::Node& mTurnRing;
};

} // namespace battle
