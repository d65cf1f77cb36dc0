#include "arena/ui/day_reward_ui.h"

#include "arena/ui/tier_cell.h"
#include "engine/text/bitmap_label.h"

namespace arena {

using engine::Handle;

namespace {

constexpr int kClaim = 2025;
constexpr int kClaimed = 2056;

} // namespace

class DayRewardUI::Tier : public TierCell {
public:
    static constexpr std::string_view kDocument = "ccb/pvp_day_cell.ccbi";

    Tier(engine::Director& director, DayRewardUI& screen)
        : TierCell(director, screen.mFrame), mScreen(screen)
    {
    }

    void bind(engine::Binder& b) override
    {
        TierCell::bind(b);
        b.outlet("mBtnClaim", mBtnClaim);
        b.outlet("mTxtClaim", mTxtClaim);
        b.callback("onClaimClick", [this] {
            mScreen.send(role::enumEvt::eArenaReward, jjc::CGetDailyWinReward{.num = index() + 1});
        });
    }

    void tableCellAtIndex() override
    {
        const ArenaComponent& arena = mScreen.arena();
        const int reached = arena.getRewardIdx();
        if (const cfg::Row* row = dayTierOf(mScreen.mFrame.config, index()))
            showTier(row->number("winNum"), row->number("itemId"), index() == reached);
        const bool isReached = index() <= reached;
        const bool isClaimed = isReached && arena.isClaimed(index());
        mBtnClaim->setEnabled(isReached && !isClaimed);
        mTxtClaim->setText(mScreen.text(isClaimed ? kClaimed : kClaim));
        mTxtClaim->setAlpha(mBtnClaim->isEnabled() ? 1 : 0.6f);
    }

private:
    DayRewardUI& mScreen;
    Handle<engine::Button> mBtnClaim;
    Handle<engine::BitmapLabel> mTxtClaim;
};

DayRewardUI::DayRewardUI(ui::Frame& frame) : ArenaScreen(frame, "dayRewardUI")
{
    observe<jjc::SGetDailyWinReward>([this](const auto&) { onDailyRewardRsp(); });
    fillAtBaseInfo();
}

void DayRewardUI::bind(engine::Binder& b)
{
    b.outlet("mRewardBack", mTableView);
    b.outlet("mTxtWinNum", mTxtWinNum);
    b.callback("onClose", [this] { close(); });
}

void DayRewardUI::onInit()
{
    loadView("ccb/pvpjiangli2.ccbi");
    setCells<Tier>(*mTableView, mFrame.documents, *this, [] { return kDayTiers; });
}

void DayRewardUI::onDailyRewardRsp()
{
    hint(text("strGetRewardSuccess"));
    if (mView)
        fill();
    send(jjc::CJJCBaseInfo{});
}

void DayRewardUI::fill()
{
    setNumber(mTxtWinNum, arena().getWinNum());
    mTableView->reloadData();
}

} // namespace arena
