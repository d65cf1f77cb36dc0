#pragma once

#include "battle/data/battler.h"
#include "battle/data/skill_info.h"
#include "engine/document/owner.h"

#include <array>

namespace cfg {
class Config;
}

namespace battle {

// The ten skill slots of one side, sorted by how a skill fires.
class SkillBar {
public:
    SkillBar(const cfg::Config& config, bool left) : mConfig(config), mLeft(left) {}

    void bind(engine::Binder& b);

    // Skills beyond the three slots of their kind are not shown.
    void setFighter(const Battler& fighter);
    // Answers whether the ultimate skill is ready.
    bool updateSkillInfo(const Battler& fighter, const SkillInfo& info);
    // While disabled, no manual or ultimate skill looks ready. Only the left ones take a press.
    void enable(bool enabled);

    // Null when no slot shows the skill.
    engine::Control* buttonOf(Id skillId) const;

private:
    // A slot's place is the tag of its placeholder less one.
    enum Slot { Manual = 0, Attack = 3, Bureau = 6, Super = 9, SlotCount };

    std::optional<int> freeSlotFor(const CSkill& skill) const;
    void showPlaceholder(int slot, bool visible);

    const cfg::Config& mConfig;
    bool mLeft;
    std::array<engine::Handle<engine::Control>, SlotCount> mButtons;
    engine::Handle<engine::Node> mBackNode, mSkillNode;
};

} // namespace battle
