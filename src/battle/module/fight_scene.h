#pragma once

#include "battle/module/pause.h"
#include "battle/playback/battle.h"
#include "battle/scene/render.h"
#include "battle/ui/battle_screens.h"
#include "engine/node.h"

namespace battle {

// One fight on the screen. It owns the stage, the screens and the playback, so that nothing of an
// earlier fight can reach a later one. Entering it starts the playback; leaving it ends everything.
class FightScene : public engine::Scene, private PlaybackHost {
public:
    // What outlives a fight.
    struct Surroundings {
        ui::Frame& frame;
        const Rulebook& rules;
        Driver& driver;
        Controls& controls;
        SlideState& slideState;
        std::function<void()> alertBattle;
    };

    FightScene(engine::Director& director, Surroundings surroundings,
               std::shared_ptr<FightData> data);

    const FightData& data() const { return *mData; }
    // Null unless the scene shows a live fight, and while it replays one.
    Battle* battle() { return mBattle && !mPlayer ? &*mBattle : nullptr; }
    // Null unless the scene plays a fight back.
    Player* player() { return mPlayer ? &*mPlayer : nullptr; }
    int markTimer() const { return mRender.markTimer(); }
    bool isFightPaused() const { return mPause.has_value(); }

    void replay();
    // The server has added to a live fight's list. A paused fight hears of it when it goes on.
    void resumePlayback();
    void stop();
    void pauseFight();
    void resumeFight();

protected:
    void onEnter() override;
    void onExit() override;

private:
    void playBack();

    void playMusic(std::string_view path) override;
    void showFlowHint(std::string_view textName) override;
    void delayCall(double seconds, std::function<void()> call) override;
    void closeBattle() override { mSurroundings.controls.closeBattle(); }
    void alertBattle() override { mSurroundings.alertBattle(); }
    void sendError(const std::string& text) override;

    Surroundings mSurroundings;
    std::shared_ptr<FightData> mData;
    BattleScreens mScreens;
    Render mRender;
    std::optional<Battle> mBattle;
    std::optional<Player> mPlayer;
    std::optional<Pause> mPause;
};

} // namespace battle
