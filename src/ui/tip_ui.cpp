/*
 * Shows the card of an item in a popup and can set the player's best comparable piece beside it.
 * `popup` opens a new popup with one card; `compare` may follow while it exists and redraws the
 * cards in it. `TipUI` offers this to other code as operations of the center, either through its
 * own tip or through a separate one.
 */
#include "ui/tip_ui.h"

#include "base/log.h"
#include "cfg/config.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/item_card.h"
#include "ui/ui_center.h"

namespace ui {

using namespace engine;
using role::ItemObject;

void ItemTip::popup(const ItemObject& item)
{
    // The earlier card goes at once, without a fade, so two never lie over each other.
    if (mPopup)
        mPopup->removeFromParent();
    mPopup = Popup::open(mFrame, "ccb/item_tip.ccbi", constants::ZOrder::tip,
                         [this](Binder& b, Popup& popup) {
                             b.outlet("mCards", mCards);
                             b.outlet("mBtnClose", mBtnClose);
                             b.callback("onTipClose", [&popup] { popup.close(); });
                         });
    mPopup->setTapHandler([&popup = *mPopup] { popup.close(); });
    mPopup->closeOnBackKey();
    showCards(item, std::nullopt);
}

void ItemTip::compare(const ItemObject& item)
{
    if (const auto rival = rivalOf(item); rival && mPopup)
        showCards(item, rival);
}

std::optional<ItemObject> ItemTip::rivalOf(const ItemObject& item) const
{
    const cfg::Table& equipment = mFrame.config["citemequip"];
    const cfg::Row* piece = equipment.row(item.id);
    if (!piece)
        return std::nullopt;

    // Pairs compare by their first part, so the level limit outweighs the quality: level 30 with
    // quality 2 beats level 20 with quality 5.
    const auto rank = [](const cfg::Row& row) {
        return std::pair(row.number("levelLimit"), row.number("quality"));
    };
    const role::OwnRole& self = mFrame.clientRole.getSelf();
    const cfg::Row* best = nullptr;
    for (const role::Item& owned : self.getInfo().items) {
        const cfg::Row* other = equipment.row(owned.itemId);
        // A piece with the same row as the item is no rival, since its numbers in the table are
        // the same.
        const bool alike = other && other != piece &&
                           other->number("part") == piece->number("part") &&
                           other->number("weaponType") == piece->number("weaponType");
        // Between equal ranks, the piece that comes first among the player's items stays.
        if (alike && (!best || rank(*other) > rank(*best)))
            best = other;
    }
    return best ? self.getComponent<role::ItemComponent>()->visualNew(best->id()) : std::nullopt;
}

// The cards hang side by side from one line, around the middle of `mCards`.
void ItemTip::showCards(const ItemObject& item, const std::optional<ItemObject>& rival)
{
    constexpr float kGap = 16;
    mCards->removeAllChildren();
    Node& card = mCards->addChild(createItemCard(mFrame, item, rival));
    // The upper right corner of the whole group. A single card of 300 by 400 gives (150, 200) and
    // is centred.
    Vec2 corner = card.contentSize().centre();
    if (rival) {
        Node& owned = mCards->addChild(createOwnedItemCard(mFrame, *rival));
        // With an owned card of 260 by 360 beside it, the corner becomes (288, 200). The owned
        // card then spans -288 to -28 and the item's card -12 to 288, which leaves the gap of 16
        // and centres the pair.
        corner = {corner.x + (owned.contentSize().width + kGap) / 2,
                  std::max(corner.y, owned.contentSize().height / 2)};
        owned.setAnchor({0, 1});
        owned.setPosition({-corner.x, corner.y});
    }
    card.setAnchor({1, 1});
    card.setPosition(corner);
    mBtnClose->setPosition(corner - Vec2{15, 15});
}

TipUI::TipUI(Frame& frame) : Screen(frame, "tipUI"), mTip(frame)
{
    frame.center.registerOperation("popup", *this, [this](const Arguments& arguments) {
        const Value item = arguments[0];
        // A value of another kind gives a null pointer here; it is logged and an open card stays.
        if (item.object<ItemObject>())
            mTip.popup(*item.object<ItemObject>());
        else
            logWarning("tipUI was asked to show something that is no item");
    });
    frame.center.registerOperation("createAnother", *this, [&frame] { return ItemTip(frame); });
}

} // namespace ui
