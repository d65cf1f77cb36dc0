/*
 * Shows a skip button and runs the function it was last given, by "init" or "show", when the
 * button or the back key is pressed.
 */
#include "auth/ui/skip_ui.h"

#include "ui/ui_center.h"

namespace auth {

SkipUI::SkipUI(ui::Frame& frame) : UIBase(frame, "skipUI", ui::Closing::Detach)
{
    frame.center.registerOperation("init", *this, [this](const ui::Arguments& arguments) {
        init();
        mSkipCallback = arguments[0].function();
        return false;
    });
    frame.center.registerOperation("show", *this, [this](const ui::Arguments& arguments) {
        mSkipCallback = arguments[1].function();
        // With true only the function is exchanged, and the view stays as it is.
        if (!arguments[0].flag())
            close();
    });
}

void SkipUI::bind(engine::Binder& b)
{
    b.callback("onBtnSkip", [this] { onBtnSkip(); });
}

void SkipUI::onBtnSkip()
{
    // A copy runs, since it may hand this screen another function.
    if (const auto skip = mSkipCallback)
        skip();
    close();
}

} // namespace auth
