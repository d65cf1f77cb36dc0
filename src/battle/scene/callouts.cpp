/*
 * Announces a skill by filling the named targets of an animation with its name and either an icon
 * or the releaser's face. Each side has at most one callout at a time, found by its tag.
 */
#include "battle/scene/callouts.h"

#include "battle/scene/helper.h"
#include "battle/scene/staged_animation.h"
#include "cfg/config.h"
#include "cfg/icon.h"
#include "engine/director.h"
#include "engine/sprite.h"
#include "engine/text/label.h"

namespace battle {

using namespace engine;

namespace {

constexpr TextStyle kOnPlate{
    .size = 26, .weight = Weight::Bold, .color = colors::kCream, .fitWidth = 196};
constexpr TextStyle kOnBand{
    .size = 56, .weight = Weight::Bold, .color = colors::kCream, .outline = 11, .fitWidth = 600};

} // namespace

Callouts::Callouts(Director& director, const cfg::Config& config) : Node(director), mConfig(config)
{
}

void Callouts::announce(Id skillId, const fight::ModelInfo& releaser, bool left)
{
    const cfg::Row* skill = mConfig["cskill"].row(skillId);
    if (!skill || skillId <= kLastNormalAttack)
        return;
    const bool isUltimate = skill->number("triggerPoint") == TP_Skill_Unique;
    // Ultimate counts 2 and right counts 1, so an ultimate skill on the right takes kFiles[3]. The
    // order of kFiles must stay so.
    auto callout = zarn::CA::create(director(), kFiles[2 * isUltimate + !left]);
    if (!callout)
        return;

    callout->addTarget("name", director().make<Label>(std::string(skill->text("name")),
                                                      isUltimate ? kOnBand : kOnPlate));
    if (isUltimate) {
        callout->addTarget("face", createFighterHead(director(), mConfig, releaser));
    } else {
        auto icon = director().make<Sprite>(cfg::iconPath(*skill));
        icon->setContentSize({60, 60});
        callout->addTarget("icon", std::move(icon));
    }
    // The tag is 1 for left and 0 for right. Removing comes only now, so the early returns above
    // leave the old callout in place.
    removeChildByTag(left);
    playOnce(addChild(std::move(callout), {}, left));
}

} // namespace battle
