#pragma once

#include "auth/logic/auth_module.h"
#include "engine/controls/edit_box.h"
#include "ui/ui_base.h"

namespace auth {

// What the screens on the way into the game share: the login's logic, connecting to a server line,
// and the keyboard handling of a form.
class LoginScreen : public ui::UIBase {
public:
    LoginScreen(ui::Frame& frame, AuthModule& module, std::string name, ui::Closing closing)
        : UIBase(frame, std::move(name), closing), mModule(module), mLogic(module.authLogic())
    {
    }

protected:
    using Action = std::function<void()>;

    std::string storedName() const;
    void showNetworkFailure() const;

    // Holds every touch back until the gate has answered the login, and tells the player when none
    // can be reached. `then` hears whether one was.
    void dial(int zoneId, AuthModule::Answer then = {});
    // Connects to the selected line with what was typed, if the password can be one at all.
    void logIn(const std::string& name, const std::string& password);

    // For a panel that closes without a login: ends one that is under way, and brings back the
    // server selection, which the gate's key offer may have removed.
    void uncoverSelection() const;

    // Done and Tab lead from each box to the next, Shift+Tab back; Done in the last sends the form.
    static void chainBoxes(std::vector<engine::Handle<engine::EditBox>> boxes, Action send);
    // Starts typing in the box, unless the player is busy with another box or an alert.
    void offerFocus(const engine::Handle<engine::EditBox>& box) const;
    // Disables the button for a while.
    static void restButton(engine::Control& button, double seconds);

    AuthModule& mModule;
    AuthLogic& mLogic;
};

} // namespace auth
