#pragma once

#include "role/components.h"
#include "ui/popup.h"
#include "ui/screen.h"

namespace ui {

// The card of an item over the running scene, until a tap or Escape closes it. It can be used
// again.
class ItemTip {
public:
    explicit ItemTip(Frame& frame) : mFrame(frame) {}

    void popup(const role::ItemObject& item);
    // For equipment, puts the best piece of its kind that the player owns beside the open card,
    // and marks each number as better or worse. Without such a piece nothing changes.
    void compare(const role::ItemObject& item);

private:
    std::optional<role::ItemObject> rivalOf(const role::ItemObject& item) const;
    void showCards(const role::ItemObject& item, const std::optional<role::ItemObject>& rival);

    Frame& mFrame;
    engine::Handle<Popup> mPopup;
    engine::Handle<engine::Node> mCards;
    engine::Handle<engine::Node> mBtnClose;
};

// "tipUI": "popup" takes a `role::ItemObject`; "createAnother" answers an `ItemTip` to copy.
class TipUI : public Screen {
public:
    explicit TipUI(Frame& frame);

private:
    ItemTip mTip;
};

} // namespace ui
