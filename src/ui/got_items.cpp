#include "ui/got_items.h"

#include "base/log.h"
#include "cfg/config.h"
#include "engine/controls/table_view.h"
#include "engine/text/label.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/popup.h"
#include "ui/strtb.h"
#include "ui/tip_ui.h"
#include "ui/ui_helper.h"
#include "ui/util.h"

namespace ui {

using namespace engine;
using role::ItemObject;

namespace {

constexpr Size kCell{146, 190};
constexpr float kIconSize = 104;
constexpr std::string_view kGoldIcon = "icon_libao_jinbi";

struct Gain {
    ItemObject item; // whose card a tap opens
    std::string name{item.name};
    std::string_view icon = item.icon;
};

// A pack of diamonds and gold is named after its diamonds alone, so its gold gets a cell too.
void addGains(const Frame& frame, const ItemObject& item, std::vector<Gain>& gains)
{
    gains.push_back({item});
    const cfg::Row* pack = frame.config["citemgift"].row(item.id);
    if (pack && pack->number("yuanbao") > 0 && pack->number("money") > 0)
        gains.push_back(
            {item,
             Util::format(frame.strtb.named("strGoldGained"), Util::grouped(pack->number("money"))),
             kGoldIcon});
}

void fillCell(Frame& frame, Node& cell, const Gain& gain)
{
    ItemObject item = gain.item;
    item.icon = gain.icon;
    cell.removeAllChildren();
    Node& icon = cell.addChild(frame.uiHelper.createItemIcon(item, kIconSize));
    icon.setPosition({kCell.width / 2, 124});
    if (item.num > 1) {
        auto& count = icon.add<Label>("×" + Util::grouped(item.num),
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
    auto& name = cell.add<Label>(gain.name, style);
    name.setAnchor({0.5f, 1});
    name.setPosition({kCell.width / 2, 60});
}

} // namespace

void GotItems::show(const std::vector<Entry>& entries) const
{
    const auto& bag = *mFrame.clientRole.getSelf().getComponent<role::ItemComponent>();
    std::vector<Gain> gains;
    for (const Entry& entry : entries) {
        if (auto item = bag.visualNew(entry.itemId)) {
            item->num = entry.num;
            addGains(mFrame, *item, gains);
        } else {
            logWarning("received item {} is in no table", entry.itemId);
        }
    }
    if (gains.empty())
        return;

    Handle<TableView> list;
    Popup::open(mFrame, "ccb/got_items.ccbi", constants::ZOrder::gotItems,
                [&](Binder& b, Popup& popup) {
                    b.outlet("mList", list);
                    b.callback("onGotItemsClose", [&popup] { popup.close(); });
                })
        .closeOnBackKey();

    // A few items stand in the middle; more than fit can be scrolled.
    const float width = std::min(list->contentSize().width, gains.size() * kCell.width);
    list->setContentSize({width, kCell.height});
    Frame& frame = mFrame;
    list->setHandlers({
        .numberOfCells = [count = int(gains.size())](TableView&) { return count; },
        .cellSizeForIndex = [](TableView&, int) { return kCell; },
        .cellAtIndex = [&frame,
                        gains](TableView&,
                               TableCell& cell) { fillCell(frame, cell, gains[cell.index()]); },
        .cellTouched = [&frame,
                        gains](TableView&,
                               TableCell& cell) { ItemTip(frame).popup(gains[cell.index()].item); },
    });
    list->reloadData();
}

} // namespace ui
