/*
 * Drives a scroll view and a table with a simulated finger and compares offsets, cell indexes and
 * boxes. Coordinates grow upwards, so the top of the content is the lowest offset: the height of
 * the view less that of the content. The table tests mostly share a fixture whose handlers note
 * which cells were touched, refreshed or had their button clicked. Time passes only as the stage
 * is stepped or its finger acts, so a glide has to be run out before its end is checked.
 */
#include "engine/controls/button.h"
#include "engine/controls/table_view.h"
#include "support/stage/stage.h"

#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// A table of 400 x 300 in the window's lower left corner. Each cell has a button at its right end.
struct List {
    Stage stage;
    TableView& table;
    int count = 1000;
    int cellsMade = 0;
    std::vector<int> touched, clicked, refreshed;

    // The handlers capture this, so a List has to stay where it was built. They read count at the
    // time of the call: a test changes it and then calls reloadData.
    explicit List(Size cell = {400, 100},
                  ScrollView::Direction direction = ScrollView::Direction::Vertical)
        : table(stage.scene().add<TableView>(Size{400, 300}, direction))
    {
        const OwnerTag tag = stage.director.ownerTags().tag("list");
        table.setHandlers({
            .numberOfCells = [this](TableView&) { return count; },
            .cellSizeForIndex = [cell](TableView&, int) { return cell; },
            .cellAtIndex = [this](TableView&, TableCell& shown) { fill(shown); },
            .cellTouched = {[this](TableView&, TableCell& c) { touched.push_back(c.index()); },
                            tag},
            .cellRefresh = [this](TableView&, TableCell& c) { refreshed.push_back(c.index()); },
        });
        table.reloadData();
    }

    // Cells are reused for other indexes, so one that already has its button is left alone. The
    // button asks the cell for its index when clicked, not when made, and so reports the entry
    // shown at that moment.
    void fill(TableCell& cell)
    {
        if (!cell.children().empty())
            return;
        ++cellsMade;
        auto& button = cell.add<Button>("", Size{60, 60});
        button.setPosition({cell.contentSize().width - 30, 50});
        button.onClick([this, &cell] { clicked.push_back(cell.index()); });
    }

    // Finds the cells in sight by having the table refresh them. Earlier refreshes are dropped
    // first, so that the result holds this round alone.
    std::vector<int> shown()
    {
        refreshed.clear();
        table.refreshCells();
        return refreshed;
    }
};

} // namespace

TEST(ScrollView, FollowsADragGlidesOnAndComesToRestInside)
{
    Stage stage;
    auto& view = stage.scene().add<ScrollView>(Size{400, 300});
    view.setContainerSize({400, 5000});
    int scrolls = 0, ends = 0;
    view.setScrollHandler([&](ScrollView&) { ++scrolls; });
    view.setEndScrollHandler([&](ScrollView&) { ++ends; });
    // 300 of view less 5000 of content gives -4700.
    const Vec2 top{0, -4700};
    EXPECT_EQ(view.contentOffset(), top);

    // Pulls the content down past its top, from where it has to spring back within the 2 that are
    // run.
    stage.finger.drag({200, 250}, {260, 50});
    EXPECT_LT(view.contentOffset().y, top.y);
    stage.run(2);
    EXPECT_EQ(view.contentOffset(), top);

    stage.finger.drag({200, 50}, {200, 250}, 0.2);
    stage.run(3);
    // The finger moved only 200, so anything beyond that comes from the glide.
    EXPECT_GT(view.contentOffset().y, top.y + 300);
    EXPECT_GT(scrolls, 20);
    EXPECT_EQ(ends, 2);
    stage.director.render();
    stage.step();
    // Once the view is at rest, a further step must leave nothing to draw.
    EXPECT_FALSE(stage.director.render());

    // The resting range is -4700 to 0, yet an offset set by code is taken as it is, even at 77.
    view.setContentOffset({0, 77});
    EXPECT_EQ(view.contentOffset().y, 77);
    view.setContentOffset(top);
    stage.director.input().wheelTurned({200, 100}, {0, -2});
    stage.run(2);
    EXPECT_NEAR(view.contentOffset().y, top.y + 180, 5);

    // Without bounces the pull past the top has no effect; with touch off, neither has the drag
    // that would scroll.
    view.setContentOffset(top);
    view.setBounces(false);
    stage.finger.drag({200, 250}, {200, 50});
    view.setTouchEnabled(false);
    stage.finger.drag({200, 50}, {200, 250});
    EXPECT_EQ(view.contentOffset(), top);
}

TEST(TableView, KeepsOnlyTheCellsInSightAndItsPlaceOverAReload)
{
    List list;
    EXPECT_THAT(list.shown(), ElementsAre(0, 1, 2));
    // Ends at -50050, where the view covers 50050 to 50350 of a content 100000 high. Cell 499
    // spans 50000 to 50100 and cell 496 spans 50300 to 50400, so both are cut and four cells are
    // enough for the whole way.
    for (float y = -99700; y <= -50050; y += 50)
        list.table.setContentOffset({0, y});
    EXPECT_THAT(list.shown(), ElementsAre(496, 497, 498, 499));
    EXPECT_EQ(list.cellsMade, 4);

    // The place is kept as a distance from the top. It was 49650, and with 60000 of content that
    // gives an offset of -10050, which shows the same four cells.
    list.count = 600;
    list.table.reloadData();
    EXPECT_THAT(list.shown(), ElementsAre(496, 497, 498, 499));
    list.table.scrollToIndex(599);
    EXPECT_THAT(list.shown(), ElementsAre(597, 598, 599));

    list.count = 1;
    list.table.reloadData();
    // A single cell hangs from the top of the view: 300 - 100 = 200.
    EXPECT_EQ(list.table.cellAtIndex(0)->worldBox(), (Rect{0, 200, 400, 100}));
    list.count = 0;
    list.table.reloadData();
    EXPECT_THAT(list.shown(), IsEmpty());
}

TEST(TableView, TellsTapsButtonsAndDragsApart)
{
    List list;
    Finger& finger = list.stage.finger;
    finger.tap(Vec2{100, 150});
    // Over a reload the finger keeps its button, but chooses no entry that came under it.
    for (const float x : {100, 370}) {
        list.stage.director.input().touchBegan(0, {x, 50});
        list.table.reloadData();
        list.stage.director.input().touchEnded(0, {x, 50});
    }
    // Lies above the table, as {500, 150} lies to its right; neither may count. The drag between
    // them begins on a button but scrolls, so it must not click.
    finger.tap(Vec2{100, 350});
    finger.drag({370, 50}, {370, 290}, 0.1);
    finger.tap(Vec2{370, 150}); // only stops the fling
    finger.tap(Vec2{500, 150});
    EXPECT_THAT(list.touched, ElementsAre(1));
    EXPECT_THAT(list.clicked, ElementsAre(2));
    EXPECT_GT(list.shown().front(), 1);

    list.stage.run(2);
    // The cellTouched handler was registered under this tag, so after the release a tap on a cell
    // no longer reaches it.
    list.stage.director.ownerTags().release("list");
    finger.tap(Vec2{100, 150});
    EXPECT_THAT(list.touched, ElementsAre(1));
}

TEST(TableView, PlacesColumnsRowsAndOtherDirections)
{
    List grid({220, 60});
    grid.count = 5;
    grid.table.setColumns(2);
    grid.table.setSpacing({-30, 10});
    grid.table.reloadData();
    grid.table.scrollToIndex(0);
    // Columns are 220 - 30 = 190 apart and rows 60 + 10 = 70. Entry 3 is in the second row and
    // column: x is 190 and y is 300 - 60 - 70 = 170. Filled from the bottom, the same row starts
    // at 70.
    EXPECT_EQ(grid.table.cellAtIndex(3)->worldBox(), (Rect{190, 170, 220, 60}));
    EXPECT_EQ(grid.table.cellAtIndex(4)->worldBox(), (Rect{0, 100, 220, 60}));
    grid.table.setFillOrder(TableView::FillOrder::BottomUp);
    grid.table.reloadData();
    EXPECT_EQ(grid.table.cellAtIndex(3)->worldBox(), (Rect{190, 70, 220, 60}));

    List strip({150, 36}, ScrollView::Direction::Horizontal);
    strip.table.scrollToIndex(10);
    EXPECT_THAT(strip.shown(), ElementsAre(10, 11, 12));
    strip.stage.finger.tap(Vec2{120, 70}); // the button stands out of its low cell
    EXPECT_THAT(strip.clicked, ElementsAre(10));
}

TEST(TableView, AnyHandlerMayRemoveTheTable)
{
    // Each call in its turn is the one that removes it.
    for (int fatalCall = 1, calls = 1; calls >= fatalCall; ++fatalCall) {
        Stage stage;
        Handle<TableView> table = stage.scene().add<TableView>(Size{400, 300});
        calls = 0;
        // The parameter pack lets one lambda serve handlers of different signatures, and all of
        // them share one count of calls. The handle is tested first because a removed table must
        // not be heard from again.
        const auto handler = [&](auto&...) {
            ASSERT_TRUE(table) << "after call " << fatalCall;
            if (++calls == fatalCall)
                table->removeFromParent();
        };
        table->setHandlers({[](TableView&) { return 6; },
                            [](TableView&, int) { return Size{400, 100}; }, handler, handler,
                            handler, handler, handler, handler});
        table->setScrollHandler(handler);
        table->setEndScrollHandler(handler);
        table->reloadData();
        stage.finger.tap(Vec2{200, 150});
        stage.finger.drag({200, 50}, {200, 290}, 0.1);
        stage.run(2);
        if (table)
            table->reloadData();
    }
}

TEST(TableView, StaysAtItsTopAndFillsTheRoomWhenTheWindowStretchesIt)
{
    List list;
    list.table.setHang({.top = true, .bottom = true});
    list.table.scrollToIndex(10);
    // The window grows by 200 and the table with it, from 300 to 500, which makes room for five
    // cells.
    list.stage.director.windowResized(1136, 968);
    EXPECT_THAT(list.shown(), ElementsAre(10, 11, 12, 13, 14));
    list.stage.director.windowResized(1136, 768);
    EXPECT_THAT(list.shown(), ElementsAre(10, 11, 12));
}
