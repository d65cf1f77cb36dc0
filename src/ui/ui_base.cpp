/*
 * Gives screens a common way to be built, shown and closed. `show` and `popup` build the view if
 * there is none and then leave the rest to `onShow` or `onPopup`. `mNewView` is true only from the
 * building until that call is over, and tells `openView` that the view has yet to make its
 * entrance.
 */
#include "ui/ui_base.h"

#include "engine/director.h"
#include "native/native.h"
#include "ui/constants.h"
#include "ui/motion.h"

namespace ui {

void UIBase::show(bool visible)
{
    if (visible)
        build();
    // Hiding a screen that was never built does nothing, and an `onInit` that loads no view is
    // tolerated.
    if (mView)
        onShow(visible);
    mNewView = false;
}

void UIBase::popup(const Arguments& arguments)
{
    build();
    onPopup(arguments);
    mNewView = false;
}

void UIBase::reopen()
{
    if (mView)
        detach();
    init();
}

std::optional<Value> UIBase::perform(std::string_view operation, const Arguments& arguments)
{
    // Without an argument, "show" means to show.
    if (operation == "init")
        init();
    else if (operation == "show")
        show(arguments[0].isNothing() || arguments[0].flag());
    else if (operation == "popup")
        popup(arguments);
    else if (operation == "hide")
        close();
    else
        return Screen::perform(operation, arguments);
    return Value();
}

void UIBase::onShow(bool visible)
{
    if (visible)
        openView();
    else
        closeView();
}

void UIBase::openView()
{
    if (!mView)
        return;
    bringToFront(*mView);
    // An old view that is already visible only comes to the front. A new one is visible too, but
    // still has to fade in.
    if (mView->isVisible() && !mNewView)
        return;
    // Another finger may be on a button that is covered now.
    mFrame.director.input().cancelTouches();
    mView->setVisible(true);
    fadeIn(*mView);
    if (engine::Node* panel = mView->find("panel"))
        growIn(*panel);
}

void UIBase::closeView()
{
    const bool savesMemory = constants::CloseDelete || mFrame.native.facts().isIos();
    // A view that is not detached is only hidden, and the next `show` finds it as it was.
    if (mClosing == Closing::Detach || (mClosing == Closing::ByDevice && savesMemory))
        detach();
    else if (mView)
        mView->setVisible(false);
}

void UIBase::build()
{
    if (mView)
        return;
    onInit();
    mNewView = true;
    // A key handler that `onInit` has set itself is kept.
    if (mView && !mView->keyHandler())
        setBackKey([this] { onBackKey(); });
}

} // namespace ui
