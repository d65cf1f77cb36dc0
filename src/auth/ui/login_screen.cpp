#include "auth/ui/login_screen.h"

#include "auth/logic/input_rules.h"
#include "auth/logic/texts.h"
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
        mFrame.loadingUI.disable();
        if (!connected)
            showNetworkFailure();
        if (then)
            then(connected);
    });
}

void LoginScreen::logIn(const std::string& name, const std::string& password)
{
    if (const auto hint = checkLoginPassword(password))
        return mFrame.uiHelper.showFlowHint(*hint);
    mLogic.setPassport(trimmed(name));
    mLogic.setPassword(password);
    dial(mLogic.getSelectLineZoneId());
}

void LoginScreen::uncoverSelection() const
{
    if (!mFrame.center.getZelf("selectSvrUI")->view() && !mFrame.net.hasRole())
        mFrame.center.call("selectSvrUI", "show");
}

void LoginScreen::chainBoxes(std::vector<Handle<EditBox>> boxes, Action send)
{
    for (std::size_t index = 0; index < boxes.size(); ++index) {
        const Handle<EditBox> box = boxes[index];
        const Handle<EditBox> next = boxes[(index + 1) % boxes.size()];
        const Action goOn = [next] { next->beginEditing(); };
        box->setDoneHandler(index + 1 < boxes.size() ? goOn : send);
        box->setKeyHandler([box, goOn](KeyCode key) {
            if (key != KeyCode::KEY_TAB || !box->isEditing())
                return false;
            goOn();
            return true;
        });
    }
}

void LoginScreen::restButton(Control& button, double seconds)
{
    button.setEnabled(false);
    button.runAction(
        act::sequence({act::delay(seconds), act::call([&button] { button.setEnabled(true); })}));
}

} // namespace auth
