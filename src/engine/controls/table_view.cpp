/*
 * Shows many entries with cells for just those in sight. reloadData() asks the handlers for the
 * count and sizes and stores a box for each entry in `mBoxes`; setting the offset then leads
 * through the scroll view's moveTo() to onScrolled(). That hides cells which have left the view,
 * keeps them in `mSpare` and uses them again for entries coming in. `mShown` maps an index to its
 * cell in rising order, which the loops at both ends rely on. Handlers may reload or remove the
 * table, so state is settled before they are called and checked again afterwards.
 */
#include "engine/controls/table_view.h"

#include <utility>

namespace engine {

void TableView::reloadData()
{
    // From the last, so that each entry gets its own cell back: a finger may be on a button in it.
    while (!mShown.empty())
        recycle(mShown.rbegin()->first);
    // The recycle handler may have removed the table.
    if (isExpired())
        return;

    const float oldHeight = container().contentSize().height;
    const Size size = placeEntries();
    container().setContentSize(size);
    // Keeps the distance from the top: if the height goes from 1000 to 1200, an offset of -700
    // becomes -900.
    const Vec2 growth{0, fillsFromTop() ? size.height - oldHeight : 0};
    setContentOffset(clamped(contentOffset() - growth));
}

void TableView::refreshCells()
{
    // Goes through a copy, as a handler may reload and change `mShown`.
    for (const auto& [index, cell] : std::map(mShown))
        if (cell)
            tell(mHandlers.cellRefresh, *this, *cell);
}

void TableView::scrollToIndex(int index)
{
    if (index < 0 || index >= std::ssize(mBoxes))
        return;
    const Rect& box = mBoxes[index];
    // Brings the entry's top to the view's top, or its bottom to the view's bottom when filling
    // from below. Near an end, clamping wins.
    const float y = fillsFromTop() ? contentSize().height - box.top() : -box.y;
    setContentOffset(clamped(isHorizontal() ? Vec2{-box.x, 0} : Vec2{0, y}));
}

TableCell* TableView::cellAtIndex(int index) const
{
    const auto shown = mShown.find(index);
    return shown == mShown.end() ? nullptr : shown->second.get();
}

// Answers the size of the container, which is never smaller than the view.
Size TableView::placeEntries()
{
    mBoxes.assign(std::max(0, mHandlers.numberOfCells(*this)), {});
    Size size;
    Vec2 pen;
    for (int index = 0; index < std::ssize(mBoxes); ++index) {
        // A new row starts below the tallest entry so far; with three columns, index 3 opens the
        // second.
        if (!isHorizontal() && index > 0 && index % mColumns == 0)
            pen = {0, size.height + mSpacing.y};
        const Size cell = mHandlers.cellSizeForIndex(*this, index);
        mBoxes[index] = {pen.x, pen.y, cell.width, cell.height};
        size = {pen.x + cell.width, std::max(size.height, pen.y + cell.height)};
        pen.x += cell.width + mSpacing.x;
    }

    const Size view = contentSize();
    size = isHorizontal() ? Size{std::max(size.width, view.width), view.height}
                          : Size{view.width, std::max(size.height, view.height)};
    // The boxes were laid out with y growing downwards and are now turned over. Two entries of 50
    // with a spacing of 10 in a view of 300 go from y = 0 and 60 to 250 and 190.
    if (fillsFromTop())
        for (Rect& box : mBoxes)
            box.y = size.height - box.top();
    return size;
}

// The first entry in sight, and the one after the last.
std::pair<int, int> TableView::entriesInSight() const
{
    const Rect sight{-contentOffset().x, -contentOffset().y, contentSize().width,
                     contentSize().height};
    const auto isSeen = [&](const Rect& box) {
        return isHorizontal() ? box.right() > sight.x && box.x < sight.right()
                              : box.top() > sight.y && box.y < sight.top();
    };
    const auto first = std::ranges::find_if(mBoxes, isSeen);
    // Searches backwards, but not past the first. With nothing in sight both results are the end,
    // an empty range.
    const auto last = std::find_if(mBoxes.rbegin(), std::reverse_iterator(first), isSeen).base();
    return {first - mBoxes.begin(), last - mBoxes.begin()};
}

void TableView::onContentSizeChanged()
{
    ScrollView::onContentSizeChanged();
    // The boxes depend on the view's size. Before entries have been placed, the handlers are not
    // asked.
    if (!mBoxes.empty())
        reloadData();
}

void TableView::onScrolled()
{
    const auto [first, end] = entriesInSight();
    // Recycling comes first, so the cells it frees can serve the entries shown below.
    while (!mShown.empty() && mShown.begin()->first < first)
        recycle(mShown.begin()->first);
    while (!mShown.empty() && mShown.rbegin()->first >= end)
        recycle(mShown.rbegin()->first);
    // A handler may reload the table with fewer entries.
    for (int index = first; index < end && index < std::ssize(mBoxes); ++index)
        if (!isExpired() && !cellAtIndex(index))
            showCell(index);
}

void TableView::showCell(int index)
{
    Handle<TableCell> cell;
    // Skips spare handles whose cell no longer exists; a new cell is made only when none is left.
    for (; !cell && !mSpare.empty(); mSpare.pop_back())
        cell = mSpare.back();
    if (!cell)
        cell = container().add<TableCell>();
    // Entered before the handler is told, so that a reload from there finds this cell and recycles
    // it.
    mShown[index] = cell;
    cell->mIndex = index;
    cell->setZOrder(index);
    cell->setPosition(mBoxes[index].origin());
    cell->setContentSize(mBoxes[index].size());
    cell->setVisible(true);
    tell(mHandlers.cellAtIndex, *this, *cell);
}

void TableView::recycle(int index)
{
    // Taken out before the handler is told, even if the cell is gone, so the calling loops always
    // get on.
    const Handle<TableCell> cell = mShown.extract(index).mapped();
    if (!cell)
        return;
    if (mPressed == cell.get()) // the finger must not choose what takes its place
        onReleased(false);
    cell->setVisible(false);
    mSpare.push_back(cell);
    tell(mHandlers.cellWillRecycle, *this, *cell);
}

void TableView::onPressed(Vec2 point)
{
    // Where cells overlap, the later lies on top.
    for (const auto& [index, cell] : mShown)
        if (mBoxes[index].contains(point))
            mPressed = cell;
    if (mPressed)
        tell(mHandlers.cellHighlight, *this, *mPressed);
}

void TableView::onReleased(bool tapped)
{
    // Cleared first, so a reload from a handler does not release the cell again.
    const Handle<TableCell> cell = std::exchange(mPressed, nullptr);
    if (cell)
        tell(mHandlers.cellUnhighlight, *this, *cell);
    // The handle is tested again because the unhighlight handler may have removed the cell.
    if (cell && tapped)
        tell(mHandlers.cellTouched, *this, *cell);
}

} // namespace engine
