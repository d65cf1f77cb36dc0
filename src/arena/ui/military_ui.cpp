#include "arena/ui/military_ui.h"

#include "arena/logic/readouts.h"
#include "cfg/icon.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace arena {
namespace {

constexpr int kRankRows = 20000;

} // namespace

void MilitaryUI::bind(engine::Binder& b)
{
    b.outlet("mPageIcon", mPageIcon);
    b.outlet("mTxtMilitaryRank", mTxtMilitaryRank);
    b.outlet("mTxtNeedHonour", mTxtNeedHonour);
    b.outlet("mTxtAttr1", mTxtAttr1);
    b.outlet("mTxtAttr2", mTxtAttr2);
    b.outlet("mTxtAttr3", mTxtAttr3);
    b.outlet("mTxtAttr4", mTxtAttr4);
    b.outlet("mTxtPage", mTxtPage);
    b.outlet("mBtnLeftPage", mBtnLeftPage);
    b.outlet("mBtnRightPage", mBtnRightPage);
    b.outlet("mMilitaryIcon", mMilitaryIcon);
    b.outlet("mTxtSelfLevel", mTxtSelfLevel);
    b.outlet("mTxtCurHonour", mTxtCurHonour);
    b.outlet("mTxtWin", mTxtWin);
    b.outlet("mTxtWinRate", mTxtWinRate);
    b.outlet("mTxtNextRank", mTxtNextRank);
    b.outlet("mTxtTopRank", mTxtTopRank);
    b.outlet("mTxtProgress", mTxtProgress);
    b.outlet("mProgressBack", mProgress);
    b.callback("onLeftPageClick", [this] { initMalitaryRankInfo(mPage - 1); });
    b.callback("onRightPageClick", [this] { initMalitaryRankInfo(mPage + 1); });
    b.callback("onClose", [this] { close(); });
}

void MilitaryUI::onInit()
{
    loadView("ccb/pvpjunxian.ccbi");
    initMalitaryRankInfo(1);
}

void MilitaryUI::initMalitaryRankInfo(int page)
{
    const int pages = mFrame.config["cjjcmilitaryrank"].highestId() - kRankRows;
    mPage = std::clamp(page, 1, pages);
    mBtnLeftPage->setEnabled(mPage > 1);
    mBtnRightPage->setEnabled(mPage < pages);
    mTxtPage->setText(fmt::format("{}/{}", mPage, pages));

    const cfg::Row& rank = arena().getMilitaryRank(kRankRows + mPage);
    mPageIcon->setImage(cfg::iconPath(rank));
    mTxtMilitaryRank->setText(std::string(rank.text("name")));
    setNumber(mTxtNeedHonour, rank.number("needHonor"));
    mTxtAttr1->setText("+" + percentText(rank.number("hpAdd")));
    mTxtAttr2->setText(fmt::format("+{}", rank.number("hitAdd")));
    mTxtAttr3->setText(fmt::format("+{}%", rank.number("fbExpAdd")));
    mTxtAttr4->setText(fmt::format("+{}%", rank.number("fbMoneyAdd")));
}

void MilitaryUI::initSelfInfo()
{
    const cfg::Row& rank = arena().getMilitaryRank(self().getMilitaryRank());
    mMilitaryIcon->setImage(cfg::iconPath(rank));
    mTxtSelfLevel->setText(std::string(rank.text("name")));
    setNumber(mTxtCurHonour, self().getHonour());
    setNumber(mTxtWin, arena().getWinNum());
    setNumber(mTxtWinRate, self().getWinRate());

    const cfg::Row& next = arena().getMilitaryRank(rank.id() + 1);
    mTxtNextRank->setVisible(&next != &rank);
    mTxtTopRank->setVisible(&next == &rank);
    const int need = next.number("needHonor");
    mProgress->setPercent(100.0f * self().getHonour() / std::max(need, 1));
    mTxtProgress->setText(ui::Util::grouped(self().getHonour()) + "/" + ui::Util::grouped(need));
}

} // namespace arena
