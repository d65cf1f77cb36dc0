/*
 * Puts the waiting overlay up and takes it down. Both calls end the running limit, so only the
 * latest `enable` decides when the overlay goes by itself.
 */
#include "ui/loading_ui.h"

#include "engine/director.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/motion.h"

namespace ui {

using namespace engine;

void LoadingUI::enable(std::optional<double> seconds, double patience)
{
    // A popup on another scene could still count as open while it covers nothing here, so it is
    // removed first.
    if (mPopup && mPopup->parent() != &mFrame.director.runningScene())
        mPopup->removeFromParent();
    if (!isEnabled()) {
        Handle<Node> sign, spinner;
        mPopup = Popup::open(mFrame, "ccb/loading.ccbi", constants::ZOrder::loading,
                             [&](Binder& b, Popup&) {
                                 b.outlet("mSign", sign);
                                 b.outlet("mSpinner", spinner);
                             });
        sign->setAlpha(0);
        runInRealTime(*sign, act::sequence({act::delay(patience), act::fadeIn(0.25)}));
        runInRealTime(*spinner, act::forever(act::rotateBy(1, 360)));
    }

    // Calling with 5 seconds and then with none leaves the overlay up until `disable`.
    mLimit.cancel();
    if (seconds)
        mLimit =
            mFrame.director.realTime().scheduleOnce([this] { disable(); }, *seconds, mPopup.get());
}

void LoadingUI::disable()
{
    mLimit.cancel();
    if (mPopup)
        mPopup->close();
}

} // namespace ui
