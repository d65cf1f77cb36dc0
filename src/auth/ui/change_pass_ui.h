#pragma once

#include "auth/ui/login_screen.h"

namespace auth {

// Shows the stored account, and offers to play on with it, or with another, a guest's or a new one.
class ChangePassUI : public LoginScreen {
public:
    ChangePassUI(ui::Frame& frame, AuthModule& module);

    void bind(engine::Binder& b) override;

private:
    void onInit() override;
    void onShow(bool visible) override;
    void onBackKey() override;
    std::string offeredName() const;
    bool holdsGuestAccount() const;

    void onCurPassLogin();
    void onConfirmClick();
    void onOneKeyRegister();
    void onRegisterClick();
    // An account that is held by its token alone is lost with it, so the player is asked first.
    void askIfTokenHeld(int question, const Action& action);
    void onBrokenRsp(const gate::Broken& broken);

    engine::Handle<engine::Label> mLbCurPass;
    engine::Handle<engine::EditBox> mPassport;
    engine::Handle<engine::EditBox> mPassword;
};

} // namespace auth
