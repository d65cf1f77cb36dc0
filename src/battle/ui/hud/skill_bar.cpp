#include "battle/ui/hud/skill_bar.h"

#include "battle/ui/hud/skill_button.h"
#include "cfg/config.h"
#include "cfg/icon.h"

namespace battle {

using namespace engine;

namespace {

constexpr int kSlotsOfAKind = 3;

} // namespace

void SkillBar::bind(Binder& b)
{
    for (int i = 0; i < kSlotsOfAKind; ++i) {
        const std::string number = std::to_string(i + 1 + (mLeft ? 0 : kSlotsOfAKind));
        b.outlet("mManual" + number, mButtons[Manual + i]);
        b.outlet("mAttack" + number, mButtons[Attack + i]);
        b.outlet("mBureau" + number, mButtons[Bureau + i]);
    }
    b.outlet(mLeft ? "mSuper1" : "mSuper2", mButtons[Super]);
    b.outlet(mLeft ? "mLeftBackNode" : "mRightBackNode", mBackNode);
    b.outlet(mLeft ? "mLeftSkillNode" : "mRightSkillNode", mSkillNode);
}

void SkillBar::setFighter(const Battler& fighter)
{
    for (int slot = 0; slot < SlotCount; ++slot) {
        SkillButton(*mButtons[slot]).clearSkillIcon();
        showPlaceholder(slot, true);
    }
    for (const CSkill* skill : fighter.carriedSkill) {
        const std::optional<int> slot = freeSlotFor(*skill);
        const cfg::Row* row = mConfig["cskill"].row(skill->id);
        if (!slot || !row)
            continue;
        SkillButton(*mButtons[*slot]).setSkillIcon(*skill, cfg::iconPath(*row));
        showPlaceholder(*slot, false);
    }
}

// A second ultimate skill takes the place of the first.
std::optional<int> SkillBar::freeSlotFor(const CSkill& skill) const
{
    if (skill.triggerPoint == TP_Skill_Unique)
        return Super;
    const int first = skill.triggerPoint == TP_Skill_Manual        ? Manual
                      : skill.triggerPoint == TP_Skill_BureauStart ? Bureau
                                                                   : Attack;
    for (int slot = first; slot < first + kSlotsOfAKind; ++slot)
        if (mButtons[slot]->tag() == Node::kNoTag)
            return slot;
    return std::nullopt;
}

bool SkillBar::updateSkillInfo(const Battler& fighter, const SkillInfo& info)
{
    bool superIsReady = false;
    for (const CSkill* skill : fighter.carriedSkill) {
        Control* button = buttonOf(skill->id);
        if (!button)
            break;
        SkillButton(*button).showState(*skill, info);
        if (const auto usage = info.skillsUsage.find(skill->id); usage != info.skillsUsage.end())
            superIsReady |= skill->triggerPoint == TP_Skill_Unique && usage->second == SU_Ok;
    }
    return superIsReady;
}

void SkillBar::enable(bool enabled)
{
    const auto enableButton = [&](int slot) {
        mButtons[slot]->setEnabled(enabled && mLeft);
        if (!enabled)
            SkillButton(*mButtons[slot]).showReady(false);
    };
    for (int slot = Manual; slot < Manual + kSlotsOfAKind; ++slot)
        enableButton(slot);
    enableButton(Super);
}

Control* SkillBar::buttonOf(Id skillId) const
{
    return skillId > 0 ? mSkillNode->childByTag<Control>(skillId) : nullptr;
}

void SkillBar::showPlaceholder(int slot, bool visible)
{
    if (Node* placeholder = mBackNode->childByTag(slot + 1))
        placeholder->setVisible(visible);
}

} // namespace battle
