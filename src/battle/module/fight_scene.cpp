/*
 * Drives a fight from the moment its scene is entered until it is left. Entering looks at the
 * shared fight data: a report goes to a Player, anything else to a live Battle fed by the driver.
 * A replay marks the same data as a report and hands it to the Player, after which battle() yields
 * null. Pausing swaps the director's clocks, so the scene's own timers wait with the fight.
 */
#include "battle/module/fight_scene.h"

#include "base/log.h"
#include "engine/director.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"

#include <random>

namespace battle {
namespace {

constexpr int kScreenLayerZ = 1;

} // namespace

FightScene::FightScene(engine::Director& director, Surroundings surroundings,
                       std::shared_ptr<FightData> data)
    : Scene(director), mSurroundings(std::move(surroundings)), mData(std::move(data)),
      mScreens(mSurroundings.frame, addChild(director.make(), kScreenLayerZ), *mData,
               mSurroundings.controls, mSurroundings.slideState),
      mRender(*this, mSurroundings.rules, *mData, mScreens)
{
    setTag(ui::constants::FIGHTING_TAG);
}

void FightScene::onEnter()
{
    Scene::onEnter();
    director().setFrameInterval(engine::FRAME_RATE);
    if (mData->isReport)
        return playBack();
    mBattle.emplace(*mData, mSurroundings.rules, mRender, mScreens,
                    static_cast<PlaybackHost&>(*this), mSurroundings.driver,
                    std::random_device()());
    mBattle->play();
}

void FightScene::onExit()
{
    Scene::onExit();
    // Comes first because it puts the director's own scheduler back; the time scales reset below
    // would otherwise land on the pause's substitute.
    resumeFight();
    stop();
    mData->clearAwardCallBacks();
    mRender.dispose();
    mScreens.dispose();
    director().setFrameInterval(engine::kScreenFrameInterval);
    director().scheduler()->setTimeScale(1);
    director().scheduler()->setGlobalTimeScale(1);
}

void FightScene::playBack()
{
    // Built once and kept, so a second replay calls play() on the same Player.
    if (!mPlayer)
        mPlayer.emplace(*mData, mSurroundings.rules, mRender, mScreens,
                        static_cast<PlaybackHost&>(*this));
    mPlayer->play();
}

void FightScene::replay()
{
    if (mBattle)
        mBattle->stop();
    mData->isReplay = true;
    mData->isReport = true;
    playBack();
}

void FightScene::resumePlayback()
{
    if (!mPause) {
        // Null during a replay, so an addition that arrives then is ignored.
        if (battle())
            battle()->resume();
        return;
    }
    // The scene's timers belong to the clocks that stand still.
    scheduleOnce([this] { resumePlayback(); }, 0);
}

void FightScene::stop()
{
    if (mBattle)
        mBattle->stop();
    if (mPlayer)
        mPlayer->stop();
}

void FightScene::pauseFight()
{
    // A repeated call keeps the present pause; emplacing anew would replace its clocks, and with
    // them the timers started during the wait.
    if (!mPause)
        mPause.emplace(director(), mSurroundings.frame.net);
    mScreens.showResume();
}

void FightScene::resumeFight()
{
    mScreens.hideResume();
    mPause.reset();
}

void FightScene::playMusic(std::string_view path)
{
    mSurroundings.frame.audioWrapper.playMusic(path, true);
}

void FightScene::showFlowHint(std::string_view textName)
{
    ui::Frame& frame = mSurroundings.frame;
    frame.uiHelper.showFlowHint(frame.strtb.named(textName));
}

void FightScene::delayCall(double seconds, std::function<void()> call)
{
    scheduleOnce(std::move(call), seconds);
}

void FightScene::sendError(const std::string& text)
{
    logError("{}", text);
}

} // namespace battle
