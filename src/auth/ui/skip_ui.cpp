#include "auth/ui/skip_ui.h"

#include "ui/motion.h"
#include "ui/ui_center.h"

namespace auth {

SkipUI::SkipUI(ui::Frame& frame) : Screen(frame, "skipUI")
{
    frame.center.registerOperation("init", *this, [this](const ui::Arguments& arguments) {
        return init(arguments[0].function());
    });
    frame.center.registerOperation("show", *this, [this](const ui::Arguments& arguments) {
        show(arguments[0].flag(), arguments[1].function());
    });
}

void SkipUI::bind(engine::Binder& b)
{
    b.callback("onBtnSkip", [this] { onBtnSkip(); });
}

bool SkipUI::init(ui::Value::Function callback)
{
    if (!mView)
        ui::fadeIn(loadView("ccb/cgskip.ccbi", {.modal = false}));
    show(true, std::move(callback));
    return false;
}

void SkipUI::show(bool visible, ui::Value::Function callback)
{
    mSkipCallback = std::move(callback);
    if (mView && !visible)
        mView->removeFromParent();
}

void SkipUI::onBtnSkip()
{
    // A copy runs, since it may hand this screen another function.
    if (const auto skip = mSkipCallback)
        skip();
    show(false);
}

} // namespace auth
