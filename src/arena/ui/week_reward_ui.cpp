#include "arena/ui/week_reward_ui.h"

#include "arena/logic/readouts.h"
#include "arena/rules/rules.h"
#include "arena/ui/tier_cell.h"
#include "cfg/icon.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace arena {

using engine::Handle;

namespace {

auto bandsOf(const cfg::Config& config)
{
    return std::span(config["cjjcweekrankreward"].rows());
}

} // namespace

class WeekRewardUI::Tier : public TierCell {
public:
    static constexpr std::string_view kDocument = "ccb/pvp_week_cell.ccbi";

    Tier(engine::Director& director, WeekRewardUI& screen)
        : TierCell(director, screen.mFrame), mScreen(screen)
    {
    }

    void bind(engine::Binder& b) override
    {
        TierCell::bind(b);
        b.outlet("mTxtOwnRank", mTxtOwnRank);
    }

    void tableCellAtIndex() override
    {
        const cfg::Row& band = mScreen.bandAt(index());
        showTier(band.number("rankMax"), band.number("itemId"),
                 index() == mScreen.getWeekRankIdx());
        setNumber(mTxtOwnRank, mScreen.self().getRank());
    }

private:
    WeekRewardUI& mScreen;
    Handle<engine::Label> mTxtOwnRank;
};

WeekRewardUI::WeekRewardUI(ui::Frame& frame) : ArenaScreen(frame, "weekRewardUI")
{
    observe<jjc::SGetWeeklyReward>([this](const auto&) { onWeekRewardRsp(); });
    fillAtBaseInfo();
}

void WeekRewardUI::bind(engine::Binder& b)
{
    b.outlet("mRewardBack", mTableView);
    b.outlet("mLastRewardBack", mLastRewardBack);
    b.outlet("mGiftIcon", mGiftIcon);
    b.outlet("mTxtLastRank", mTxtLastRank);
    b.outlet("mTxtRewardTime", mTxtRewardTime);
    b.outlet("mTxtGiftName", mTxtGiftName);
    b.callback("onGetRewardClick",
               [this] { send(role::enumEvt::eArenaWeedReward, jjc::CGetWeeklyReward{}); });
    b.callback("onClose", [this] { close(); });
}

void WeekRewardUI::onInit()
{
    loadView("ccb/pvpjiangli1.ccbi");
    setCells<Tier>(*mTableView, mFrame.documents, *this,
                   [this] { return int(bandsOf(mFrame.config).size()); });
}

void WeekRewardUI::onShow(bool visible)
{
    mSchedulId.cancel();
    ArenaScreen::onShow(visible);
    if (visible)
        mTableView->scrollToIndex(std::max(0, getWeekRankIdx() - 1));
}

void WeekRewardUI::fill()
{
    initRewardInfo();
    mTableView->reloadData();
    showClaim(arena().getIsGetWeekReward());
}

const cfg::Row& WeekRewardUI::bandAt(int index) const
{
    return *bandsOf(mFrame.config).rbegin()[index];
}

int WeekRewardUI::getWeekRankIdx() const
{
    return bandAt(0).id() - weekBandOf(mFrame.config, self().getRank())->id();
}

void WeekRewardUI::initRewardInfo()
{
    setNumber(mTxtLastRank, arena().getWeekRank());
    const auto timeLeft = [this] { return secondsToSettlement(self().getServerTime(true)); };
    auto tick = [this, timeLeft, left = timeLeft()](float) mutable {
        if (--left <= 0)
            left = timeLeft(); // of the next week, once this one is over
        if (left > 0)
            showTimeLeft(left);
    };
    mSchedulId.cancel();
    mSchedulId = mView->schedule(tick, 1);
}

void WeekRewardUI::showTimeLeft(std::int64_t seconds)
{
    mTxtRewardTime->setText(fmt::format("{:02}{}{:02}{}{:02}{}{:02}", seconds / 86400,
                                        text("strDay"), seconds / 3600 % 24, text("strHour"),
                                        seconds / 60 % 60, text("strMinute"), seconds % 60));
}

// The pack that waits is that of last week's rank, wherever the player stands now.
void WeekRewardUI::showClaim(bool isWaiting)
{
    mTableView->setVisible(!isWaiting);
    mLastRewardBack->setVisible(isWaiting);
    const int pack = weekBandOf(mFrame.config, arena().getWeekRank())->number("itemId");
    if (const cfg::Row* gift = isWaiting ? mFrame.util.findItemDataById(pack) : nullptr) {
        mGiftIcon->setImage(cfg::iconPath(*gift));
        mTxtGiftName->setText(std::string(gift->text("name")));
    }
}

void WeekRewardUI::onWeekRewardRsp()
{
    send(jjc::CJJCBaseInfo{});
    hint(text("strGetRewardSuccess"));
    if (mView)
        showClaim(false);
}

} // namespace arena
