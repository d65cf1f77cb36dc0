/*
 * Drives the form that ties a phone number or an e-mail address to an account. Each showing asks
 * the account service what is bound, and the answer decides whether a tab offers its input fields
 * or the contact already there. The known contacts are kept between showings and dropped when new
 * account information arrives.
 */
#include "auth/ui/formal_bind_pass_ui.h"

#include "ui/ui_center.h"

namespace auth {

FormalBindPassUI::FormalBindPassUI(ui::Frame& frame, AuthModule& module)
    : ContactForm(frame, module, "formalBindPassUI", "ccb/zhbangding2.ccbi")
{
    // The next login may be another account's.
    const auto forget = [this](const gate::AccountInfo&) {
        mPhone.clear();
        mEmail.clear();
    };
    frame.center.addObserver<gate::AccountInfo>(forget, *this);
}

void FormalBindPassUI::bind(engine::Binder& b)
{
    ContactForm::bind(b);
    b.outlet("mLabelEmail", mLabelEmail);
    b.callback("onBind", [this] { onBind(); });
    b.callback("onSendEmail", [this] { onSendEmail(); });
}

void FormalBindPassUI::onBuilt()
{
    chainBoxes({mTextPhone, mTextPhoneMsg}, [this] { onBind(); });
    chainBoxes({mTextEmail}, [this] { onSendEmail(); });
}

void FormalBindPassUI::onShown()
{
    mService.lookUpAccount([this](const AccountRecord& record) { onLookedUp(record); });
}

void FormalBindPassUI::showTabWith(const std::string& phone, const std::string& email)
{
    if (mType == Tab::Phone) {
        showAlone(phone.empty() ? *mNodePhone : *mLbHaveBind);
    } else {
        mLabelEmail->setText(boundAddressText(email));
        showAlone(email.empty() ? *mNodeEmail : *mLabelEmail);
    }
}

void FormalBindPassUI::onLookedUp(const AccountRecord& record)
{
    const std::string email = record.email.value_or("");
    if (!email.empty())
        mEmail = email;
    // A record without a number keeps the known one, while a present but empty number clears it.
    mPhone = record.telno.value_or(mPhone);
    // A missing name leaves mIsFormal as it was; a present one sets it, to false if empty.
    if (record.accountName)
        mIsFormal = !record.accountName->empty();
    // The contacts are stored even when the view has gone by the time the answer comes; only
    // drawing needs it.
    if (mView)
        showTabWith(mPhone, email);
}

void FormalBindPassUI::onBind()
{
    // Copied now, because the box may hold other text by the time the request succeeds.
    const std::string phone = mTextPhone->text();
    const auto bound = [this, phone] {
        mPhone = phone;
        if (mView)
            showAlone(*mLbHaveBind);
    };
    mService.bindFormalPhone(phone, mTextPhoneMsg->text(), onSuccess(bound));
}

void FormalBindPassUI::onSendEmail()
{
    // mIsFormal starts false, so nothing is sent before a lookup has returned a non-empty account
    // name.
    if (mIsFormal)
        mService.bindFormalEmail(mTextEmail->text(), onSuccess({}));
}

} // namespace auth
