#pragma once

#include "auth/ui/login_screen.h"

namespace auth {

enum class enumLoginUI { eInitLogin = 1, eLogin, eRegister };

// For a player without an account at hand: the choice between a guest's account, an own one and a
// new one, and the forms of the last two. "init" may name the panel to open with.
class LoginUI : public LoginScreen {
public:
    LoginUI(ui::Frame& frame, AuthModule& module);

    void bind(engine::Binder& b) override;

private:
    void open(const ui::Value& panel);
    void onInit() override;
    void onBackKey() override;
    void switchUI(enumLoginUI kind);

    void onOneKeyRegister();
    void onConfirmClick() { logIn(mEditName->text(), mEditPassword->text()); }
    void onRegConfirmClick();
    void onRegCancelClick();
    void onBrokenRsp(const gate::Broken& broken);
    void closeWithAccount();

    engine::Handle<engine::Node> mInitLoginBack;
    engine::Handle<engine::Node> mLoginBack;
    engine::Handle<engine::Node> mRegisterBack;
    engine::Handle<engine::EditBox> mEditName;
    engine::Handle<engine::EditBox> mEditPassword;
    engine::Handle<engine::EditBox> mPass;
    engine::Handle<engine::EditBox> mPassWord;
    engine::Handle<engine::EditBox> mPassWordConfirm;
};

} // namespace auth
