#pragma once

#include "battle/ui/battle_screen.h"
#include "battle/ui/hud/attr_panel.h"
#include "battle/ui/hud/fighter_header.h"
#include "battle/ui/hud/mode_buttons.h"
#include "battle/ui/hud/skill_bar.h"
#include "battle/ui/hud/slide_state.h"
#include "battle/ui/hud/sliding_panel.h"
#include "engine/director.h"

namespace battle {

// The in-battle screen. It keeps nothing of the fight but what it shows.
class BattleUI : public BattleScreen {
public:
    static std::unique_ptr<BattleUI> createBattleUI(const ScreenContext& context,
                                                    SlideState& slides);
    ~BattleUI() override;

    void bind(engine::Binder& b) override;

    FighterHeader& header(bool left) { return side(left).header; }
    ModeButtons& modes() { return mModes; }

    void setLeftFighter(const Battler& fighter) { mLeft.setFighter(fighter, mData.activeFighters); }
    void setRightFighter(const Battler& fighter)
    {
        mRight.setFighter(fighter, mData.passiveFighters);
    }
    void updateBureauTime(int remainBureauTime);
    void updateBureauScore(std::optional<int> bureauNum);
    void enableClickSkill(bool enable);
    // Ignored while clicks are disabled; the playback sends the state again at the next skill.
    void updateSkillInfo(const Battler& fighter, const SkillInfo& info);

    // Points the guide's hand at the skill's button; `done` comes with the press, before the skill
    // fires. It comes at once when the button is missing or disabled, lest the fight wait for ever.
    void showGuide(Id skillId, Hud::Done done);

private:
    struct Side {
        Side(ui::Frame& frame, bool left) : header(frame, left), skills(frame.config, left) {}
        void setFighter(const Battler& fighter, std::span<const Battler> team);

        FighterHeader header;
        SkillBar skills;
        std::unique_ptr<AttrPanel> attributes;
        std::optional<SlidingPanel> attributeSlide;
        engine::Handle<engine::Node> tipButton;
    };

    using BattleScreen::BattleScreen;

    Side& side(bool left) { return left ? mLeft : mRight; }
    void onSkillClick(const engine::Control& button, bool isSuper);
    void finishLesson();
    void addPanels(SlideState& slides);
    void addDebugSwitch();

    Side mLeft{mFrame, true};
    Side mRight{mFrame, false};
    ModeButtons mModes{mData, mControls, mFrame.director.scheduler()};
    std::optional<SlidingPanel> mSkillSlide;
    bool mEnableClick = false;
    Hud::Done mLessonDone;
    double mHeadPressedAt = 0;

    engine::Handle<engine::Label> mStageText, mTxtScore; // the duel's seconds left, and the score
    engine::Handle<engine::Node> mBureauNode, mRightSkill, mBtnSkill;
};

} // namespace battle
