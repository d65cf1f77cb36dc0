#include "battle/ui/hud/mode_buttons.h"

namespace battle {

using namespace engine;

namespace {

constexpr double NORMAL_SPEED = 1.4;
constexpr double FIRST_SPEED = 1.7; // of the guide fight
constexpr double DOUBLE_SPEED = 1.8;

} // namespace

void ModeButtons::bind(Binder& b)
{
    b.outlet("mButtonNode", mButtonNode);
    b.outlet("mBtnAuto", mBtnAuto);
    b.outlet("mBtnManual", mBtnManual);
    b.outlet("mBtnNormal", mBtnNormal);
    b.outlet("mBtnDouble", mBtnDouble);
    b.outlet("mBtnPause", mBtnPause);
    b.outlet("mBtnSkipBureau", mBtnSkipBureau);
    b.callback("onAutoBattle", [this] { chooseMode(true); });
    b.callback("onManualBattle", [this] { chooseMode(false); });
    b.callback("onDoubleBattle", [this] { setDouble(true); });
    b.callback("onNormalBattle", [this] { setDouble(false); });
    b.callback("onPauseBattle", [this] { mControls.pauseBattle(); });
    b.callback("onSkipBureau", [this] { mControls.skipBureau(); });
    b.callback("onSkipBattle", [this] { mControls.skipBattle(); });
}

void ModeButtons::refreshButton()
{
    const bool live = !mData.isReport && !mData.isReplay;
    mBtnAuto->setVisible(live && !mIsAuto);
    mBtnManual->setVisible(live && mIsAuto);
    mBtnNormal->setVisible(mIsDouble);
    mBtnDouble->setVisible(!mIsDouble);
    mBtnNormal->setEnabled(!live || mIsAuto);
    mBtnDouble->setEnabled(!live || mIsAuto);
    mBtnPause->setVisible(false);
    mBtnSkipBureau->setVisible(mData.isReplay ||
                               (!live && mData.fightType != fight::FIGHT_TYPE_WORDL_JJC));
    mButtonNode->setVisible(!mData.isGuide);
}

void ModeButtons::setAutoMode(bool autoMode)
{
    mIsAuto = autoMode;
    setDouble(autoMode);
}

void ModeButtons::accelerateBattle(bool enable, std::optional<double> rate)
{
    const double normal = mData.isGuide ? FIRST_SPEED : NORMAL_SPEED;
    mScheduler->setGlobalTimeScale(rate.value_or(enable ? DOUBLE_SPEED : normal));
}

void ModeButtons::chooseMode(bool autoMode)
{
    setAutoMode(autoMode);
    mControls.setAutoMode(autoMode);
}

void ModeButtons::setDouble(bool isDouble)
{
    mIsDouble = isDouble;
    refreshButton();
    accelerateBattle(isDouble);
}

} // namespace battle
