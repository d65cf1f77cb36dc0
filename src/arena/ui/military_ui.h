#pragma once

#include "arena/ui/arena_screen.h"
#include "engine/progress.h"

namespace arena {

// The military ranks that honour earns, one a page, beside the player's own.
class MilitaryUI : public ArenaScreen {
public:
    explicit MilitaryUI(ui::Frame& frame) : ArenaScreen(frame, "militaryUI") { fillAtBaseInfo(); }

    void bind(engine::Binder& b) override;
    void fill() override { initSelfInfo(); }

protected:
    void onInit() override;

private:
    void initMalitaryRankInfo(int page);
    void initSelfInfo();

    engine::Handle<engine::Sprite> mPageIcon, mMilitaryIcon;
    engine::Handle<engine::Button> mBtnLeftPage, mBtnRightPage;
    engine::Handle<engine::Progress> mProgress;
    Label mTxtMilitaryRank, mTxtNeedHonour, mTxtAttr1, mTxtAttr2, mTxtAttr3, mTxtAttr4, mTxtPage;
    Label mTxtSelfLevel, mTxtCurHonour, mTxtWin, mTxtWinRate, mTxtProgress;
    Label mTxtNextRank, mTxtTopRank; // one of them is shown
    int mPage = 1;
};

} // namespace arena
