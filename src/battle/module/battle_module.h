#pragma once

#include "battle/connection/fight_connection.h"
#include "battle/playback/hud.h"
#include "battle/ui/hud/slide_state.h"
#include "protocols/task/messages.h"
#include "ui/frame.h"

namespace engine {
class Scene;
}

namespace battle {

class Battle;
class FightScene;
class LoadingScene;

// The battle's entry point. It receives every fight start, decides whether the fight is simulated
// or played back, and takes it from the loading scene through the fight scene to its end.
class BattleModule : public Controls, private LiveScene {
public:
    explicit BattleModule(ui::Frame& frame);

    void init();
    // A stored fight: from the last few that were watched, or else from the server.
    void playBattle(fight::ReportId uuid);
    // Null unless a fight is on the screen.
    FightScene* fightScene() const;

    void onClickManualSkillIcon(Id skillId) override;
    void onClickUniqueSkillIcon(Id skillId) override;
    void setAutoMode(bool autoMode) override { mConnection.driver().setAutoMode(autoMode); }
    void skipBureau() override;
    void skipBattle() override;
    void pauseBattle() override;
    void resumeBattle() override;
    void replayBattle() override;
    void closeBattle() override;
    void delayCallUI(std::string name, std::string method, double delay) override;
    FightProgress& progress() override { return mProgress; }

private:
    void update();
    void onRecvStartFight(const fight::SStartFight& message);
    void onRecvStartFightReport(const fight::SStartFightReport&);
    void onRecvInvalidFubenReport(const fight::SInvalidFubenReport&);
    void onRecvInvalidFightReport(const fight::SInvalidFightReport&);
    void onLevelUp(const role::SLevelUp& message);
    void onTaskChange(const task::STaskChange& message);
    void onExit();

    void showFight(const std::shared_ptr<FightData>& data);
    void show(std::unique_ptr<engine::Scene> scene, const std::shared_ptr<FightData>& data);
    void afterScene();
    bool hasBattleScene() const;
    LoadingScene* loadingScene() const;
    FightScene* movingScene() const;
    Battle* liveBattle() const;

    // The driver's calls, for the live fight.
    void loading(const std::shared_ptr<FightData>& data) override;
    void resume() override;
    void playManualSkill(EventEntry& entry) override;
    void playSuperSkill(EventEntry& entry) override;
    int currentBureauNum() const override;
    void alertBattle() override;

    ui::Frame& mFrame;
    FightConnection mConnection;
    SlideState mSlideState;

    bool mIsFightReport = false; // the next start is that of a stored report
    bool mAlerted = false;
    bool mListenLevelUp = false;
    FightProgress mProgress;
};

} // namespace battle
