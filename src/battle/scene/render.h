#pragma once

#include "battle/playback/hud.h"
#include "battle/playback/stage.h"
#include "battle/scene/bubbles.h"
#include "battle/scene/callouts.h"
#include "battle/scene/preloader.h"
#include "battle/scene/side.h"

namespace battle {

// The stage of one fight: the map, both fighters and all that plays around them, in a layer that
// animations move as their camera. It follows the window's size by itself.
class Render : public Stage {
public:
    // Adds its layers to the scene at z 0. Nothing is asked of `hud` before the playback does.
    Render(engine::Node& scene, const Rulebook& rules, const FightData& data, Hud& hud);
    ~Render() override { dispose(); }

    // No listener or delayed call fires afterwards, and no animation is added.
    void dispose();

    AnimationPtr add(Cue cue, bool left = true, Id id = 0) override;
    void removeEffectCA(Id effectId, bool left) override;
    void removeSuperSkillCA(Id skillId, bool left) override;
    void removeSkillAttackCA(Id skillId, bool left) override;
    void clearCA() override;
    void clearCameraCA() override;
    void pauseCA() override;
    void resumeCA() override;
    void pause() override;
    void resume() override;

    void setFighter(const Battler& fighter, bool visible) override;
    void updateWeaponEffect(const Battler& fighter) override;
    void playWeaponCA(const fight::ModelInfo& model, bool left) override;
    void resetArmature(bool resetPos = false, bool resetAni = false) override;
    void layDown(bool left) override;
    void hideFighters() override;
    bool leftFighterMoved() const override { return mLeft.side.hasMoved(); }
    bool rightFighterMoved() const override { return mRight.side.hasMoved(); }
    void resetCamera() override;
    void changeMap(std::string_view path) override;

    void playHpCA(Amount change, bool left, bool critical = false) override;
    void playMpCA(Amount change, bool left) override;
    void playSpCA(Amount change, bool left) override;
    void playReboundHpCA(Amount change, bool left) override;
    void playEffectHpCA(Amount change, bool left) override;
    void playBurnHpCA(Amount change, bool left) override;
    void playEvadeCA(bool left) override;

    void hpChange(Amount value, bool left, int index) override;
    void mpChange(Amount value, bool left, int index) override;
    void spChange(Amount value, bool left, int index) override;
    void resetIndex() override;

    void delayCall(double seconds, std::function<void()> call) override;
    void pauseDelayCall() override;
    void resumeDelayCall() override;
    void clearDelayCall() override;
    void resetTimer() override { mTimeElapsed = 0; }
    int markTimer() const override { return int(mTimeElapsed * 1000); }

private:
    // The index of the entry whose value each bar shows.
    struct BarIndexes {
        int hp = 0;
        int mp = 0;
        int sp = 0;
    };
    struct Half {
        Side side;
        Bubbles& bubbles;
        BarIndexes shown;
    };

    Half makeHalf(const std::vector<Battler>& team, bool left);
    Half& half(bool left) { return left ? mLeft : mRight; }
    void follow();
    void followWindow();
    void placeMap();
    // Those of the animation layer, as they are now: a listener may add and remove others.
    std::vector<engine::Handle<zarn::CA>> animations() const;
    void showSkillStart(Id skillId, bool left);
    void mirror(zarn::CA& animation) const;
    void unFrozenFighter();

    engine::Director& mDirector;
    const cfg::Config& mConfig;
    Hud& mHud;
    engine::OwnerTags mOwnerTags;
    engine::OwnerTag mOwner;

    engine::Node& mScLayer;         // the camera layer
    zarn::CAArmatureNode& mCaLayer; // the animation layer
    engine::Handle<engine::Node> mTimeLayer;
    Callouts& mCallouts;
    Half mLeft;
    Half mRight;
    // For the skills that only a duel's start tells.
    Preloader mLatecomers;
    double mTimeElapsed = 0;
};

} // namespace battle
