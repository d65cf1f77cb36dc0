#pragma once

#include "battle/exchange/unseen_player.h"
#include "battle/line/fight_line.h"
#include "engine/handle.h"
#include "ui/frame.h"

namespace battle {

class LoadingScene;

// The battle's door to the rest of the client. A live fight that the server starts is played by
// the rules to its end, unseen, behind the loading scene.
class BattleModule {
public:
    explicit BattleModule(ui::Frame& frame);

    void init();

private:
    void onRecvStartFight(const fight::SStartFight& message);
    void update(float seconds);
    void closeBattle();
    void alertBattle();
    void onExit();

    ui::Frame& mFrame;
    FightLine mLine;
    UnseenPlayer mPlayer;
    std::optional<UnseenPlayer::Outcome> mOutcome; // until the scene has answered it
    engine::Handle<LoadingScene> mScene;
};

} // namespace battle
