/*
 * Shows a notice in a window that scrolls if the text needs it. onInit() loads the view, and each
 * popup sets the text and fits the scroll area to it.
 */
#include "auth/ui/update_notice_ui.h"

#include "ui/constants.h"
#include "ui/loading_ui.h"

namespace auth {

using namespace engine;

namespace {

// Above and below the text together.
constexpr float kTextMargins = 20;

} // namespace

void UpdateNoticeUI::bind(Binder& b)
{
    b.outlet("mContentBack", mContentBack);
    b.outlet("mScrollView", mScrollView);
    b.outlet("mContent", mContent);
    b.callback("onClose", [this] { close(); });
}

void UpdateNoticeUI::onInit()
{
    loadView("ccb/gengxingonggao.ccbi", {.z = ui::constants::ZOrder::updateNotice});
    mView->setKeyHandler([this](KeyCode key) {
        if (key == KeyCode::KEY_BACK)
            close();
        // Returns true for every key, not only for the back key.
        return true;
    });
}

void UpdateNoticeUI::onPopup(const ui::Arguments& arguments)
{
    mFrame.loadingUI.disable();
    mContent->setText(arguments[1].text());
    // Measured after setText(), because the height follows the text: 600 of text makes a container
    // 620 high.
    const Size view = mScrollView->contentSize();
    const float height = mContent->contentSize().height;
    mScrollView->setContainerSize({view.width, height + kTextMargins});
    mScrollView->setTouchEnabled(height >= view.height);

    if (arguments[0].flag())
        openView();
    else
        mView->setVisible(false);
}

} // namespace auth
