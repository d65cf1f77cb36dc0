/*
 * Shows one of two room lists under two tabs and lets the player join a room from it. The list on
 * show is named by mType, and the table's content and the requests to the server follow it. A
 * timer keeps the cells up to date between answers.
 */
#pragma once

#include "camp/ui/camp_screen.h"
#include "engine/controls/button.h"
#include "engine/controls/table_view.h"

namespace camp {

// "campUI": the lobby, with the open rooms or those of the player's friends.
class CampUI : public CampScreen {
public:
    explicit CampUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

private:
    enum enumProtoType { eAPPLY = 1, eFRIEND };

    void jump();
    void onInit() override;
    void onShow(bool visible) override;
    void select(enumProtoType type);
    void requestList();
    const Room* roomOf(const engine::TableCell& cell) const;

    void fillCell(engine::TableCell& cell);
    // Updates the row that stands in the cell, where fillCell builds it anew.
    void refreshCell(engine::TableCell& cell);
    void enter(protocols::RoleId owner);
    void apply(protocols::RoleId owner, engine::Button& button);

    void onListRsp();
    void onCurrentRoomRsp(const SCurrentRoom& room);

    enumProtoType mType = eAPPLY;
    engine::Timer mSchedulId;
    engine::Handle<engine::TableView> mCampTable;
    engine::Handle<engine::Node> mTableViewBack;
    engine::Handle<engine::Node> mTxtNoRooms;
    engine::Handle<engine::Button> mBtnWaitingRooms;
    engine::Handle<engine::Button> mBtnFriendsRooms;
};

} // namespace camp
