#pragma once

#include "arena/ui/arena_screen.h"
#include "arena/ui/opponent_row.h"
#include "engine/progress.h"
#include "ui/button_groups.h"
#include "ui/request.h"

namespace arena {

// The arena's main screen: the player's standing, three sections of opponents, and the ways to all
// the other arena screens.
class ArenaUI : public ArenaScreen {
public:
    explicit ArenaUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;
    void onPopBack() override;
    void fill() override;

protected:
    void onInit() override;
    void onShow(bool visible) override;
    void onBackKey() override { onClose(); }
    void exit() override;

private:
    using Button = engine::Handle<engine::Button>;

    void jump();
    void onClose();
    void onRankClick();
    void onRecordClick();

    void onSectionClick(int num);
    void selectSection(int num);
    bool hasList(int num) const { return arena().getFightersList().contains(num); }
    void refreshFighterInfo();
    void onFighterInfoRsp();
    void onFightRsp(const jjc::SJJCFight&);
    void onGridClick(int pos);

    // arena_ui_info.cpp
    void observeInfo();
    void onArenaBaseInfoRsp(const jjc::SJJCBaseInfo& info);
    void onStateUpRsp(const jjc::SPropertyUp& boost);
    void onRefreshFighterRsp(const jjc::SUpdateJJCFighter& refresh);
    void onBuyChallengeRsp(const jjc::SBuyChallenge& bought);
    void onYuanbaoChangeRsp(const role::SYuanbao& balance);
    void initArenaInfo();
    void showBoost(int bought);
    bool knowsPrices() const { return arena().knowsPrices() && !mPurchase.get(); }
    const cfg::Row& getStateUpData(int number) const;
    // Asks for the price that holds now, and again if it has changed by the time of the answer.
    void offerPurchase(int stringId, std::function<int()> priceOf,
                       std::function<void(int)> onConfirm);
    void buy(role::enumEvt event, const auto& request);
    void onBuyCountClick();
    void onRefreshClick();
    void onStateClick();

    // arena_ui_timer.cpp
    void timer();
    void restartRefreshCountdown();
    void countBoostDown(float seconds);
    void countRefreshDown(float seconds);

    engine::Handle<engine::Sprite> mHeadIcon;
    engine::Handle<engine::Progress> mHonourBar;
    engine::Handle<engine::Node> mRoleBack;
    Label mRoleNameText, mTxtRank, mTxtFightingScore, mTxtExp, mTxtMilitaryName, mDiamondsText;
    Label mTxtChallengeNum, mTxtRefreshDiamondNum, mTxtRefreshTime, mTxtStateAdd, mTxtStateTime;
    Button mBtnMilitary, mBtnDayReward, mBtnWeekReward, mBtnRecord, mBtnClose;
    std::array<Button, kSections> mSectionBtns;
    ui::UITab mBtn;
    OpponentRow mOpponents;

    ui::Request<int> mFirstList; // with which the screen opens
    ui::Request<role::enumEvt> mPurchase{mFrame};

    engine::Timer mTimer;
    double mRefreshLeft = 0;
    // Seconds since each countdown was last written.
    double mRefreshGathered = 0;
    double mBoostGathered = 0;
};

} // namespace arena
