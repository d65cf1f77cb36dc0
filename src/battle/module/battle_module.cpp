/*
 * Puts battles on the screen and takes them off again. A report goes straight to a loading scene,
 * a live fight first to the connection; once loading is done, the fight scene takes the loading
 * scene's place. Buttons and the driver's calls look up the running scene each time instead of
 * keeping a pointer, and do nothing when no fight is there. The cleanup of a scene leads to
 * afterScene(), which lets the driver go and frees the assets when no battle scene follows. A
 * pause has to be lifted before the scene changes, which loading() and closeBattle() see to.
 */
#include "battle/module/battle_module.h"

#include "battle/module/fight_scene.h"
#include "battle/module/loading_scene.h"
#include "engine/director.h"
#include "net/net.h"
#include "role/client_role.h"
#include "role/world.h"
#include "ui/alert.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

#include <utility>

namespace battle {
namespace {

constexpr int kFightCannotGoOn = 460;
constexpr int kAfterTheNetwork = 1; // a priority among the timers of the wall clock

} // namespace

BattleModule::BattleModule(ui::Frame& frame)
    : mFrame(frame),
      mConnection(frame.config, frame.net, frame.world, std::string(ui::constants::Musics::battle))
{
}

void BattleModule::init()
{
    net::Net& net = mFrame.net;
    net.registerProtoHandler(this, &BattleModule::onRecvStartFight);
    net.registerProtoHandler(this, &BattleModule::onRecvStartFightReport);
    net.registerProtoHandler(this, &BattleModule::onRecvInvalidFubenReport);
    net.registerProtoHandler(this, &BattleModule::onRecvInvalidFightReport);
    net.addObserver<role::SLevelUp>([this](const role::SLevelUp& up) { onLevelUp(up); });
    net.addObserver<task::STaskChange>(
        [this](const task::STaskChange& change) { onTaskChange(change); });

    mFrame.world.setPlayBattle([this](fight::ReportId uuid) { playBattle(uuid); });
    mFrame.world.addLeaveObserver([this] { onExit(); });
    // On the wall clock, so the connection is looked after during a pause too.
    mFrame.director.realTime().schedule([this](float) { update(); }, 0, nullptr, kAfterTheNetwork);
}

void BattleModule::update()
{
    // The server does not send the rest, so there is nothing to wait for.
    if (mConnection.update())
        closeBattle();
    // A report that was announced on a lost connection never starts.
    if (!mFrame.net.hasRole())
        mIsFightReport = false;
}

void BattleModule::onRecvStartFight(const fight::SStartFight& message)
{
    // The exchange stands first so that every start message uses up the report flag; behind
    // isManualFight it would survive a start that is not manual and turn the next live fight into
    // a report.
    const bool isLive = !std::exchange(mIsFightReport, false) && message.isManualFight;
    mListenLevelUp = isLive;
    mProgress = {.listenTaskChange = isLive};
    if (isLive)
        mConnection.startFight(message, *this);
    else
        loading(mConnection.startReport(message));
}

void BattleModule::onRecvStartFightReport(const fight::SStartFightReport&)
{
    mIsFightReport = true;
}

void BattleModule::onRecvInvalidFubenReport(const fight::SInvalidFubenReport&)
{
    mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strInvalidFubenReport"));
}

void BattleModule::onRecvInvalidFightReport(const fight::SInvalidFightReport&)
{
    mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strInvalidFightReport"));
}

void BattleModule::playBattle(fight::ReportId uuid)
{
    const std::shared_ptr<FightData> cached = mConnection.report().cached(uuid);
    if (!cached)
        return mFrame.net.sendProtocol(fight::CFightReport{.uuid = uuid});
    // Forgets what an earlier live fight has gathered.
    mProgress = {};
    loading(cached);
}

void BattleModule::onLevelUp(const role::SLevelUp& message)
{
    // Just the first level-up after a live start is kept, since the exchange ends the listening.
    if (std::exchange(mListenLevelUp, false))
        mProgress.lastLevelUp = message;
}

void BattleModule::onTaskChange(const task::STaskChange& message)
{
    for (const task::TaskInfo& task : message.taskInfo)
        if (mProgress.listenTaskChange && task.finished)
            mProgress.taskFinished.push_back(task.taskId);
}

void BattleModule::onExit()
{
    mAlerted = mIsFightReport = mListenLevelUp = false;
    mProgress = {};
    resumeBattle();
    mConnection.driver().leaveFight();
}

// Scenes

void BattleModule::loading(const std::shared_ptr<FightData>& data)
{
    // The new scene must not be made on the clocks of a pause; an alert goes with the old scene.
    resumeBattle();
    mAlerted = false;
    // The callback's copy of `data` keeps the fight's data alive until the fight scene takes over.
    auto scene = mFrame.director.make<LoadingScene>(
        mConnection.rules(), data,
        LoadingScene::Outcomes{.ready = [this, data] { showFight(data); },
                               .gaveUp = [this] { closeBattle(); }});
    show(std::move(scene), data);
}

void BattleModule::showFight(const std::shared_ptr<FightData>& data)
{
    const FightScene::Surroundings surroundings{.frame = mFrame,
                                                .rules = mConnection.rules(),
                                                .driver = mConnection.driver(),
                                                .controls = *this,
                                                .slideState = mSlideState,
                                                .alertBattle = [this] { alertBattle(); }};
    show(mFrame.director.make<FightScene>(surroundings, data), data);
}

// The battle never has more than one scene on the stack.
void BattleModule::show(std::unique_ptr<engine::Scene> scene,
                        const std::shared_ptr<FightData>& data)
{
    scene->setEventHandler([this](engine::NodeEvent event) {
        if (event == engine::NodeEvent::Cleanup)
            afterScene();
    });
    if (hasBattleScene())
        mFrame.director.replaceScene(std::move(scene));
    else
        mFrame.director.pushScene(std::move(scene));
    // A live fight that moves from loading to fighting shows the driver's own data, so the driver
    // stays. With other data it has no part in the new scene and leaves its fight.
    if (data != mConnection.driver().data())
        mConnection.driver().leaveFight();
}

void BattleModule::afterScene()
{
    // A battle scene that was replaced is cleaned up too. With its successor running the battle
    // goes on, so the driver and the assets must stay.
    if (hasBattleScene())
        return;
    mConnection.driver().leaveFight();
    if (mFrame.clientRole.isInGame())
        mFrame.audioWrapper.playMusic(ui::constants::Musics::city, true);
    // Now, to make room for the screens below; and again, since the scene's nodes hold their
    // pictures until the end of this frame.
    releaseFightAssets(mFrame.director);
    mFrame.director.realTime().scheduleOnce(
        [this] {
            // A new battle may have begun by then, and its assets must not go.
            if (!hasBattleScene())
                releaseFightAssets(mFrame.director);
        },
        0);
}

bool BattleModule::hasBattleScene() const
{
    return fightScene() || loadingScene();
}

FightScene* BattleModule::fightScene() const
{
    // Null whenever another kind of scene is running, a loading scene included.
    return dynamic_cast<FightScene*>(&mFrame.director.runningScene());
}

LoadingScene* BattleModule::loadingScene() const
{
    return dynamic_cast<LoadingScene*>(&mFrame.director.runningScene());
}

void BattleModule::closeBattle()
{
    // Comes before the pop, because the pause can be lifted only through the running fight scene.
    resumeBattle();
    if (hasBattleScene())
        mFrame.director.popScene();
}

void BattleModule::delayCallUI(std::string name, std::string method, double delay)
{
    closeBattle();
    // The names are copied into the callback, since the arguments are gone when it runs.
    mFrame.director.scheduler()->scheduleOnce(
        [this, name, method] {
            mFrame.center.call("mainUI", "popToMain");
            mFrame.center.call(name, method);
        },
        delay);
}

void BattleModule::alertBattle()
{
    // One alert at a time. The flag falls only in loading() or onExit(), so a second call in the
    // same battle changes nothing.
    if (std::exchange(mAlerted, true))
        return;
    if (FightScene* scene = fightScene())
        scene->stop();
    if (LoadingScene* scene = loadingScene())
        scene->stop();
    mFrame.alert.create(kFightCannotGoOn)
        .withOneButton([this] {
            closeBattle();
            // Put off to a later turn of the timers, so that closeBattle() and the alert's own
            // callback are done first.
            mFrame.director.realTime().scheduleOnce([this] { mFrame.world.returnToServerSelect(); },
                                                    0);
        })
        .show();
}

// The buttons of the battle's screens

// Null during a pause too: an animation made on the pause's clocks would freeze for good after it.
FightScene* BattleModule::movingScene() const
{
    FightScene* scene = fightScene();
    return scene && !scene->isFightPaused() ? scene : nullptr;
}

void BattleModule::onClickManualSkillIcon(Id skillId)
{
    // movingScene() shuts out clicks during a pause, and liveBattle() those in a scene without a
    // battle. After both tests fightScene() cannot be null.
    if (movingScene() && liveBattle())
        mConnection.driver().onClickManualSkillIcon(skillId, fightScene()->markTimer());
}

void BattleModule::onClickUniqueSkillIcon(Id skillId)
{
    if (movingScene() && liveBattle())
        mConnection.driver().onClickUniqueSkillIcon(skillId, fightScene()->markTimer());
}

void BattleModule::skipBureau()
{
    if (FightScene* scene = movingScene(); scene && scene->player())
        scene->player()->skipBureau();
}

void BattleModule::skipBattle()
{
    if (FightScene* scene = movingScene(); scene && scene->player())
        scene->player()->skipBattle();
}

void BattleModule::pauseBattle()
{
    if (FightScene* scene = fightScene())
        scene->pauseFight();
}

void BattleModule::resumeBattle()
{
    // Not movingScene(), which is null during a pause and would leave nothing to resume.
    if (FightScene* scene = fightScene())
        scene->resumeFight();
}

void BattleModule::replayBattle()
{
    if (FightScene* scene = movingScene())
        scene->replay();
}

// The driver's calls. Under the loading scene there is no playback yet to pass them on to.

Battle* BattleModule::liveBattle() const
{
    FightScene* scene = fightScene();
    return scene ? scene->battle() : nullptr;
}

void BattleModule::resume()
{
    // A fight scene without a battle is left alone here.
    if (liveBattle())
        fightScene()->resumePlayback();
}

void BattleModule::playManualSkill(EventEntry& entry)
{
    if (Battle* battle = liveBattle())
        battle->playManualSkill(entry);
}

void BattleModule::playSuperSkill(EventEntry& entry)
{
    if (Battle* battle = liveBattle())
        battle->playSuperSkill(entry);
}

int BattleModule::currentBureauNum() const
{
    const Battle* battle = liveBattle();
    // -1 tells the caller that no battle is on the screen.
    return battle ? battle->currentBureauNum() : -1;
}

} // namespace battle
