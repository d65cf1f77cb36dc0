#pragma once

#include "auth/ui/contact_form.h"

namespace auth {

// Adds a phone number or an e-mail address to an account that has a password already.
class FormalBindPassUI : public ContactForm {
public:
    FormalBindPassUI(ui::Frame& frame, AuthModule& module);

    void bind(engine::Binder& b) override;

private:
    void onBuilt() override;
    void onShown() override;
    void showTab() override { showTabWith(mPhone, mEmail); }

    void showTabWith(const std::string& phone, const std::string& email);
    void onLookedUp(const AccountRecord& record);
    void onBind();
    void onSendEmail();

    // What the service has told; empty for none.
    std::string mPhone;
    std::string mEmail;
    bool mIsFormal = false;

    engine::Handle<engine::Label> mLabelEmail;
};

} // namespace auth
