#include "ui/alert.h"

#include "engine/controls/button.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/popup.h"
#include "ui/strtb.h"

namespace ui {

using namespace engine;

Alert& Alert::withOneButton(Callback onConfirm)
{
    mOnConfirm = std::move(onConfirm);
    mAsks = false;
    return *this;
}

Alert& Alert::withTwoButtons(Callback onConfirm)
{
    mOnConfirm = std::move(onConfirm);
    mAsks = true;
    return *this;
}

void Alert::show()
{
    Handle<Label> text;
    Handle<Button> confirm, cancel;
    Popup& alert = Popup::open(
        mFrame, "ccb/alert.ccbi", constants::ZOrder::alert, [&](Binder& b, Popup& popup) {
            b.outlet("mText", text);
            b.outlet("mBtnConfirm", confirm);
            b.outlet("mBtnCancel", cancel);
            b.callback("onAlertConfirm", [&popup, then = mOnConfirm] { popup.close(then); });
            b.callback("onAlertCancel", [&popup] { popup.close(); });
        });
    text->setText(mText);
    if (!mAsks) {
        if (alert.isDeadEnd())
            alert.setTapHandler([&alert, then = mOnConfirm] { alert.close(then); });
        cancel->setVisible(false);
        confirm->setPosition(mix(confirm->position(), cancel->position(), 0.5f));
    }
}

Alert Alerts::create(std::string text) const
{
    return Alert(mFrame, std::move(text));
}

Alert Alerts::create(int stringId) const
{
    return create(mFrame.strtb.localstring(stringId));
}

} // namespace ui
