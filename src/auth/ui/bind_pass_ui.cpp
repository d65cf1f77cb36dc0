#include "auth/ui/bind_pass_ui.h"

#include "auth/logic/texts.h"

namespace auth {

void BindPassUI::bind(engine::Binder& b)
{
    ContactForm::bind(b);
    b.outlet("mTextPhonePassword", mTextPhonePassword);
    b.outlet("mTextPhoneConfirmPassword", mTextPhoneConfirmPassword);
    b.outlet("mTextEmailPassword", mTextEmailPassword);
    b.outlet("mTextEmailConfirmPassword", mTextEmailConfirmPassword);
    b.callback("onBindPhone", [this] { onBindPhone(); });
    b.callback("onSendEmail", [this] { onSendEmail(); });
}

void BindPassUI::onBuilt()
{
    setPlaceholder(*mTextPhonePassword, text::kChoosePassword);
    setPlaceholder(*mTextEmailPassword, text::kChoosePassword);
    setPlaceholder(*mTextPhoneConfirmPassword, text::kRepeatPassword);
    setPlaceholder(*mTextEmailConfirmPassword, text::kRepeatPassword);
    chainBoxes({mTextPhone, mTextPhoneMsg, mTextPhonePassword, mTextPhoneConfirmPassword},
               [this] { onBindPhone(); });
    chainBoxes({mTextEmail, mTextEmailPassword, mTextEmailConfirmPassword},
               [this] { onSendEmail(); });
}

void BindPassUI::onShown()
{
    if (isNewView())
        return;
    mService.lookUpAccount([this](const AccountRecord& record) {
        mEmail = record.isGuest ? "" : record.email.value_or(mEmail);
        if (mView)
            showTab();
    });
}

void BindPassUI::showTab()
{
    if (mType == Tab::Phone)
        showAlone(*mNodePhone);
    else if (mEmail.empty())
        showAlone(*mNodeEmail);
    else
        showBoundAddress();
}

void BindPassUI::showBoundAddress()
{
    mLbHaveBind->setText(boundAddressText(mEmail));
    showAlone(*mLbHaveBind);
}

void BindPassUI::onBindPhone()
{
    mService.bindGuestPhone(mTextPhone->text(), mTextPhoneMsg->text(), mTextPhonePassword->text(),
                            mTextPhoneConfirmPassword->text(), onSuccess([this] { close(); }));
}

void BindPassUI::onSendEmail()
{
    const std::string address = mTextEmail->text();
    const auto bound = [this, address] {
        mEmail = address;
        if (mView)
            showBoundAddress();
    };
    mService.bindGuestEmail(address, mTextEmailPassword->text(), mTextEmailConfirmPassword->text(),
                            onSuccess(bound));
}

} // namespace auth
