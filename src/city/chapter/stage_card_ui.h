#pragma once

#include "city/chapter/chapter_map.h"
#include "city/chapter/stage_fight.h"
#include "engine/text/label.h"
#include "ui/ui_base.h"

namespace city {

// The window of one open stage: who waits there, how strong, what it costs and gives, and the way
// in. It closes when the fight starts.
class StageCardUI : public ui::UIBase {
public:
    StageCardUI(ui::Frame& frame, StageFight& fight);

    void bind(engine::Binder& b) override;

    void open(const MapStage& stage);

private:
    void onInit() override;
    void showMonsters(const cfg::Row& stage, int faceId);
    void showAwards(const cfg::Row& stage);

    StageFight& mFight;
    int mStageId = 0;

    engine::Handle<engine::Label> mTxtTitle;
    engine::Handle<engine::Label> mTxtName;
    engine::Handle<engine::Node> mStars;
    engine::Handle<engine::Node> mMonster;
    engine::Handle<engine::Label> mTxtMonster;
    engine::Handle<engine::Node> mEnemies;
    engine::Handle<engine::Label> mTxtPower;
    engine::Handle<engine::Label> mTxtOwnPower;
    engine::Handle<engine::Label> mTxtMoney;
    engine::Handle<engine::Label> mTxtExp;
    engine::Handle<engine::Node> mDropRow;
    engine::Handle<engine::Node> mDrops;
    engine::Handle<engine::Label> mTxtCost;
};

} // namespace city
