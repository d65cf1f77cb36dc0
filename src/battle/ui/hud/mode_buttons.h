#pragma once

#include "battle/playback/hud.h"
#include "engine/document/owner.h"

namespace battle {

// The in-battle screen's buttons for auto mode, speed, pause and the skips, and the speed itself.
class ModeButtons {
public:
    // The scheduler is the fight's own, which a pause sets aside.
    ModeButtons(const FightData& data, Controls& controls,
                std::shared_ptr<engine::Scheduler> scheduler)
        : mData(data), mControls(controls), mScheduler(std::move(scheduler))
    {
    }

    void bind(engine::Binder& b);
    void refreshButton();

    // Auto mode starts at double speed.
    void setAutoMode(bool autoMode);
    void accelerateBattle(bool enable, std::optional<double> rate = {});

private:
    void chooseMode(bool autoMode);
    void setDouble(bool isDouble);

    const FightData& mData;
    Controls& mControls;
    std::shared_ptr<engine::Scheduler> mScheduler;
    bool mIsAuto = false;
    bool mIsDouble = false;
    engine::Handle<engine::Node> mButtonNode;
    engine::Handle<engine::Control> mBtnAuto, mBtnManual, mBtnNormal, mBtnDouble, mBtnPause,
        mBtnSkipBureau;
};

} // namespace battle
