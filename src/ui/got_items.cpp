#include "ui/got_items.h"

#include "base/log.h"
#include "engine/controls/table_view.h"
#include "engine/text/label.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/popup.h"
#include "ui/tip_ui.h"
#include "ui/ui_helper.h"

namespace ui {

using namespace engine;
using role::ItemObject;

namespace {

constexpr Size kCell{146, 190};
constexpr float kIconSize = 104;

void fillCell(Frame& frame, Node& cell, const ItemObject& item)
{
    cell.removeAllChildren();
    Node& icon = cell.addChild(frame.uiHelper.createItemIcon(item, kIconSize));
    icon.setPosition({kCell.width / 2, 124});
    if (item.num > 1) {
        auto& count = icon.add<Label>("×" + std::to_string(item.num),
                                      TextStyle{.size = 23, .weight = Weight::Bold, .outline = 5});
        count.setAnchor({1, 1});
        count.setPosition({kIconSize + 4, kIconSize + 10});
    }
    const TextStyle style{.size = 20,
                          .color = constants::str2color(constants::enumQualityColor(item.quality)),
                          .align = Align::Center,
                          .leading = 1.3f,
                          .wrapWidth = kCell.width - 10,
                          .fitHeight = 56};
    auto& name = cell.add<Label>(std::string(item.name), style);
    name.setAnchor({0.5f, 1});
    name.setPosition({kCell.width / 2, 60});
}

} // namespace

void GotItems::show(const std::vector<Entry>& entries) const
{
    const auto& bag = *mFrame.clientRole.getSelf().getComponent<role::ItemComponent>();
    std::vector<ItemObject> items;
    for (const Entry& entry : entries) {
        if (const auto item = bag.visualNew(entry.itemId))
            items.emplace_back(*item).num = entry.num;
        else
            logWarning("received item {} is in no table", entry.itemId);
    }
    if (items.empty())
        return;

    Handle<TableView> list;
    Popup::open(mFrame, "ccb/got_items.ccbi", constants::ZOrder::gotItems,
                [&](Binder& b, Popup& popup) {
                    b.outlet("mList", list);
                    b.callback("onGotItemsClose", [&popup] { popup.close(); });
                })
        .closeOnBackKey();

    // A few items stand in the middle; more than fit can be scrolled.
    const float width = std::min(list->contentSize().width, items.size() * kCell.width);
    list->setContentSize({width, kCell.height});
    Frame& frame = mFrame;
    list->setHandlers({
        .numberOfCells = [count = int(items.size())](TableView&) { return count; },
        .cellSizeForIndex = [](TableView&, int) { return kCell; },
        .cellAtIndex = [&frame,
                        items](TableView&,
                               TableCell& cell) { fillCell(frame, cell, items[cell.index()]); },
        .cellTouched = [&frame,
                        items](TableView&,
                               TableCell& cell) { ItemTip(frame).popup(items[cell.index()]); },
    });
    list->reloadData();
}

} // namespace ui
