#include "arena/ui/arena_ui.h"

#include "cfg/enums.h"
#include "engine/director.h"
#include "ui/constants.h"
#include "ui/guide.h"
#include "ui/help_view.h"
#include "ui/ui_helper.h"

#include <fmt/core.h>

namespace arena {

using namespace engine;

namespace {

constexpr int kRankingLevel = 20;
constexpr int kRankingIsLocked = 8005;

// The callbacks that only open a screen.
constexpr std::pair<const char*, const char*> kScreens[] = {{"onMilitaryClick", "militaryUI"},
                                                            {"onVipClick", "vipRightsUI"},
                                                            {"onSkillClick", "skillUI"},
                                                            {"onHeadClick", "roleProfileUI"}};
constexpr std::pair<const char*, const char*> kPopups[] = {{"onWeekClick", "weekRewardUI"},
                                                           {"onFightKingClick", "fightKingUI"},
                                                           {"onGetRewardClick", "dayRewardUI"}};

} // namespace

ArenaUI::ArenaUI(ui::Frame& frame)
    : ArenaScreen(frame, "arenaUI"), mOpponents(frame), mFirstList(frame, [this](int) { jump(); })
{
    frame.center.addGotoFunc(cfg::CAchvType::JJC_FIGHT, [this] { jump(); });
    observeInfo();
    observe<jjc::SJJCFighterInfo>([this](const auto&) { onFighterInfoRsp(); });
    observe(&ArenaUI::onFightRsp);
}

void ArenaUI::bind(Binder& b)
{
    b.outlet("mHeadIcon", mHeadIcon);
    b.outlet("mHonourBar", mHonourBar);
    b.outlet("mRoleBack", mRoleBack);
    b.outlet("mRoleNameText", mRoleNameText);
    b.outlet("mTxtRank", mTxtRank);
    b.outlet("mTxtFightingScore", mTxtFightingScore);
    b.outlet("mTxtExp", mTxtExp);
    b.outlet("mTxtMilitaryName", mTxtMilitaryName);
    b.outlet("mDiamondsText", mDiamondsText);
    b.outlet("mTxtChallengeNum", mTxtChallengeNum);
    b.outlet("mTxtRefreshDiamondNum", mTxtRefreshDiamondNum);
    b.outlet("mTxtRefreshTime", mTxtRefreshTime);
    b.outlet("mTxtStateAdd", mTxtStateAdd);
    b.outlet("mTxtStateTime", mTxtStateTime);
    b.outlet("mBtnMilitary", mBtnMilitary);
    b.outlet("mBtnDayReward", mBtnDayReward);
    b.outlet("mBtnWeekReward", mBtnWeekReward);
    b.outlet("mBtnRecord", mBtnRecord);
    b.outlet("mBtnClose", mBtnClose);
    mOpponents.bind(b);

    for (int num = 1; num <= kSections; ++num) {
        b.outlet(fmt::format("mSection{}Btn", num), mSectionBtns[num - 1]);
        b.callback(fmt::format("onSection{}Click", num), [this, num] { onSectionClick(num); });
    }
    for (const auto& [callback, screen] : kScreens)
        b.callback(callback, [this, screen = screen] { mFrame.center.call(screen, "init"); });
    for (const auto& [callback, popup] : kPopups)
        b.callback(callback, [this, popup = popup] { mFrame.center.call(popup, "popup", true); });
    b.callback("onBuyCountClick", [this] { onBuyCountClick(); });
    b.callback("onRefreshClick", [this] { onRefreshClick(); });
    b.callback("onStateClick", [this] { onStateClick(); });
    b.callback("onRankClick", [this] { onRankClick(); });
    b.callback("onRecordClick", [this] { onRecordClick(); });
    b.callback("onHelp", [this] { mFrame.helpView.show("pvpzhujiemianhelp"); });
    b.callback("onShopClick", [] {}); // the shop has nothing to sell
    b.callback("onClose", [this] { onClose(); });
}

// The timer starts from a list's refresh time, so the screen opens only when there is a list.
void ArenaUI::jump()
{
    if (!self().getComponent<role::ChapterComponent>()->isNormalFubenPassedByFubenId(kOpeningStage))
        return mFrame.guide.guideAlert(kOpeningStage);
    if (hasList(1))
        return init();
    mFirstList.begin(1);
    send(jjc::CJJCFighterInfo{.num = 1});
}

void ArenaUI::onInit()
{
    loadView("ccb/pvpzhujiemian.ccbi");
    if (const cfg::Row* lead = self().getPlayerCfg())
        mHeadIcon->setImage(lead->text("icon"));

    for (const Button& button : mSectionBtns)
        mBtn.addTab(*button);
    mBtn.onClick(*mSectionBtns[arena().getSection() - 1]);

    const auto onTouchEnded = [this](const Touch& touch) {
        if (const auto pos = mOpponents.positionAt(touch.location))
            onGridClick(*pos);
    };
    mRoleBack->setTouchListener(
        {.swallows = false, .began = [](const Touch&) { return true; }, .ended = onTouchEnded});
    // Under a fight the boost's countdown stands still, and the boost does not.
    mRoleBack->setEventHandler([this](NodeEvent event) {
        if (event == NodeEvent::Enter && isVisible())
            send(jjc::CJJCBaseInfo{});
    });
    mOpponents.refreshFighter();
}

void ArenaUI::onShow(bool visible)
{
    mTimer.cancel();
    UIBase::onShow(visible);
    if (!visible)
        return;
    timer();
    arena().forgetPrices();
    fill();
    mFrame.guide.showGuideMsg(ui::constants::guideId::firstEnterArena);
}

void ArenaUI::fill()
{
    if (arena().isNeedFreshFighter() || !hasList(arena().getSection()))
        send(jjc::CJJCFighterInfo{.num = arena().getSection()});
    send(jjc::CJJCBaseInfo{});
}

void ArenaUI::onPopBack()
{
    restartRefreshCountdown();
    if (arena().getIsGuide())
        mFrame.guide.addHand(*mBtnClose);
}

void ArenaUI::exit()
{
    mOpponents.exit();
    mBtn = {};
    mFirstList.take();
}

void ArenaUI::onClose()
{
    arena().setIsGuide();
    close();
}

void ArenaUI::onRankClick()
{
    if (self().getLevel() < kRankingLevel)
        return hint(kRankingIsLocked);
    mFrame.center.call("ranklistUI", "init");
}

void ArenaUI::onRecordClick()
{
    ui::UIHelper::addOneMarks(*mBtnRecord);
    mFrame.center.call("fightRecordUI", "popup", true);
}

void ArenaUI::onSectionClick(int num)
{
    mBtn.onClick(*mSectionBtns[num - 1]);
    if (num != arena().getSection())
        selectSection(num);
}

void ArenaUI::selectSection(int num)
{
    arena().setSection(num);
    if (hasList(num))
        mOpponents.refreshFighter();
    else
        send(role::enumEvt::eArenaFighterInfo, jjc::CJJCFighterInfo{.num = num});
}

void ArenaUI::refreshFighterInfo()
{
    if (arena().isNeedFreshFighter())
        send(jjc::CJJCFighterInfo{.num = arena().getSection()});
}

void ArenaUI::onFighterInfoRsp()
{
    if (mView) {
        mOpponents.refreshFighter();
        restartRefreshCountdown();
    }
    // A slow answer must not open the arena in a fight that the player has begun meanwhile.
    Director& director = mFrame.director;
    if (mFirstList.take() && &director.runningScene() == &director.rootScene())
        init();
}

void ArenaUI::onFightRsp(const jjc::SJJCFight&)
{
    if (!mView)
        return;
    send(jjc::CJJCBaseInfo{});
    mOpponents.refreshFighter();
}

void ArenaUI::onGridClick(int pos)
{
    if (arena().isNeedFreshFighter())
        return alertRefresh([this] { refreshFighterInfo(); });
    const jjc::Opponent* opponent = arena().getFighter(pos);
    if (!opponent || opponent->status == Beaten)
        return;
    arena().setRolePos(pos);
    mFrame.center.call("challengeUI", "popup", true);
}

} // namespace arena
