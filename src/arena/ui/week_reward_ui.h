#pragma once

#include "arena/ui/arena_screen.h"
#include "engine/controls/table_view.h"

namespace arena {

// The gift packs for a week's rank, and the claim of last week's.
class WeekRewardUI : public ArenaScreen {
public:
    explicit WeekRewardUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;
    void fill() override;

protected:
    void onInit() override;
    void onShow(bool visible) override;

private:
    class Tier;

    // The cells run from the lowest band to rank 1.
    const cfg::Row& bandAt(int index) const;
    int getWeekRankIdx() const;
    void initRewardInfo();
    void showTimeLeft(std::int64_t seconds);
    void showClaim(bool isWaiting);
    void onWeekRewardRsp();

    engine::Handle<engine::TableView> mTableView;
    engine::Handle<engine::Node> mLastRewardBack;
    engine::Handle<engine::Sprite> mGiftIcon;
    Label mTxtLastRank, mTxtRewardTime, mTxtGiftName;
    engine::Timer mSchedulId;
};

} // namespace arena
