/*
 * Runs the achievement screen: the title with its points and gift, the tabs, and the list of the
 * current tab. The lists, the current tab and the title's id live in AchieveComponent, which is up
 * to date before the observers here run. Opening the screen asks for the title and for a list that
 * is not there yet, and the replies redraw their parts. A claim changes nothing locally: its reply
 * makes the screen ask for the lists and points again. The points and the unreached gift are kept
 * here between title messages.
 */
#include "achievement/ui/achieve_ui.h"

#include "achievement/ui/achieve_cell.h"
#include "cfg/enums.h"
#include "net/net.h"
#include "role/client_role.h"
#include "role/world.h"
#include "ui/constants.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

namespace achievement {

using namespace engine;
namespace ShowType = cfg::CAchvShowType;

namespace {

constexpr int kAdvanceText = 2025;
constexpr int kTooFewPointsText = 6100;
constexpr int kGiftReceivedText = 40118;
constexpr int kBagFullText = 40175;
// Finds the row again in a cell that the table reuses.
constexpr int kRowTag = 1;

} // namespace

AchieveUI::AchieveUI(ui::Frame& frame) : UIBase(frame, "achieveUI")
{
    // The message type is deduced from the observer's parameter, so a method can't be registered
    // for the wrong message.
    const auto observe = [this]<class Message>(void (AchieveUI::*observer)(const Message&)) {
        mFrame.center.addObserver<Message>(std::bind_front(observer, this), *this);
    };
    observe(&AchieveUI::onAchieveTitleRsp);
    observe(&AchieveUI::onAchieveInfoRsp);
    observe(&AchieveUI::onGetAchieveRewardRsp);
    observe(&AchieveUI::onAchieveResultCodeRsp);
    observe(&AchieveUI::onAchieveTitleRewardRsp);
    observe(&AchieveUI::onTitleUpRsp);
    frame.center.registerOperation("isHaveAchieveFinish", *this,
                                   [this] { return component().isHaveAchieveFinish(); });
    frame.center.registerOperation("isRewardWaiting", *this,
                                   [this] { return component().isRewardWaiting(); });
    // These figures belong to the role that leaves, and must not show up for the next one.
    frame.world.addLeaveObserver([this] {
        mGift.reset();
        mPoints = 0;
    });
}

AchieveComponent& AchieveUI::component() const
{
    return mFrame.clientRole.getSelf().ensureComponent<AchieveComponent>(mFrame.config);
}

void AchieveUI::bind(Binder& b)
{
    b.outlet("mHeadIcon", mHeadIcon);
    b.outlet("mProgress", mProgress);
    b.outlet("mTxtAchieveNum", mTxtAchieveNum);
    b.outlet("mTxtAchieveName", mTxtAchieveName);
    b.outlet("mTxtAchieveDec", mTxtAchieveDec);
    b.outlet("mTxtProgress", mTxtProgress);
    b.outlet("mBtnAdvance", mBtnAdvance);
    b.outlet("mBtnGift", mBtnGift);
    b.outlet("mBtnNode", mBtnNode);
    b.outlet("mTableView", mTableView);
    b.callback("onClose", [this] { close(); });
    b.callback("onGrowClick", [this] { changeAchieveType(ShowType::GrowUp); });
    // Not equipment, heroes or friends: these open the interactive, collection and special tabs.
    b.callback("onEquipClick", [this] { changeAchieveType(ShowType::Interactive); });
    b.callback("onCoatClick", [this] { changeAchieveType(ShowType::Collection); });
    b.callback("onFriendClick", [this] { changeAchieveType(ShowType::SPECIAL); });
    b.callback("onGiftClick", [this] { onGiftClick(); });
    b.callback("onAdvanceClick", [this] { onAdvanceClick(); });
}

void AchieveUI::onInit()
{
    Node& view = loadView("ccb/chengjiu.ccbi", {.z = ui::constants::ZOrder::achieve});
    // Accepting the touch at its start lets its end arrive here, where one outside the view hides
    // the screen.
    view.setTouchListener({.began = [](const Touch&) { return true; },
                           .ended =
                               [this](const Touch& touch) {
                                   if (!mView->containsWorldPoint(touch.location))
                                       popup(false);
                               }});
    if (const cfg::Row* lead = mFrame.clientRole.getSelf().getPlayerCfg())
        mHeadIcon->setImage(lead->text("icon"));
    // Stays off until the title's reply tells whether the gift was taken.
    mBtnGift->setEnabled(false);

    // Buttons of an earlier view must not stay in the group when the view is loaded again.
    mBtn = {};
    // The layout tags each tab button with its show type. A type without a button is passed over.
    for (const int showType : ShowType::kAll)
        if (auto* tab = mBtnNode->childByTag<Button>(showType))
            mBtn.addBtn(*tab);
    // The handlers look the entries up at each call, so reloadData() is enough after the list or
    // the current tab has changed.
    mTableView->setHandlers({
        .numberOfCells = [this](TableView&) { return static_cast<int>(entries().size()); },
        .cellSizeForIndex = [](TableView&, int) { return AchieveCell::kSize; },
        .cellAtIndex = [this](TableView&, TableCell& cell) { fillCell(cell); },
    });
}

void AchieveUI::onShow(bool visible)
{
    if (visible) {
        // A list that was asked for before the last closing may have come after it.
        component().removeAchieveList();
        open();
        component().setNewAchieveFinishFlag(false);
    } else {
        // With the lists gone, the next opening asks the server again. The counts remain for the
        // marks on the tabs.
        component().removeAchieveList();
        closeView();
    }
}

// This way leaves `isHaveAchieveFinish` as it is, and never gives up the view.
void AchieveUI::onPopup(const ui::Arguments& arguments)
{
    if (arguments[0].flag())
        return open();
    component().removeAchieveList();
    mView->setVisible(false);
}

void AchieveUI::open()
{
    // Set before fill(), which takes the tab from the component. A reply may have left another tab
    // current.
    component().setCurType(ShowType::GrowUp);
    fill();
    openView();
}

void AchieveUI::fill()
{
    mFrame.net.sendProtocol(CAchvTitle{});
    changeAchieveType(component().getCurType());
    // Drawn from the counts of earlier lists, without waiting for the replies.
    for (const int showType : ShowType::kAll)
        markTab(showType);
}

void AchieveUI::changeAchieveType(int showType)
{
    if (const Node* tab = mBtnNode->childByTag(showType))
        mBtn.changeSelectedStatus(*tab);
    component().setCurType(showType);
    // A tab chosen again while its list is stored sends no request. After a claim the list is
    // asked for explicitly.
    if (!component().getAchieveList(showType))
        mFrame.net.sendProtocol(CAchvInfo{.showType = showType});
    // Needed in both cases: it draws a stored list at once, or clears the former tab's rows until
    // the reply comes.
    mTableView->reloadData();
    mTableView->scrollToIndex(0);
}

void AchieveUI::markTab(int showType)
{
    if (Node* tab = mBtnNode->childByTag(showType))
        ui::UIHelper::addNoticeMark(*tab, component().getFinishRewardNum(showType));
}

std::span<const Entry> AchieveUI::entries() const
{
    // The span points into the component's vector, so it must not be kept across a new list or a
    // removal. Callers here fetch it anew.
    const auto* list = component().getAchieveList(component().getCurType());
    return list ? std::span(*list) : std::span<const Entry>();
}

void AchieveUI::fillCell(TableCell& cell)
{
    auto* row = cell.childByTag<AchieveCell>(kRowTag);
    if (!row) {
        // Captures the cell and not its index, because the cell stands for another entry after
        // scrolling. The index is read at the click.
        row = &cell.add<AchieveCell>(mFrame, [this, &cell] { onClaimClick(cell.index()); });
        row->setTag(kRowTag);
    }
    // A list that was flung glides on after the screen has closed and dropped its entries.
    if (cell.index() < std::ssize(entries()))
        row->show(entries()[cell.index()]);
}

void AchieveUI::onClaimClick(int index)
{
    // The list may have been dropped or replaced since the row was drawn, so the index is checked
    // again.
    if (index < std::ssize(entries()))
        mFrame.net.sendProtocol(CGetAchvReward{.achvId = entries()[index].achvId});
}

void AchieveUI::initAchieveTitleInfo(int titleId, int points)
{
    const cfg::Row& title = component().getAchieveTitle(titleId);
    const int goal = title.number("point");
    const bool isReached = points >= goal;
    const auto& items = *mFrame.clientRole.getSelf().getComponent<role::ItemComponent>();
    mPoints = points;
    // An empty mGift is what lets the two buttons send requests. With 80 points and a goal of 100
    // the gift is kept and a click shows it; at 100 it is empty and a click claims or advances.
    mGift = isReached ? std::nullopt : items.visualNew(title.number("giftId"));

    mTxtAchieveNum->setText(ui::Util::grouped(points));
    mTxtAchieveName->setText(std::string(title.text("name")));
    mTxtAchieveDec->setText(std::string(title.text("tips")));
    // The float factor comes first, so 30 of 80 gives 37.5 and not a truncated number.
    mProgress->setPercent(100.0f * points / goal);
    mTxtProgress->setText(ui::Util::grouped(points) + "/" + ui::Util::grouped(goal));
    mBtnAdvance->setTitle(mFrame.strtb.localstring(isReached ? kAdvanceText : kTooFewPointsText));
    mBtnAdvance->setSelected(isReached);
}

void AchieveUI::onAdvanceClick()
{
    // Below the goal the click just shows the gift. Otherwise the role's event has to return 0
    // before a request is sent.
    if (mGift) {
        mFrame.center.call("tipUI", "popup", *mGift);
    } else if (mFrame.clientRole.raiseEvent(role::enumEvt::eAchieveLevelUp) == 0) {
        const int titleId = component().getTitleId();
        // No title follows the highest one, so the button claims its gift instead of advancing.
        if (titleId == mFrame.config["cachvtitle"].highestId())
            mFrame.net.sendProtocol(CGetTitleReward{.titleId = titleId});
        else
            mFrame.net.sendProtocol(CTitleUp{});
    }
}

void AchieveUI::onGiftClick()
{
    if (mGift)
        mFrame.center.call("tipUI", "popup", *mGift);
    else if (mFrame.clientRole.raiseEvent(role::enumEvt::eAchieveGetGift) == 0)
        mFrame.net.sendProtocol(CGetTitleReward{.titleId = component().getTitleId()});
}

void AchieveUI::onAchieveTitleRsp(const SAchvTitle& message)
{
    // The reply can come while no view is loaded, and then there are no labels or buttons to write
    // to. The component has stored the title's id anyway.
    if (!mView)
        return;
    initAchieveTitleInfo(message.titleId, message.allAchv);
    mBtnGift->setEnabled(!message.getReward);
    // The last title has nothing left to give once its gift is taken.
    mBtnAdvance->setEnabled(!message.getReward ||
                            message.titleId != mFrame.config["cachvtitle"].highestId());
}

void AchieveUI::onAchieveInfoRsp(const SAchvInfo&)
{
    if (!isVisible())
        return;
    // The current tab is the one this reply is for, as AchieveModule has just set it. So the mark
    // and the rows below belong together.
    markTab(component().getCurType());
    mTableView->reloadData();
}

void AchieveUI::onGetAchieveRewardRsp(const SGetAchvReward& message)
{
    // Another tab may have been chosen since the claim. Its list comes last, and so stays shown.
    const int shown = component().getCurType();
    const cfg::Row* claimed = mFrame.config["cachievement"].row(message.achvId);
    // A claim on tab 2 followed by a change to tab 3 asks for 2 and then 3. The first reply makes
    // 2 current for a moment, and the second returns to 3. An unknown achievement refreshes just
    // the shown tab.
    if (claimed && claimed->number("showType") != shown)
        mFrame.net.sendProtocol(CAchvInfo{.showType = claimed->number("showType")});
    mFrame.net.sendProtocol(CAchvInfo{.showType = shown});
    mFrame.net.sendProtocol(CAchvTitle{});
    mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strGetRewardSuccess"));
}

void AchieveUI::onAchieveResultCodeRsp(const SResultCode& message)
{
    // Other refusals show no hint; AchieveModule logs them.
    if (message.result == PKG_FULL)
        mFrame.uiHelper.showFlowHint(kBagFullText);
}

void AchieveUI::onAchieveTitleRewardRsp(const SGetTitleReward&)
{
    // Without a view there is no button to switch off, but the hint is shown all the same.
    if (mView)
        mBtnGift->setEnabled(false);
    mFrame.uiHelper.showFlowHint(kGiftReceivedText);
}

void AchieveUI::onTitleUpRsp(const STitleUp& message)
{
    if (mView)
        initAchieveTitleInfo(message.newTitleId, mPoints);
}

} // namespace achievement
