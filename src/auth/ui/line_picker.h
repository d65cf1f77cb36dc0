#pragma once

#include "auth/logic/auth_module.h"
#include "engine/controls/table_view.h"
#include "engine/document/owner.h"
#include "engine/text/label.h"
#include "ui/frame.h"

namespace auth {

// The choice of a line on the server selection: the texts of the selected and the recommended
// line, and the panel with the areas on its left and the chosen area's lines on its right.
class LinePicker {
public:
    // `onPicked` runs after a pick in the table of lines.
    LinePicker(ui::Frame& frame, AuthModule& module, std::function<void()> onPicked)
        : mFrame(frame), mLogic(module.authLogic()), mScon(module.downloads().scon()),
          mOnPicked(std::move(onPicked))
    {
    }

    // Its share of the screen's document.
    void bind(engine::Binder& b);

    // Takes lines and areas from the server list in force. Once for each view.
    void build();
    void reload();
    void svrTableShow(bool open);
    bool isOpen() const { return mSvrTableBack && mSvrTableBack->isVisible(); }

    std::optional<int> selectedLine() const { return mSelectLine; }

private:
    void setLineInfo();
    void initAreaList();
    void initPosition(int areaId);
    void initLineTable();
    void watchForHold();

    void areaTableCellAtIndex(engine::TableCell& cell);
    void areaTableCellTouched(int index);
    void tableCellAtIndex(engine::TableCell& cell);
    void tableCellTouched(int index);
    void onRecommendClick();

    void select(int zoneId);
    std::string lineText(std::optional<int> zoneId) const;

    ui::Frame& mFrame;
    AuthLogic& mLogic;
    ServerConfig& mScon;
    std::function<void()> mOnPicked;

    std::vector<Area> mTabAreaList;
    int mCurAreaId = 0;
    std::optional<int> mSelectLine;
    std::optional<int> mRecommendLine;
    int mTouchTime = 0;
    engine::Timer mSchedulerId;

    engine::Handle<engine::Node> mSvrTableBack;
    engine::Handle<engine::Node> mSvrTableVeil;
    engine::Handle<engine::Node> mLogo;
    engine::Handle<engine::Node> mBtnSelectedSvr;
    engine::Handle<engine::Label> mTxtSelectedSvr;
    engine::Handle<engine::Label> mTxtRecomSvr;
    engine::Handle<engine::TableView> mAreaTable;
    engine::Handle<engine::TableView> mSvrTable;
};

} // namespace auth
