#pragma once

#include "battle/playback/hud.h"
#include "battle/ui/hud/slide_state.h"

#include <memory>

namespace engine {
class Node;
}
namespace ui {
class Frame;
}

namespace battle {

// All screens of one fight scene: the in-battle screen from the start, the others at first use.
class BattleScreens : public Hud {
public:
    // `uilayer` is an empty layer above the stage. All arguments outlive `dispose`.
    BattleScreens(ui::Frame& frame, engine::Node& uilayer, FightData& data, Controls& controls,
                  SlideState& slides);
    ~BattleScreens() override;

    // Takes every screen and the guide's hand away. Later calls do nothing, and no function that
    // was given is called any more.
    void dispose();

    // The overlay of a paused fight; it runs on the clocks that are installed when it is shown.
    void showResume();
    void hideResume();

    void setHp(Amount hp, bool left) override;
    void setMp(Amount mp, bool left) override;
    void setSp(Amount sp, bool left) override;
    void setFighter(const Battler& fighter) override;
    void enableClickSkill(bool enable) override;
    void updateSkillInfo(const Battler& fighter, const SkillInfo& info) override;
    void updateBureauTime(int remainBureauTime) override;
    void updateBureauScore(std::optional<int> bureauNum = {}) override;
    void setAutoMode(bool autoMode) override;
    void accelerateBattle(bool enable, std::optional<double> rate = {}) override;

    void showGuideTip(int tipId, Done done) override;
    void showBattleHelp(std::string_view name, Done done) override;
    void showManualGuide(Id skillId, Done done) override;
    void showSuperGuide(Id skillId, Done done) override;

    void showSkip(Done onSkip) override;
    void hideSkip() override;
    void showAward(const std::vector<int>& awards, Done done) override;
    void showBattleResult(FightData& data) override;

private:
    struct Screens;
    std::unique_ptr<Screens> mScreens;
};

} // namespace battle
