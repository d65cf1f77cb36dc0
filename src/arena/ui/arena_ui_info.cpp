// The player's figures on the arena screen, and the three things that diamonds buy there.

#include "arena/logic/readouts.h"
#include "arena/ui/arena_ui.h"
#include "cfg/icon.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

#include <fmt/core.h>

namespace arena {

using role::enumEvt;

namespace {

constexpr int kBoostPrefix = 3201;
constexpr int kNoBoost = 3202;
constexpr int kNoDiamondsForBoost = 5050;
constexpr int kBuyChallenge = 5058;
constexpr int kBoostsUsedUp = 5060;
constexpr int kBuyRefresh = 5061;
constexpr int kNeedsLevel = 9002;
constexpr int kNoDiamonds = 20011;
constexpr int kBuyBoost = 20133;
constexpr int kBoostBought = 40180;

void setRedMark(engine::Node& button, bool isOn)
{
    ui::UIHelper::addOneMarks(button, isOn ? "ui/ccbResources/tupian/point_red1.png" : "");
}

} // namespace

void ArenaUI::observeInfo()
{
    observe<jjc::SJJCBaseInfo>([this](const auto& info) {
        if (isVisible())
            onArenaBaseInfoRsp(info);
    });
    observe(&ArenaUI::onStateUpRsp);
    observe(&ArenaUI::onRefreshFighterRsp);
    observe(&ArenaUI::onBuyChallengeRsp);
    observe(&ArenaUI::onYuanbaoChangeRsp);
    observe<jjc::SResultCode>([this](const auto&) { mPurchase.take(); });
}

void ArenaUI::onArenaBaseInfoRsp(const jjc::SJJCBaseInfo& info)
{
    initArenaInfo();
    setNumber(mTxtRefreshDiamondNum, info.flashPrice);
    showBoost(info.proAddNum);
    if (info.proAddTime <= 0)
        mTxtStateTime->setText(ui::Util::getFormatTimeFromSecs(0));
    setNumber(mTxtChallengeNum, info.challengeNum);
    setRedMark(*mBtnRecord, arena().getIsNewReport());
}

void ArenaUI::onStateUpRsp(const jjc::SPropertyUp& boost)
{
    mPurchase.take();
    if (!isVisible())
        return;
    hint(kBoostBought);
    showBoost(boost.proAddNum);
}

void ArenaUI::onRefreshFighterRsp(const jjc::SUpdateJJCFighter& refresh)
{
    mPurchase.take();
    if (!mView)
        return;
    setNumber(mTxtRefreshDiamondNum, refresh.nextFlashPrice);
    mOpponents.refreshFighter();
}

void ArenaUI::onBuyChallengeRsp(const jjc::SBuyChallenge& bought)
{
    mPurchase.take();
    if (isVisible())
        setNumber(mTxtChallengeNum, bought.challengeNum);
}

void ArenaUI::onYuanbaoChangeRsp(const role::SYuanbao& balance)
{
    if (mView)
        setNumber(mDiamondsText, balance.num);
}

void ArenaUI::initArenaInfo()
{
    mRoleNameText->setText(self().getName());
    setNumber(mTxtRank, self().getRank());
    setNumber(mTxtFightingScore, self().getFightPower());
    setNumber(mDiamondsText, self().getYuanBao());

    const cfg::Row& rank = arena().getMilitaryRank(self().getMilitaryRank());
    const int need = arena().getMilitaryRank(rank.id() + 1).number("needHonor");
    mTxtExp->setText(fmt::format("{}/{}", self().getHonour(), need));
    mHonourBar->setPercent(100.0f * self().getHonour() / std::max(need, 1));
    mBtnMilitary->setBackground(engine::Button::State::Normal, cfg::iconPath(rank));
    mTxtMilitaryName->setText(std::string(rank.text("name")));

    setRedMark(*mBtnDayReward, arena().isShowDayReward());
    setRedMark(*mBtnWeekReward, arena().getIsGetWeekReward());
}

void ArenaUI::showBoost(int bought)
{
    const int share = bought != 0 ? getStateUpData(bought).number("upPct") : 0;
    mTxtStateAdd->setText(share != 0 ? text(kBoostPrefix) + percentText(share) : text(kNoBoost));
}

const cfg::Row& ArenaUI::getStateUpData(int number) const
{
    const cfg::Row* row = boostRow(mFrame.config, number);
    return row ? *row : *mFrame.config["cjjcproup"].rows().back();
}

void ArenaUI::offerPurchase(int stringId, std::function<int()> priceOf,
                            std::function<void(int)> onConfirm)
{
    if (!knowsPrices())
        return hint(text("strPriceUnknown"));
    const int price = priceOf();
    offer(stringId, price, [=, this] {
        if (knowsPrices() && priceOf() == price)
            onConfirm(price);
        else
            offerPurchase(stringId, priceOf, onConfirm);
    });
}

void ArenaUI::buy(enumEvt event, const auto& request)
{
    if (!isAllowed(event))
        return;
    mPurchase.begin(event);
    send(request);
}

void ArenaUI::onBuyCountClick()
{
    const auto priceOf = [this] { return challengePrice(arena().getBuyChallengeNum()); };
    offerPurchase(kBuyChallenge, priceOf, [this](int price) {
        if (self().getYuanBao() < price)
            return hint(kNoDiamonds);
        buy(enumEvt::eArenaBuyFightNum, jjc::CBuyChallenge{});
    });
}

void ArenaUI::onRefreshClick()
{
    const auto priceOf = [this] { return arena().getRefreshPrice(); };
    offerPurchase(kBuyRefresh, priceOf, [this](int price) {
        if (self().getYuanBao() < price)
            return hint(text("strNoDiamond"));
        buy(enumEvt::eArenaFresh, jjc::CUpdateJJCFighter{.num = arena().getSection()});
    });
}

void ArenaUI::onStateClick()
{
    if (self().getLevel() < kBoostLevel)
        return hint(ui::Util::format(text(kNeedsLevel), kBoostLevel));
    const auto priceOf = [this] {
        return getStateUpData(std::min(arena().getStatusUpNum(), kMostBoosts) + 1).number("cost");
    };
    offerPurchase(kBuyBoost, priceOf, [this](int price) {
        if (self().getYuanBao() < price)
            return hint(kNoDiamondsForBoost);
        if (arena().getStatusUpNum() >= kMostBoosts)
            return hint(kBoostsUsedUp);
        buy(enumEvt::eAreanStausUp, jjc::CPropertyUp{});
    });
}

} // namespace arena
