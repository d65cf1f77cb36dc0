/*
 * Lets the player choose a server line from two linked tables, where the area touched on one side
 * decides which lines the other lists. bind() must have filled the outlets before build() sets the
 * texts and table handlers. The handlers read mCurAreaId and mSelectLine whenever a cell is
 * filled, so a change shows once the tables are refreshed or reloaded. Both ways of choosing end
 * in select(), which stores the line and closes the panel.
 */
#include "auth/ui/line_picker.h"

#include "auth/ui/picker_cells.h"
#include "engine/director.h"
#include "ui/motion.h"

namespace auth {

using namespace engine;

namespace {

constexpr Size kAreaCell{198, 64};
constexpr Size kLineCell{260, 60};
constexpr float kRowGap = 10;
constexpr int kAreasInSight = 4;
// The offset that brings the last area to the top of its table.
constexpr float kLastAreaOffset = 230;

constexpr int kDevelopArea = 911;
// Compared with mTouchTime, which a timer raises by one each second.
constexpr int kDevelopHoldSeconds = 5;

// The one child of a cell, made at its first use.
template <class Content>
Content& contentOf(TableCell& cell, ui::Frame& frame)
{
    // A cell keeps its child when it is filled again. The cast below holds because each table asks
    // for a single content type: AreaCell for areas, LineCell for lines.
    if (cell.children().empty())
        cell.add<Content>(frame);
    return static_cast<Content&>(*cell.children().front());
}

} // namespace

void LinePicker::bind(Binder& b)
{
    b.outlet("mSvrTableBack", mSvrTableBack);
    b.outlet("mSvrTableVeil", mSvrTableVeil);
    b.outlet("mLogo", mLogo);
    b.outlet("mBtnSelectedSvr", mBtnSelectedSvr);
    b.outlet("mTxtSelectedSvr", mTxtSelectedSvr);
    b.outlet("mTxtRecomSvr", mTxtRecomSvr);
    b.outlet("mAreaTable", mAreaTable);
    b.outlet("mSvrTable", mSvrTable);
    b.callback("onSvrTableClick", [this] { svrTableShow(true); });
    b.callback("onRecommendClick", [this] { onRecommendClick(); });
}

void LinePicker::build()
{
    // Must run first: it sets mCurAreaId, which the area list scrolls to and the line table counts
    // by.
    setLineInfo();
    initAreaList();
    initLineTable();
    watchForHold();
    mBtnSelectedSvr->setVisible(true);
}

void LinePicker::reload()
{
    // Without a view there are no tables to reload.
    if (!mAreaTable)
        return;
    // The areas are still the copy taken by build(), while the lines are asked from mLogic again.
    mAreaTable->reloadData();
    mSvrTable->reloadData();
}

void LinePicker::svrTableShow(bool open)
{
    mSvrTableBack->setVisible(open);
    mBtnSelectedSvr->setVisible(!open);
    mSvrTableVeil->runAction(act::fadeTo(0.2, open ? 1 : 0, Ease::Out));
    mLogo->runAction(act::fadeTo(0.2, open ? 0 : 1, Ease::Out));
    // Opening refreshes the cells because the selection may have changed while the panel was
    // hidden, for instance through the recommended line. Closing rewrites the text from
    // mSelectLine, so that must be set beforehand.
    if (open) {
        mSvrTable->refreshCells();
        ui::fadeIn(*mSvrTableBack);
        ui::growIn(*mSvrTableBack);
    } else {
        mTxtSelectedSvr->setText(lineText(mSelectLine));
    }
}

void LinePicker::setLineInfo()
{
    const auto zoneOf = [](const Line* line) {
        return line ? std::optional(line->zoneid) : std::nullopt;
    };
    const Line* selected = mLogic.getLineInfoByZoneId(mLogic.getSelectLineZoneId());
    // Zone ids are kept instead of Line pointers, and each use looks the line up again, so a
    // replaced server list leaves nothing dangling here.
    mSelectLine = zoneOf(selected);
    mRecommendLine = zoneOf(mLogic.getLineInfoByZoneId(mScon.defaultZoneId));
    // Without a selected line the area falls back to 0.
    mCurAreaId = selected ? selected->area : 0;
    mTxtSelectedSvr->setText(lineText(mSelectLine));
    mTxtRecomSvr->setText(lineText(mRecommendLine));
}

void LinePicker::initAreaList()
{
    mTabAreaList = mScon.arealist;
    const auto fill = [this](TableView&, TableCell& cell) { areaTableCellAtIndex(cell); };
    mAreaTable->setHandlers({
        .numberOfCells = [this](TableView&) { return int(mTabAreaList.size()); },
        .cellSizeForIndex = [](TableView&, int) { return kAreaCell; },
        .cellAtIndex = fill,
        .cellTouched = [this](TableView&, TableCell& cell) { areaTableCellTouched(cell.index()); },
        .cellRefresh = fill,
    });
    mAreaTable->reloadData();
    initPosition(mCurAreaId);
}

void LinePicker::initPosition(int areaId)
{
    // Areas at index 0 to 3 are in sight without scrolling, and an unknown id leaves the table
    // where it is.
    const auto area = std::ranges::find(mTabAreaList, areaId, &Area::id);
    if (area == mTabAreaList.end() || area - mTabAreaList.begin() < kAreasInSight)
        return;
    const auto areasBelow = float(mTabAreaList.end() - area - 1);
    // Each row takes 64 + 10 = 74. With ten areas and the wanted one at index 6, three lie below
    // it, and the offset is 230 - 3 * 74 = 8. The last area has none below and gets 230.
    mAreaTable->setContentOffset({0, kLastAreaOffset - (kAreaCell.height + kRowGap) * areasBelow});
}

void LinePicker::initLineTable()
{
    const auto fill = [this](TableView&, TableCell& cell) { tableCellAtIndex(cell); };
    mSvrTable->setHandlers({
        .numberOfCells = [this](TableView&) { return mLogic.getLineCount(mCurAreaId); },
        .cellSizeForIndex = [](TableView&, int) { return kLineCell; },
        .cellAtIndex = fill,
        .cellTouched = [this](TableView&, TableCell& cell) { tableCellTouched(cell.index()); },
        .cellRefresh = fill,
    });
    mSvrTable->reloadData();
}

// The developers' way to their own lines: a long hold anywhere on the panel.
void LinePicker::watchForHold()
{
    const auto began = [this](const Touch& touch) {
        if (!mSvrTableBack->containsWorldPoint(touch.location))
            return false;
        mTouchTime = 0;
        // Ends a timer left from an earlier touch, so that the seconds are not counted twice.
        mSchedulerId.cancel();
        mSchedulerId = mSvrTableBack->schedule([this](float) { ++mTouchTime; }, 1);
        return true;
    };
    const auto ended = [this](const Touch& touch) {
        mSchedulerId.cancel();
        // A hold counts from five ticks on, and only if the finger is also lifted inside the
        // panel.
        if (mTouchTime < kDevelopHoldSeconds || !mSvrTableBack->containsWorldPoint(touch.location))
            return;
        // emplace_back returns the new element, so the same area goes into the picker's copy and
        // into mScon, from which the next build() takes its list.
        mScon.arealist.push_back(mTabAreaList.emplace_back(Area{kDevelopArea, "Develop"}));
        mAreaTable->reloadData();
    };
    mSvrTableBack->setTouchListener({.swallows = false,
                                     .overhearsChildren = true,
                                     .began = began,
                                     .ended = ended,
                                     .cancelled = [this](const Touch&) { mSchedulerId.cancel(); }});
}

void LinePicker::areaTableCellAtIndex(TableCell& cell)
{
    const Area& area = mTabAreaList[cell.index()];
    contentOf<AreaCell>(cell, mFrame).show(area, area.id == mCurAreaId);
}

void LinePicker::areaTableCellTouched(int index)
{
    // Set before the tables are touched, since both read it: the areas for their highlight, the
    // lines for their count and content.
    mCurAreaId = mTabAreaList[index].id;
    mAreaTable->refreshCells();
    mSvrTable->reloadData();
    // The offset reached in the former area's list means nothing in the new one.
    mSvrTable->scrollToIndex(0);
    ui::fadeIn(*mSvrTable);
}

// A newer server list may have fewer lines than the table still counts.
void LinePicker::tableCellAtIndex(TableCell& cell)
{
    const Line* line = mLogic.getLineInfoByIdx(cell.index() + 1, mCurAreaId);
    auto& content = contentOf<LineCell>(cell, mFrame);
    // The content is hidden, not removed, so the cell can show a line again when it is next
    // filled.
    content.setVisible(line != nullptr);
    if (line)
        content.show(*line, line->zoneid == mSelectLine);
}

void LinePicker::tableCellTouched(int index)
{
    const Line* line = mLogic.getLineInfoByIdx(index + 1, mCurAreaId);
    if (!line)
        return;
    // select() comes before the callback, so mOnPicked already finds the new line in
    // selectedLine() and the panel closed.
    select(line->zoneid);
    mFrame.clientRole.setLastSelectLine(line->zoneid);
    mOnPicked();
}

void LinePicker::onRecommendClick()
{
    // Unlike a touch in the table, this neither sets the client role's last line nor runs
    // mOnPicked.
    if (mRecommendLine)
        select(*mRecommendLine);
}

void LinePicker::select(int zoneId)
{
    mSelectLine = zoneId;
    mFrame.settings.setInteger(setting::kLastLine, zoneId);
    // Comes last, because closing writes the button text from mSelectLine.
    svrTableShow(false);
}

std::string LinePicker::lineText(std::optional<int> zoneId) const
{
    const Line* line = zoneId ? mLogic.getLineInfoByZoneId(*zoneId) : nullptr;
    // No zone, or one that the present list lacks, gives an empty text.
    if (!line)
        return {};
    const LineTexts texts = textsOf(*line, mFrame.strtb);
    return texts.name + ' ' + texts.status;
}

} // namespace auth
