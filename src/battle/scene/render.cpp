// The stage's layers, fighters, bars and clock.
#include "battle/scene/render.h"

#include "battle/scene/layers.h"
#include "engine/director.h"
#include "zarn/zarn.h"

namespace battle {

using namespace engine;

namespace {

constexpr std::string_view kOwnerName = "render";
// After the animations, which move the fighters.
constexpr int kFollowPriority = 2;

// It has no size, so that it scales about its origin as the animations expect.
class CameraLayer : public Node {
public:
    CameraLayer(Director& director, Handler<void()> onResize)
        : Node(director), mOnResize(std::move(onResize))
    {
        setTag(zarn::CAMERA_TAG);
    }

protected:
    void onWindowChanged() override { mOnResize(); }

private:
    Handler<void()> mOnResize;
};

// Entries can be shown out of their order, and a bar must not go back to an older value.
bool advanceIndex(int& shown, int index)
{
    shown = std::max(shown, index);
    return shown == index;
}

} // namespace

Render::Render(Node& scene, const Rulebook& rules, const FightData& data, Hud& hud)
    : mDirector(scene.director()), mConfig(rules.config()), mHud(hud),
      mOwner(mOwnerTags.tag(kOwnerName)),
      mScLayer(scene.add<CameraLayer>(Handler<void()>([this] { followWindow(); }, mOwner))),
      mCaLayer(mScLayer.add<zarn::CAArmatureNode>()), mTimeLayer(mScLayer.add()),
      mCallouts(scene.add<Callouts>(mConfig)), mLeft(makeHalf(data.activeFighters, true)),
      mRight(makeHalf(data.passiveFighters, false)), mLatecomers(mDirector, rules)
{
    changeMap(data.fightMap);
    followWindow();
    mTimeLayer->scheduleUpdate(
        Handler<void(float)>([this](float seconds) { mTimeElapsed += seconds; }, mOwner));
    // Not on the timer layer: a manual skill holds that one, and moves its fighter all the same.
    const auto everyFrame = [this](float) {
        follow();
        mLatecomers.step(Preloader::Pace::InFight);
    };
    mScLayer.scheduleUpdate(Handler<void(float)>(everyFrame, mOwner), kFollowPriority);
}

Render::Half Render::makeHalf(const std::vector<Battler>& team, bool left)
{
    const fight::ModelInfo model = team.empty() ? fight::ModelInfo() : team[0].pubInfo.modelInfo;
    return {Side(mScLayer, mCaLayer, mConfig, model, left),
            mScLayer.addChild(mDirector.make<Bubbles>(left), kBubbleZ)};
}

void Render::dispose()
{
    mOwnerTags.release(kOwnerName);
    clearDelayCall();
    mTimeLayer.reset();
}

void Render::follow()
{
    for (Half* each : {&mLeft, &mRight}) {
        each->side.follow();
        each->bubbles.setPosition({each->side.fighter().position().x, 0});
    }
}

void Render::followWindow()
{
    resetCamera();
    placeMap();
    mLeft.side.followWindow();
    mRight.side.followWindow();
    follow();
    for (const auto& animation : animations()) {
        if (animation->scale().x < 0)
            mirror(*animation);
    }
}

void Render::setFighter(const Battler& fighter, bool visible)
{
    const Vitals vitals = fighter.vitals();
    mHud.setHp(vitals.hp, fighter.active);
    mHud.setMp(vitals.mp, fighter.active);
    mHud.setSp(vitals.sp, fighter.active);
    mHud.setFighter(fighter);
    half(fighter.active).side.updateFighters(fighter.pubInfo.modelInfo, visible);
    mLatecomers.addSkillsOf(fighter);
}

void Render::updateWeaponEffect(const Battler& fighter)
{
    setWeaponStrengthEffect(*half(fighter.active).side.fighter().armature(),
                            fighter.pubInfo.modelInfo);
}

void Render::playWeaponCA(const fight::ModelInfo& model, bool left)
{
    half(left).side.playWeaponCA(model);
}

void Render::resetArmature(bool resetPos, bool resetAni)
{
    mLeft.side.reset(resetPos, resetAni);
    mRight.side.reset(resetPos, resetAni);
}

void Render::hideFighters()
{
    for (Half* each : {&mLeft, &mRight}) {
        each->side.fighter().setVisible(false);
        each->side.playWeaponCA({});
    }
}

void Render::resetCamera()
{
    mScLayer.setScale(1);
    mScLayer.setPosition(zarn::getRelativePosition(mDirector, zarn::anchor::kVisibleOrigin));
}

void Render::changeMap(std::string_view path)
{
    mScLayer.removeChildByTag(MAP_TAG);
    if (auto map = zarn::CA::create(mDirector, path))
        mScLayer.addChild(std::move(map), kMapZ, MAP_TAG).play();
    placeMap();
}

void Render::placeMap()
{
    if (Node* map = mScLayer.childByTag(MAP_TAG))
        map->setPosition({mDirector.windowRoom().x / 2, 0});
}

void Render::playHpCA(Amount change, bool left, bool critical)
{
    half(left).bubbles.playHpCA(change, critical);
}

void Render::playMpCA(Amount change, bool left)
{
    half(left).bubbles.playMpCA(change);
}

void Render::playSpCA(Amount change, bool left)
{
    half(left).bubbles.playSpCA(change);
}

void Render::playReboundHpCA(Amount change, bool left)
{
    half(left).bubbles.playReboundHpCA(change);
}

void Render::playEffectHpCA(Amount change, bool left)
{
    half(left).bubbles.playEffectHpCA(change);
}

void Render::playBurnHpCA(Amount change, bool left)
{
    half(left).bubbles.playBurnHpCA(change);
}

void Render::playEvadeCA(bool left)
{
    half(left).bubbles.playEvadeCA();
}

void Render::hpChange(Amount value, bool left, int index)
{
    if (advanceIndex(half(left).shown.hp, index))
        mHud.setHp(value, left);
}

void Render::mpChange(Amount value, bool left, int index)
{
    if (advanceIndex(half(left).shown.mp, index))
        mHud.setMp(value, left);
}

void Render::spChange(Amount value, bool left, int index)
{
    if (advanceIndex(half(left).shown.sp, index))
        mHud.setSp(value, left);
}

void Render::resetIndex()
{
    mLeft.shown = mRight.shown = {};
}

void Render::delayCall(double seconds, std::function<void()> call)
{
    if (mTimeLayer)
        mTimeLayer->runAction(act::sequence({act::delay(seconds), act::call(std::move(call))}));
}

void Render::pauseDelayCall()
{
    if (mTimeLayer)
        mTimeLayer->pause();
}

void Render::resumeDelayCall()
{
    if (mTimeLayer)
        mTimeLayer->resume();
}

void Render::clearDelayCall()
{
    if (mTimeLayer)
        mTimeLayer->stopAllActions();
}

} // namespace battle
