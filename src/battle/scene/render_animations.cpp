// Putting animations on the stage, holding them and taking them away.
#include "battle/scene/cues.h"
#include "battle/scene/render.h"
#include "battle/scene/staged_animation.h"
#include "cfg/config.h"
#include "engine/director.h"

namespace battle {

using engine::Handle;
using zarn::CA;

AnimationPtr Render::add(Cue cue, bool left, Id id)
{
    using enum CueRecipe::Cast;
    const CueRecipe recipe = recipeOf(mConfig, cue, left, id);
    if (mOwner.isReleased() || recipe.file.empty())
        return nullptr;
    if (cue == Cue::createEffectCA && mCaLayer.childByTag(recipe.tag))
        return nullptr;
    auto made = CA::create(mDirector, recipe.file);
    if (!made)
        return nullptr;

    made->setTag(recipe.tag);
    made->setZOrder(recipe.z);
    if (recipe.mirrored)
        mirror(*made);
    CA& animation = recipe.cast == AboveStage ? mScLayer.addChild(std::move(made))
                                              : mCaLayer.addChildCA(std::move(made));
    const Side& own = half(left).side;
    const Side& other = half(!left).side;
    if (recipe.cast == Role)
        own.bind(animation, "role");
    if (recipe.cast == BothSides) {
        own.bind(animation, "attacker");
        other.bind(animation, "defender");
    }
    if (cue == Cue::createSkillAttackCA)
        showSkillStart(id, left);
    return std::make_shared<StagedAnimation>(animation, mOwner);
}

void Render::showSkillStart(Id skillId, bool left)
{
    mCallouts.announce(skillId, half(left).side.model(), left);
    // A manual skill only interrupts a turn, and at a duel's start both sides act at once.
    const int point = mConfig["cskill"].row(skillId)->number("triggerPoint");
    if (point == TP_Skill_Manual || point == TP_Skill_BureauStart)
        return;
    half(left).side.setTurn(true);
    half(!left).side.setTurn(false);
}

void Render::mirror(CA& animation) const
{
    animation.setScale({-1, 1});
    animation.setPosition({mDirector.windowSize().width, 0});
}

std::vector<Handle<CA>> Render::animations() const
{
    std::vector<Handle<CA>> all;
    for (int i = 0, count = mCaLayer.getCACount(); i < count; ++i)
        all.push_back(mCaLayer.getCAAt(i));
    return all;
}

void Render::removeEffectCA(Id effectId, bool left)
{
    if (CA* loop = mCaLayer.childByTag<CA>(sidedTag(effectId, left))) {
        loop->activeSession(CA::kEndingSession, true);
        // An effect that comes again while this one fades out needs a loop of its own.
        loop->setTag(CA_TAG);
    }
}

void Render::removeSuperSkillCA(Id skillId, bool left)
{
    mCallouts.removeAllChildren();
    mCaLayer.removeChildByTag(sidedTag(skillId, left));
}

void Render::removeSkillAttackCA(Id skillId, bool left)
{
    removeSuperSkillCA(skillId, left);
    for (const int tag : {REMOVE_TAG, MANUAL_TAG}) {
        for (const auto& animation : animations()) {
            if (animation && animation->tag() == tag)
                animation->removeFromParent();
        }
    }
    unFrozenFighter();
}

void Render::layDown(bool left)
{
    for (const auto& animation : animations()) {
        if (animation->tag() != REMOVE_TAG && animation->tag() != MANUAL_TAG)
            continue;
        // The right side's animations are the mirrored ones.
        if ((animation->scale().x > 0) != left) {
            Side::release(*animation, "defender");
            continue;
        }
        Side::release(*animation, "attacker");
        Side::release(*animation, "role");
        // An attack that he had begun runs to its end, which the playback waits for, but unseen.
        if (animation->tag() == REMOVE_TAG)
            animation->setVisible(false);
    }
    half(left).side.layDown();
}

void Render::clearCA()
{
    mCallouts.removeAllChildren();
    mLeft.side.setTurn(false);
    mRight.side.setTurn(false);
    for (const auto& animation : animations()) {
        if (animation)
            animation->removeFromParent();
    }
    unFrozenFighter();
}

void Render::clearCameraCA()
{
    while (engine::Node* animation = mScLayer.childByTag(CA_TAG))
        animation->removeFromParent();
}

void Render::unFrozenFighter()
{
    mLeft.side.unfreeze();
    mRight.side.unfreeze();
}

void Render::pauseCA()
{
    for (const auto& animation : animations()) {
        if (animation->tag() != MANUAL_TAG)
            animation->pausePlay();
    }
}

void Render::resumeCA()
{
    for (const auto& animation : animations()) {
        if (animation->tag() != MANUAL_TAG)
            animation->resumePlay();
    }
}

void Render::pause()
{
    mCaLayer.pauseRecursive();
}

void Render::resume()
{
    mCaLayer.resumeRecursive();
}

} // namespace battle
