#include "battle/ui/hud/skill_button.h"

#include "base/strings.h"
#include "engine/director.h"
#include "engine/progress.h"
#include "engine/sprite.h"
#include "engine/text/bitmap_label.h"
#include "engine/text/label.h"

#include <fmt/core.h>

namespace battle {

using namespace engine;

namespace {

// The children of a button in ccb/battle.xml.
constexpr int ICON_TAG = 1;
constexpr int LABEL_TAG = 2;
constexpr int RING_TAG = 3;
constexpr int GLOBAL_TAG = 4;
constexpr int BAN_TAG = 5;
constexpr int LESS_TAG = 6;
constexpr int CD_TAG = 7;
constexpr int TIMES_TAG = 9;
constexpr int ANI_TAG = 10;
constexpr int FLAMES_TAG = -2;
constexpr int MAX_QIAN_TAG = -3;
constexpr int MAX_HOU_TAG = -4;

constexpr int kReadyFrames = 6;
constexpr Color kUnready{176, 176, 200, 255};

template <class Value>
Value valueOf(const std::map<Id, Value>& values, Id id, Value otherwise)
{
    const auto found = values.find(id);
    return found == values.end() ? otherwise : found->second;
}

const FrameAnimation& createAnimation(TextureCache& textures)
{
    const std::string name = "putonganniu";
    if (!textures.animation(name)) {
        FrameAnimation animation{.delayPerFrame = 1.0 / kReadyFrames, .loops = 1000000};
        for (int i = 0; i < kReadyFrames; ++i)
            animation.frames.push_back(
                textures.frame(fmt::format("image/battle/{}_{:05}.png", name, i)));
        textures.addAnimation(name, std::move(animation));
    }
    return *textures.animation(name);
}

} // namespace

void SkillButton::setSkillIcon(const CSkill& skill, std::string_view iconPath)
{
    mControl.setTag(skill.id);
    mControl.setVisible(true);
    if (auto* icon = mControl.childByTag<Sprite>(ICON_TAG))
        icon->setImage(iconPath);
    show(TIMES_TAG, skill.bureauUpperLimit > 0);
    showUsesLeft(skill.bureauUpperLimit);
    showReady(!skill.isCommanded());
    startReadyAnimation();
}

void SkillButton::clearSkillIcon()
{
    mControl.setTag(Node::kNoTag);
    mControl.setVisible(false);
    show(BAN_TAG, false);
    show(LESS_TAG, false);
    showReady(false);
    showSeconds(0);
    moveRing(GLOBAL_TAG, 0);
    moveRing(CD_TAG, 0);
}

void SkillButton::showState(const CSkill& skill, const SkillInfo& info)
{
    const int cd = valueOf(info.skillsCd, skill.id, 0);
    const SkillUse usage = valueOf(info.skillsUsage, skill.id, SU_TriggerCond);
    moveRing(CD_TAG, skill.cdTime > 0 ? float(cd) * 100 / float(skill.cdTime) : 0);
    const int seconds = showSeconds(cd);
    show(BAN_TAG, usage == SU_Ban);
    show(LESS_TAG, usage == SU_LessMpSp);
    showUsesLeft(skill.bureauUpperLimit - valueOf(info.skillsTimes, skill.id, 0));

    if (skill.triggerPoint == TP_Skill_Manual) {
        const bool waitsForAll = info.manualGlobalCd > 0;
        if (seconds == 0)
            moveRing(GLOBAL_TAG, waitsForAll ? 100 : 0);
        showReady(seconds == 0 && !waitsForAll && usage == SU_Ok);
    } else if (skill.triggerPoint == TP_Skill_Unique) {
        showReady(usage == SU_Ok);
    }
}

void SkillButton::show(int tag, bool visible)
{
    if (Node* overlay = mControl.childByTag(tag))
        overlay->setVisible(visible);
}

void SkillButton::moveRing(int tag, float percent)
{
    if (auto* ring = mControl.childByTag<Progress>(tag)) {
        ring->stopAllActions();
        ring->runAction(act::progressTo(1, std::clamp(percent, 0.0f, 100.0f)));
    }
}

int SkillButton::showSeconds(int cd)
{
    const int seconds = cd > 0 ? int(std::floor(cd / 1000.0 + 0.5)) : 0;
    if (auto* label = mControl.childByTag<Label>(LABEL_TAG)) {
        if (cd > 0 && seconds != parseNumber(label->text()).value_or(0)) {
            label->stopAllActions();
            label->setScale(3);
            label->runAction(act::scaleTo(1, 1.0f, Ease::ExpoOut));
        }
        label->setText(cd > 0 ? std::to_string(seconds) : std::string());
    }
    return seconds;
}

void SkillButton::showUsesLeft(int uses)
{
    Node* badge = mControl.childByTag(TIMES_TAG);
    if (auto* label = badge ? badge->childByTag<BitmapLabel>(LABEL_TAG) : nullptr) {
        label->setText(std::to_string(uses));
        badge->setGrey(uses <= 0);
    }
}

// A skill that cannot be fired is dimmed too, so that a ready one stands out at a glance.
void SkillButton::showReady(bool ready)
{
    for (const int tag : {ANI_TAG, MAX_QIAN_TAG, MAX_HOU_TAG})
        show(tag, ready);
    for (const int tag : {ICON_TAG, RING_TAG, FLAMES_TAG})
        if (Node* part = mControl.childByTag(tag))
            part->setColor(ready ? colors::kWhite : kUnready);
}

void SkillButton::startReadyAnimation()
{
    const auto start = [this](int tag, const Action& action) {
        if (Node* glow = mControl.childByTag(tag); glow && glow->runningActionCount() == 0)
            glow->runAction(action);
    };
    start(ANI_TAG, act::animate(createAnimation(mControl.director().textures())));
    start(MAX_QIAN_TAG, act::forever(act::rotateBy(2, 360)));
    start(MAX_HOU_TAG, act::forever(act::sequence({act::scaleTo(0.7, 1.25f, Ease::SineInOut),
                                                   act::scaleTo(0.7, 1.0f, Ease::SineInOut)})));
}

} // namespace battle
