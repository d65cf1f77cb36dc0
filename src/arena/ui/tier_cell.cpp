#include "arena/ui/tier_cell.h"

#include "arena/ui/arena_screen.h"
#include "cfg/icon.h"
#include "ui/util.h"

namespace arena {

void TierCell::bind(engine::Binder& b)
{
    b.outlet("mIcon", mIcon);
    b.outlet("mMarker", mMarker);
    b.outlet("mTxtNumber", mTxtNumber);
    b.outlet("mTxtItem", mTxtItem);
    b.callback("onItemClick", [this] { showTip(); });
}

void TierCell::showTier(int number, int itemId, bool isMarked)
{
    setName("tier" + std::to_string(index() + 1));
    mItemId = itemId;
    mTxtNumber->setText(ui::Util::grouped(number));
    mMarker->setVisible(isMarked);
    const cfg::Row* item = mFrame.util.findItemDataById(itemId);
    mTxtItem->setText(item ? std::string(item->text("name")) : "");
    mIcon->setVisible(item != nullptr);
    if (item)
        mIcon->setImage(cfg::iconPath(*item));
}

void TierCell::showTip() const
{
    const auto& items = *mFrame.clientRole.getSelf().getComponent<role::ItemComponent>();
    if (const auto item = items.visualNew(mItemId))
        mFrame.center.call("tipUI", "popup", *item);
}

} // namespace arena
