#include "theatre.h"

#include <ostream>

#include "engine/director.h"
#include "support/files/game_config.h"
#include "zarn/ca_armature_node.h"
#include "zarn/zarn.h"

namespace battle {
namespace {

engine::Scene& pushScene(engine::Director& director)
{
    director.pushScene(director.make<engine::Scene>());
    director.settleScenes();
    return director.runningScene();
}

const zarn::CAArmatureNode& animationLayer(const engine::Scene& scene)
{
    for (const auto& layer : scene.childByTag(zarn::CAMERA_TAG)->children()) {
        if (const auto* found = dynamic_cast<const zarn::CAArmatureNode*>(&*layer))
            return *found;
    }
    throw std::logic_error("the stage has no animation layer");
}

} // namespace

const Rulebook& gameRules()
{
    static const Rulebook rules(gameConfig());
    return rules;
}

void NotingHud::setHp(Amount hp, bool left)
{
    bars[left].hp = hp;
    if (real)
        real->setHp(hp, left);
}

void NotingHud::setMp(Amount mp, bool left)
{
    bars[left].mp = mp;
    if (real)
        real->setMp(mp, left);
}

void NotingHud::setSp(Amount sp, bool left)
{
    bars[left].sp = sp;
    if (real)
        real->setSp(sp, left);
}

void NotingHud::setFighter(const Battler& fighter)
{
    fighters[fighter.active] = &fighter;
    if (real)
        real->setFighter(fighter);
}

void NotingHud::enableClickSkill(bool enable)
{
    clickable = enable;
    if (real)
        real->enableClickSkill(enable);
}

void NotingHud::updateSkillInfo(const Battler& fighter, const SkillInfo& info)
{
    buttons[fighter.active] = info;
    if (real)
        real->updateSkillInfo(fighter, info);
}

void PrintTo(const Cued& cued, std::ostream* out)
{
    *out << "cue " << int(cued.cue) << (cued.left ? " left " : " right ") << cued.id;
}

AnimationPtr Theatre::NotingStage::add(Cue cue, bool left, Id id)
{
    const Cued cued{cue, left, id};
    if (cue != Cue::createEffectCA && cue != Cue::createEffectTriggerCA)
        cues.push_back(cued);
    return !onCue || onCue(cued) ? Render::add(cue, left, id) : nullptr;
}

void Theatre::NotingStage::playHpCA(Amount change, bool left, bool critical)
{
    if (change != 0)
        hpNumbers[left].push_back(change);
    Render::playHpCA(change, left, critical);
}

void Theatre::NotingStage::playMpCA(Amount change, bool left)
{
    if (change != 0)
        mpNumbers[left].push_back(change);
    Render::playMpCA(change, left);
}

void Theatre::NotingStage::resetCamera()
{
    Render::resetCamera();
    if (onMovingOn)
        onMovingOn();
}

void Theatre::NotingStage::resumeCA()
{
    Render::resumeCA();
    if (onMovingOn)
        onMovingOn();
}

Theatre::Theatre(engine::Director& director, const FightData& data)
    : mScene(pushScene(director)), stage(mScene, gameRules(), data, hud)
{
}

Theatre::~Theatre()
{
    stage.dispose();
    mScene.director().popScene();
}

std::set<Id> Theatre::effects(bool left) const
{
    std::set<Id> shown;
    const zarn::CAArmatureNode& animations = animationLayer(mScene);
    for (int i = 0; i < animations.getCACount(); ++i) {
        const Id id = animations.getCAAt(i)->tag() * (left ? 1 : -1);
        // An effect that acts once shows a flash, which ends by itself.
        const CEffect* effect = gameRules().ceffect(id);
        if (effect && effect->durationType != cfg::CEffectDurationType::INSTANT)
            shown.insert(id);
    }
    return shown;
}

bool Theatre::isUpright(bool left) const
{
    // Each side's fighter comes before his dummies.
    const auto& fighter = dynamic_cast<const zarn::ArmatureNodeGrid&>(
        *animationLayer(mScene).getArmatureAt(left ? 0 : 1 + Side::NUM_DUMMIES));
    return fighter.isVisible() && fighter.armature()->playback().name != "fall";
}

bool Theatre::hasEnded() const
{
    return std::ranges::any_of(hud.opened, [](const std::string& name) {
        return name == "result" || name == "closed" || name == "alert";
    });
}

void Theatre::delayCall(double seconds, std::function<void()> call)
{
    mScene.director().scheduler()->scheduleOnce(std::move(call), seconds, &mScene);
}

} // namespace battle
