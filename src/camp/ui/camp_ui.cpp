/*
 * Runs the lobby, which lists rooms to join and gives way to the room screen once the player is in
 * one. Showing it selects a tab, which asks the server for that tab's list; the answers reach the
 * observers, which reload the table from the component. The table's handlers, the request and the
 * notice about missing rooms all go by mType. Joining only sends a request: the lobby closes when
 * an SCurrentRoom with an end time comes.
 */
#include "camp/ui/camp_ui.h"

#include "base/log.h"
#include "camp/rules/rules.h"
#include "camp/ui/room_row.h"
#include "cfg/enums.h"
#include "net/net.h"
#include "ui/alert.h"
#include "ui/constants.h"
#include "ui/guide.h"
#include "ui/help_view.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

namespace camp {

using namespace engine;

namespace {

constexpr Size kTable{720, 355};
constexpr Vec2 kTableCorner{7, 7};

} // namespace

CampUI::CampUI(ui::Frame& frame) : CampScreen(frame, "campUI")
{
    ui::UICenter& center = frame.center;
    center.addGotoFunc(cfg::CAchvType::CAMP, [this] { jump(); });
    center.addBuildingFunc(ui::constants::Buildings::camp, [this] { jump(); });
    center.addObserver<SRoomList>([this](const auto&) { onListRsp(); }, *this);
    center.addObserver<SFriendRoomList>([this](const auto&) { onListRsp(); }, *this);
    center.addObserver<SCurrentRoom>([this](const auto& room) { onCurrentRoomRsp(room); }, *this);
}

void CampUI::bind(Binder& b)
{
    b.outlet("mTableViewBack", mTableViewBack);
    b.outlet("mTxtNoRooms", mTxtNoRooms);
    b.outlet("mBtnWaitingRooms", mBtnWaitingRooms);
    b.outlet("mBtnFriendsRooms", mBtnFriendsRooms);
    b.callback("onClose", [this] { close(); });
    b.callback("onBtnCreateRoom", [this] { mFrame.center.call("campCreateUI", "popup", true); });
    b.callback("onBtnRefresh", [this] { requestList(); });
    b.callback("onBtnWaitingRooms", [this] { select(eAPPLY); });
    b.callback("onBtnFriendsRooms", [this] { select(eFRIEND); });
    b.callback("onHelp", [this] { mFrame.helpView.show("xlyzhujiemianhelp"); });
}

void CampUI::jump()
{
    const auto& chapters = *mFrame.clientRole.getSelf().getComponent<role::ChapterComponent>();
    // Until the opening stage is passed, the player is alerted to it and the lobby does not open.
    if (!chapters.isNormalFubenPassedByFubenId(kOpeningStage))
        return mFrame.guide.guideAlert(kOpeningStage);
    // A player already in a room asks for it again. The lobby opens all the same, and an
    // SCurrentRoom that comes then replaces it.
    if (component().isTraining())
        mFrame.net.sendProtocol(CEnterRoom{.roleId = component().getCurrentRoom()});
    init();
}

void CampUI::onInit()
{
    loadView("ccb/xlyzhujiemian.ccbi");
    mType = eAPPLY;
    mCampTable = mTableViewBack->add<TableView>(kTable);
    mCampTable->setName("rooms");
    mCampTable->setAnchor({0, 0});
    mCampTable->setPosition(kTableCorner);
    // The handlers look at mType when they run, so a change of tab needs a reload but no new
    // handlers.
    mCampTable->setHandlers({
        .numberOfCells =
            [this](TableView&) {
                return mType == eAPPLY ? component().getEnterRoomCount()
                                       : component().getFriendRoomCount();
            },
        .cellSizeForIndex = [](TableView&, int) { return kRoomRow; },
        .cellAtIndex = [this](TableView&, TableCell& cell) { fillCell(cell); },
        .cellRefresh = [this](TableView&, TableCell& cell) { refreshCell(cell); },
    });
}

void CampUI::onShow(bool visible)
{
    // Cancelled on showing as well as on hiding, so no tick works on a hidden table. The next list
    // answer starts it again.
    mSchedulId.cancel();
    UIBase::onShow(visible);
    if (!visible)
        return;
    select(mType);
    mFrame.guide.showGuideMsg(ui::constants::guideId::firstEnterCamp);
}

void CampUI::select(enumProtoType type)
{
    mType = type;
    mBtnWaitingRooms->setSelected(type == eAPPLY);
    mBtnFriendsRooms->setSelected(type == eFRIEND);
    // Whether rooms are missing is known only from the answer, so onListRsp decides it.
    mTxtNoRooms->setVisible(false);
    // Until the answer comes, no row of the other list may stand under this tab.
    mCampTable->reloadData();
    requestList();
}

void CampUI::requestList()
{
    if (mType == eAPPLY)
        mFrame.net.sendProtocol(CRoomList{.num = kMostListedRooms});
    else
        mFrame.net.sendProtocol(CFriendRoomList{});
}

const Room* CampUI::roomOf(const TableCell& cell) const
{
    // Cells count from 0 and the component from 1, so cell 0 shows room 1. The result can be null,
    // which both callers check.
    return mType == eAPPLY ? component().getEnterRoomByIdx(cell.index() + 1)
                           : component().getFriendRoomByIdx(cell.index() + 1);
}

void CampUI::fillCell(TableCell& cell)
{
    Node& content = emptyRoomRow(cell);
    const Room* room = roomOf(cell);
    if (!room)
        return;
    Button& button = fillRoomRow(
        mFrame, content, *room, ui::Util::grouped(component().getGainExperience(room->profitRate)));

    const auto& friends = *mFrame.clientRole.getSelf().getComponent<role::FriendComponent>();
    // Copied, since a click may come after the list that the room belongs to has been replaced.
    const protocols::RoleId owner = room->roleId;
    // A friend's room is entered without an alert. For other owners, joining also sends a friend
    // request, so the player is asked first.
    if (mType == eFRIEND || friends.findFiendByUUID(friendproto::FRIEND_MY_FRIENDS, owner))
        button.onClick([this, owner] { enter(owner); });
    else
        button.onClick([this, owner, &button] { apply(owner, button); });
}

void CampUI::refreshCell(TableCell& cell)
{
    if (const Room* room = roomOf(cell))
        refreshRoomRow(mFrame, cell, *room);
    else
        logPrintf("tableCellRefresh_roomInfo == nil");
}

void CampUI::enter(protocols::RoleId owner)
{
    // True lets the player in, whatever the name suggests; false only shows the hint.
    if (component().isCampLimit())
        mFrame.net.sendProtocol(CEnterRoom{.roleId = owner});
    else
        mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strCampEnterLimit"));
}

void CampUI::apply(protocols::RoleId owner, Button& button)
{
    // The row can be rebuilt while the alert stands, so the button is held by a handle and checked
    // before use. Disabling it keeps the player from asking twice.
    const auto join = [this, owner, tapped = Handle(button)] {
        mFrame.net.sendProtocol(CEnterRoom{.roleId = owner});
        mFrame.net.sendProtocol(friendproto::CRequest{.roleId = owner});
        if (tapped)
            tapped->setEnabled(false);
    };
    mFrame.alert.create(mFrame.strtb.named("strCampFriend")).withTwoButtons(join).show();
}

void CampUI::onListRsp()
{
    if (!isVisible())
        return;
    mCampTable->reloadData();
    mTxtNoRooms->setVisible(mType == eFRIEND && component().getFriendRoomCount() == 0);
    // Each list answer comes through here, so the old timer goes before a new one starts. Its
    // ticks refresh the cells in place and do not reload the table.
    mSchedulId.cancel();
    mSchedulId = mCampTable->schedule([this](float) { mCampTable->refreshCells(); }, 1);
}

void CampUI::onCurrentRoomRsp(const SCurrentRoom& room)
{
    if (!isVisible())
        return;
    // There is no room to show, and the message has emptied the lists.
    if (room.endTime == 0)
        return requestList();
    // The room screen is opened here so that it is visible when its own observer gets this
    // message; otherwise it would ignore it.
    close();
    mFrame.center.call("campRoomUI", "init", false);
    component().addCampTimes();
}

} // namespace camp
