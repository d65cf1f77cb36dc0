#pragma once

#include "battle/data/records.h"
#include "battle/data/skill_info.h"
#include "engine/control.h"

namespace battle {

// One skill's disc with what lies on it: cool-downs, a ban, a lack, uses left, signs of readiness.
// The control's tag is the skill's id. Overlays that the document leaves out are skipped.
class SkillButton {
public:
    explicit SkillButton(engine::Control& control) : mControl(control) {}

    void setSkillIcon(const CSkill& skill, std::string_view iconPath);
    void clearSkillIcon();
    void showState(const CSkill& skill, const SkillInfo& info);
    void showReady(bool ready);

private:
    void show(int tag, bool visible);
    void moveRing(int tag, float percent);
    // Answers the seconds that it shows.
    int showSeconds(int cd);
    void showUsesLeft(int uses);
    void startReadyAnimation();

    engine::Control& mControl;
};

} // namespace battle
