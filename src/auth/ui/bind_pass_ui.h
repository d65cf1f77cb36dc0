#pragma once

#include "auth/ui/contact_form.h"

namespace auth {

// Turns a guest's account into a formal one: a phone number or an e-mail address becomes its name,
// with a password that is chosen here.
class BindPassUI : public ContactForm {
public:
    BindPassUI(ui::Frame& frame, AuthModule& module)
        : ContactForm(frame, module, "bindPassUI", "ccb/zhbangding.ccbi")
    {
    }

    void bind(engine::Binder& b) override;

private:
    void onBuilt() override;
    void onShown() override;
    void showTab() override;
    void exit() override { mEmail.clear(); }

    void showBoundAddress();
    void onBindPhone();
    void onSendEmail();

    // Empty unless the account is known to be bound to an address.
    std::string mEmail;

    engine::Handle<engine::EditBox> mTextPhonePassword;
    engine::Handle<engine::EditBox> mTextPhoneConfirmPassword;
    engine::Handle<engine::EditBox> mTextEmailPassword;
    engine::Handle<engine::EditBox> mTextEmailConfirmPassword;
};

} // namespace auth
