#pragma once

#include "engine/controls/scroll_view.h"

#include <map>

namespace engine {

// The place of one entry of a table. It does not clip, and is used again for other entries.
class TableCell : public Node {
public:
    using Node::Node;

    // From 0.
    int index() const { return mIndex; }

private:
    friend class TableView;
    int mIndex = 0;
};

// A list of any length that keeps only the cells in sight. A vertical one may have several columns
// and is filled row by row; a horizontal one runs from the left.
class TableView : public ScrollView {
public:
    enum class FillOrder { TopDown, BottomUp };

    // Give each the owner's tag, so that it ends with the screen. Only the first three are needed.
    struct Handlers {
        Handler<int(TableView&)> numberOfCells = {};
        Handler<Size(TableView&, int index)> cellSizeForIndex = {};
        // Makes the cell show its index. A cell that was used before still has its children.
        Handler<void(TableView&, TableCell&)> cellAtIndex = {};
        Handler<void(TableView&, TableCell&)> cellTouched = {};
        Handler<void(TableView&, TableCell&)> cellHighlight = {};
        Handler<void(TableView&, TableCell&)> cellUnhighlight = {};
        Handler<void(TableView&, TableCell&)> cellWillRecycle = {};
        Handler<void(TableView&, TableCell&)> cellRefresh = {};
    };

    using ScrollView::ScrollView;

    // These take effect with the next `reloadData`. A spacing may be negative.
    void setHandlers(Handlers handlers) { mHandlers = std::move(handlers); }
    void setColumns(int columns) { mColumns = std::max(1, columns); }
    void setSpacing(Vec2 betweenColumnsAndRows) { mSpacing = betweenColumnsAndRows; }
    void setFillOrder(FillOrder order) { mFillOrder = order; }

    // Asks for everything anew, and stays as far from the first entry as it was, if it can.
    void reloadData();
    // Calls `cellRefresh` for each cell in sight.
    void refreshCells();
    // Brings the entry to the beginning of the view, as far as the list goes.
    void scrollToIndex(int index);

    // Null when the entry is out of sight.
    TableCell* cellAtIndex(int index) const;

protected:
    void onContentSizeChanged() override;
    bool fillsFromTop() const override
    {
        return !isHorizontal() && mFillOrder == FillOrder::TopDown;
    }
    void onScrolled() override;
    void onPressed(Vec2 point) override;
    void onReleased(bool tapped) override;

private:
    bool isHorizontal() const { return direction() == Direction::Horizontal; }
    Size placeEntries();
    std::pair<int, int> entriesInSight() const;
    void showCell(int index);
    void recycle(int index);

    Handlers mHandlers;
    int mColumns = 1;
    Vec2 mSpacing;
    FillOrder mFillOrder = FillOrder::TopDown;

    std::vector<Rect> mBoxes; // of all entries, in the container
    std::map<int, Handle<TableCell>> mShown;
    std::vector<Handle<TableCell>> mSpare;
    Handle<TableCell> mPressed;
};

} // namespace engine
