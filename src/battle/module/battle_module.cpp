#include "battle/module/battle_module.h"

#include "base/log.h"
#include "battle/module/loading_scene.h"
#include "engine/director.h"
#include "net/net.h"
#include "role/world.h"
#include "ui/alert.h"
#include "ui/constants.h"

namespace battle {

constexpr int kFightCannotGoOn = 460;

BattleModule::BattleModule(ui::Frame& frame)
    : mFrame(frame),
      mLine(frame.config, frame.net, frame.world, std::string(ui::constants::Musics::battle)),
      mPlayer(mLine.driver(), [this](UnseenPlayer::Outcome outcome) { mOutcome = outcome; })
{
}

void BattleModule::init()
{
    mFrame.net.registerProtoHandler(this, &BattleModule::onRecvStartFight);
    mFrame.world.addLeaveObserver([this] { onExit(); });
}

void BattleModule::onRecvStartFight(const fight::SStartFight& message)
{
    if (!message.isManualFight)
        return logWarning("fight {} is a report, which this client cannot show", message.fightId);

    engine::Director& director = mFrame.director;
    closeBattle();
    auto scene = director.make<LoadingScene>(mFrame.config);
    mScene = scene.get();
    mScene->scheduleUpdate([this](float seconds) { update(seconds); });
    director.pushScene(std::move(scene));

    mOutcome.reset();
    mLine.startFight(message, mPlayer);
}

void BattleModule::update(float seconds)
{
    mLine.update();
    mPlayer.update(seconds);
    if (!mOutcome || !mScene->mayGiveWay())
        return;
    if (std::exchange(mOutcome, std::nullopt) == UnseenPlayer::Outcome::Alerted)
        alertBattle();
    else
        closeBattle();
}

void BattleModule::closeBattle()
{
    if (mScene.get() == &mFrame.director.runningScene())
        mFrame.director.popScene();
}

void BattleModule::alertBattle()
{
    mFrame.alert.create(kFightCannotGoOn)
        .withOneButton([this] { mFrame.world.returnToServerSelect(); })
        .show();
}

void BattleModule::onExit()
{
    mLine.driver().leaveFight();
    mOutcome.reset();
}

} // namespace battle
