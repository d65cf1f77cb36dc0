#include "battle/scene/side.h"

#include "battle/scene/layers.h"
#include "engine/director.h"
#include "zarn/zarn.h"

#include <fmt/core.h>

namespace battle {

using namespace engine;
using namespace zarn;

namespace {

constexpr float kStep = 30;
// A speed at which a movement is over within a frame.
constexpr float kAtOnce = 1000;
constexpr double kRingSeconds = 0.2;

} // namespace

Side::Side(Node& camera, CAArmatureNode& layer, const cfg::Config& config,
           const fight::ModelInfo& model, bool left)
    : mCamera(camera), mConfig(config), mModel(model), mLeft(left), mHome(homeInWindow()),
      mFighter(addFigure(layer, model)), mShadow(camera.add()),
      mTurnRing(mShadow.add<Sprite>(kTurnRingFile))
{
    for (ArmatureNodeGrid*& dummy : mDummies)
        dummy = &addFigure(layer, model);
    mFighter.setZOrder(kFighterZ);
    mShadow.setZOrder(kShadowZ);
    mShadow.addChild(camera.director().make<Sprite>(kShadowFile), -1);
    mTurnRing.setAlpha(0);
    follow();
}

ArmatureNodeGrid& Side::addFigure(CAArmatureNode& layer, const fight::ModelInfo& model)
{
    auto& figure = layer.addChildArmature(createFighter(layer.director(), mConfig, model));
    figure.setTag(FIGHTER_TAG);
    figure.setPosition(mHome);
    figure.setVisible(false);
    restore(figure);
    return figure;
}

Vec2 Side::homeInWindow() const
{
    return getRelativePosition(mCamera.director(),
                               mLeft ? anchor::kLeftFighter : anchor::kRightFighter);
}

void Side::updateFighters(const fight::ModelInfo& model, bool visible)
{
    mModel = model;
    updateFighter(mFighter, mConfig, model);
    mFighter.setPosition(mHome);
    mFighter.setVisible(visible);
    // Shown, they would stay behind as a second fighter when he takes a step.
    for (ArmatureNodeGrid* dummy : mDummies) {
        updateFighter(*dummy, mConfig, model);
        dummy->setVisible(false);
    }
    follow();
}

void Side::playWeaponCA(const fight::ModelInfo& model)
{
    const int tag = mLeft ? WEAPON_LEFT : WEAPON_RIGHT;
    mCamera.removeChildByTag(tag);
    if (auto gems = createWeaponCAByModel(mCamera.director(), mConfig, model)) {
        CA& added = mCamera.addChild(std::move(gems), {}, tag);
        added.addArmatureTarget("role", mFighter);
        added.play();
    }
}

void Side::reset(bool resetPos, bool resetAni)
{
    restore(mFighter);
    mFighter.setVisible(true);
    if (resetPos)
        mFighter.setPosition(mHome);
    if (resetAni)
        mFighter.armature()->playAnimation("stand", 1, true);
    for (ArmatureNodeGrid* dummy : mDummies) {
        restore(*dummy);
        dummy->setVisible(false);
        dummy->setPosition(mHome);
    }
}

void Side::restore(ArmatureNodeGrid& figure) const
{
    figure.setScale({mLeft ? 1.0f : -1.0f, 1});
    figure.setColor(colors::kWhite);
    figure.setAlpha(1);
    figure.setSkew({});
    figure.armature()->restoreColor();
    figure.armature()->restoreClothes();
    figure.armature()->restoreWeapon();
}

void Side::unfreeze()
{
    mFighter.armature()->setFrozen(false);
    for (ArmatureNodeGrid* dummy : mDummies)
        dummy->armature()->setFrozen(false);
}

void Side::layDown()
{
    RoleArmature& figure = *mFighter.armature();
    if (figure.playback().name == "fall")
        return;
    mFighter.setPosition({mFighter.position().x, mHome.y});
    figure.playAnimation("fall", kAtOnce);
}

void Side::setTurn(bool his)
{
    mFighter.setZOrder(his ? kActingFighterZ : kFighterZ);
    mTurnRing.stopAllActions();
    mTurnRing.runAction(act::fadeTo(kRingSeconds, his ? 1 : 0, Ease::Out));
}

bool Side::hasMoved() const
{
    const float toTheRight = mFighter.position().x - mHome.x;
    return (mLeft ? toTheRight : -toTheRight) >= kStep;
}

void Side::bind(CA& animation, std::string_view slot) const
{
    animation.addArmatureTarget(slot, mFighter);
    for (int k = 1; k <= NUM_DUMMIES; ++k)
        animation.addArmatureTarget(fmt::format("{}{}", slot, k), *mDummies[k - 1]);
}

void Side::release(CA& animation, std::string_view slot)
{
    animation.deactiveTarget(slot);
    for (int k = 1; k <= NUM_DUMMIES; ++k)
        animation.deactiveTarget(fmt::format("{}{}", slot, k));
}

void Side::follow()
{
    const Vec2 feet = mFighter.position();
    setRelativePosition(mCamera.director(),
                        mLeft ? anchor::kLeftFighterNow : anchor::kRightFighterNow, feet);
    mShadow.setPosition({feet.x, mHome.y});
    mShadow.setVisible(mFighter.isVisible());
    mShadow.setAlpha(mFighter.alpha());
}

void Side::followWindow()
{
    const Vec2 shift = homeInWindow() - mHome;
    mHome += shift;
    mFighter.setPosition(mFighter.position() + shift);
    for (ArmatureNodeGrid* dummy : mDummies)
        dummy->setPosition(dummy->position() + shift);
    follow();
}

} // namespace battle
