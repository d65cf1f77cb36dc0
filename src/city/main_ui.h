#pragma once

#include "engine/sprite.h"
#include "engine/text/label.h"
#include "ui/ui_base.h"
#include "zarn/role_armature.h"

namespace city {

// "mainUI": the city, which lies under every other screen of the game. By name it also answers
// "onFuBenClick" and "popToMain".
class MainUI : public ui::UIBase {
public:
    explicit MainUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;
    void onPopBack() override;

    // Opens the map where the player's story stands.
    void onFuBenClick();
    // Closes every screen above the city.
    void popToMain();

private:
    void onInit() override;
    void onBackKey() override {}
    void showRole();
    void onArenaClick();
    void onCampClick();
    void onAccountClick();

    int mShownHero = 0;

    engine::Handle<zarn::RoleArmature> mLead;
    engine::Handle<zarn::RoleArmature> mHero;
    engine::Handle<engine::Sprite> mHeadIcon;
    engine::Handle<engine::Label> mTxtName;
    engine::Handle<engine::Label> mTxtLevel;
    engine::Handle<engine::Label> mTxtPower;
    engine::Handle<engine::Label> mTxtEnergy;
    engine::Handle<engine::Label> mTxtMoney;
    engine::Handle<engine::Label> mTxtDiamonds;
    engine::Handle<engine::Node> mBtnAccount;
    engine::Handle<engine::Node> mAchieveMark;
};

} // namespace city
