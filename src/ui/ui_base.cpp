#include "ui/ui_base.h"

#include "native/native.h"
#include "ui/constants.h"
#include "ui/motion.h"

namespace ui {

void UIBase::init()
{
    build();
    onShow(true);
}

void UIBase::show(bool visible)
{
    if (visible)
        build();
    if (mView)
        onShow(visible);
}

void UIBase::popup(const Arguments& arguments)
{
    build();
    onPopup(arguments);
}

std::optional<Value> UIBase::perform(std::string_view operation, const Arguments& arguments)
{
    if (operation == "init")
        init();
    else if (operation == "show")
        show(arguments[0].flag());
    else if (operation == "popup")
        popup(arguments);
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
    mView->setVisible(true);
    if (engine::Node* panel = mView->find("panel"))
        growIn(*panel);
}

void UIBase::closeView()
{
    if (constants::CloseDelete || mFrame.native.facts().isIos())
        detach();
    else if (mView)
        mView->setVisible(false);
}

void UIBase::build()
{
    if (!mView)
        onInit();
}

} // namespace ui
