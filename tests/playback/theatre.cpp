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

} // namespace

const Rulebook& gameRules()
{
    static const Rulebook rules(gameConfig());
    return rules;
}

void PrintTo(const Cued& cued, std::ostream* out)
{
    *out << "cue " << int(cued.cue) << (cued.left ? " left " : " right ") << cued.id;
}

AnimationPtr Theatre::NotingStage::add(Cue cue, bool left, Id id)
{
    const Cued cued{cue, left, id};
    if (cue != Cue::Effect && cue != Cue::EffectTrigger)
        cues.push_back(cued);
    return !onCue || onCue(cued) ? Render::add(cue, left, id) : nullptr;
}

void Theatre::NotingStage::playHpCA(Amount change, bool left, bool critical)
{
    if (change != 0)
        hpNumbers[left].push_back(change);
    Render::playHpCA(change, left, critical);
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
    for (const auto& layer : mScene.childByTag(zarn::CAMERA_TAG)->children()) {
        const auto* animations = dynamic_cast<const zarn::CAArmatureNode*>(&*layer);
        for (int i = 0; animations && i < animations->getCACount(); ++i) {
            const Id id = animations->getCAAt(i)->tag() * (left ? 1 : -1);
            // An effect that acts once shows a flash, which ends by itself.
            const CEffect* effect = gameRules().ceffect(id);
            if (effect && effect->durationType != cfg::CEffectDurationType::INSTANT)
                shown.insert(id);
        }
    }
    return shown;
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
