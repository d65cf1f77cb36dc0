/*
 * Gives the login screens their common steps: checking what was typed, dialling a line under the
 * loading overlay, and moving the focus through a form. logIn() places the credentials in the
 * login logic and then dials. The outcome of connecting comes back through a callback, which
 * handles failure here and then informs the caller.
 */
#include "auth/ui/login_screen.h"

#include "auth/logic/input_rules.h"
#include "auth/logic/texts.h"
#include "engine/director.h"
#include "ui/alert.h"
#include "ui/loading_ui.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace auth {

using namespace engine;

std::string LoginScreen::storedName() const
{
    return mFrame.settings.getText(setting::kUserName);
}

void LoginScreen::showNetworkFailure() const
{
    mFrame.alert.create(text::kNetworkFailure).withOneButton().show();
}

void LoginScreen::dial(int zoneId, AuthModule::Answer then)
{
    mFrame.loadingUI.enable();
    mModule.connect(zoneId, [this, then = std::move(then)](bool connected) {
        // A gate that has answered goes on with the login, whose end takes the overlay away.
        if (!connected) {
            mFrame.loadingUI.disable();
            showNetworkFailure();
        }
        // The default argument is an empty function, and calling one would throw.
        if (then)
            then(connected);
    });
}

void LoginScreen::logIn(const std::string& name, const std::string& password)
{
    // A name of blanks alone counts as empty, and the same trimmed form is passed on below.
    if (trimmed(name).empty())
        return mFrame.uiHelper.showFlowHint(text::kFillEveryField);
    if (const auto hint = checkLoginPassword(password))
        return mFrame.uiHelper.showFlowHint(*hint);
    // Everything goes into mLogic before dialling, since dial() is given only the zone. The
    // one-key flag is cleared because LoginUI's guest button may have set it earlier.
    mLogic.setOneKeyRegister(false);
    mLogic.setPassport(trimmed(name));
    mLogic.setPassword(password);
    dial(mLogic.getSelectLineZoneId());
}

void LoginScreen::uncoverSelection() const
{
    mModule.cancelLogin();
    // The selection is shown only if it has no view yet and no role is in the game.
    if (!mFrame.center.getZelf("selectSvrUI")->view() && !mFrame.net.hasRole())
        mFrame.center.call("selectSvrUI", "show");
}

void LoginScreen::chainBoxes(std::vector<Handle<EditBox>> boxes, Action send)
{
    const std::size_t count = boxes.size();
    for (std::size_t index = 0; index < count; ++index) {
        // The handles are copied into the handlers, because the vector is gone once this function
        // returns.
        const Handle<EditBox> box = boxes[index];
        const Handle<EditBox> next = boxes[(index + 1) % count];
        // The count is added before 1 is taken away, as an unsigned index of 0 would wrap. With
        // three boxes, index 0 gives (0 + 3 - 1) % 3 = 2, the last box. A single box is its own
        // neighbour on both sides.
        const Handle<EditBox> previous = boxes[(index + count - 1) % count];
        if (index + 1 < count) {
            box->setDoneHandler([next] { next->beginEditing(); });
        } else {
            // The box keeps the focus, so that the player can go on typing after a hint.
            box->setDoneHandler([box, send] {
                box->beginEditing();
                send();
            });
        }
        box->setKeyHandler([box, next, previous](KeyCode key) {
            // Every box has its own key handler, so isEditing() singles out the one with the
            // focus.
            if (key != KeyCode::KEY_TAB || !box->isEditing())
                return false;
            (box->director().input().isShiftHeld() ? previous : next)->beginEditing();
            return true;
        });
    }
}

void LoginScreen::offerFocus(const Handle<EditBox>& box) const
{
    // The handle is tested first, so this may be called while the form has no view.
    if (box && box->isShown() && !mFrame.director.input().textFocus() && !mFrame.alert.isShowing())
        box->beginEditing();
}

void LoginScreen::restButton(Control& button, double seconds)
{
    button.setEnabled(false);
    // The action captures the button by reference and runs on that same button, so it must not
    // outlive it.
    button.runAction(
        act::sequence({act::delay(seconds), act::call([&button] { button.setEnabled(true); })}));
}

} // namespace auth
