#pragma once

#include "auth/ui/login_screen.h"

namespace auth {

// A form that takes a user name and a password twice. Closing only hides its view.
class NameForm : public LoginScreen {
public:
    void bind(engine::Binder& b) override;

protected:
    struct Kind {
        const char* screen;
        const char* document;
        const char* confirmCallback;
        int z = 0;
    };

    NameForm(ui::Frame& frame, AuthModule& module, Kind kind);

    void onShow(bool visible) override;
    virtual void confirm() = 0;
    virtual void cancel() { close(); }

    engine::Handle<engine::EditBox> mPass;
    engine::Handle<engine::EditBox> mPassWord;
    engine::Handle<engine::EditBox> mPassWordConfirm;

private:
    void onInit() override;
    void onBackKey() override { cancel(); }

    Kind mKind;
};

// Makes a new account by user name.
class RegisterUI : public NameForm {
public:
    RegisterUI(ui::Frame& frame, AuthModule& module);

private:
    void confirm() override;
    void cancel() override;
    void onShow(bool visible) override;
    bool isFromAccountSwitch() const;
};

// Gives the guest's account behind the token a user name and a password.
class LoginbindUI : public NameForm {
public:
    LoginbindUI(ui::Frame& frame, AuthModule& module);

private:
    void confirm() override;
    void closeIfBound();
    void closeWithName();
};

} // namespace auth
