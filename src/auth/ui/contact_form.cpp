#include "auth/ui/contact_form.h"

#include "auth/logic/texts.h"
#include "ui/motion.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"

namespace auth {

using namespace engine;

namespace {

constexpr double kSecondsBetweenCodes = 10;

} // namespace

ContactForm::ContactForm(ui::Frame& frame, AuthModule& module, std::string name,
                         std::string document)
    : LoginScreen(frame, module, std::move(name), ui::Closing::Detach),
      mService(module.accountService()), mDocument(std::move(document))
{
    ui::UICenter& center = frame.center;
    // "show" with false keeps what was typed, which closing does not.
    center.registerOperation("show", *this, [this](const ui::Arguments& arguments) {
        if (arguments[0].flag())
            init();
        else if (mView)
            mView->setVisible(false);
    });
    const auto onCodeReply = [this](const gate::SendSmsCodeRe& reply) {
        if (isVisible())
            mService.onSmsCodeReply(reply);
    };
    center.addObserver<gate::SendSmsCodeRe>(onCodeReply, *this);
}

void ContactForm::bind(Binder& b)
{
    b.outlet("mBtnPhoneBind", mBtnPhoneBind);
    b.outlet("mBtnEmailBind", mBtnEmailBind);
    b.outlet("mNodePhone", mNodePhone);
    b.outlet("mTextPhone", mTextPhone);
    b.outlet("mTextPhoneMsg", mTextPhoneMsg);
    b.outlet("mGetPhoneMsg", mGetPhoneMsg);
    b.outlet("mNodeEmail", mNodeEmail);
    b.outlet("mTextEmail", mTextEmail);
    b.outlet("mLbHaveBind", mLbHaveBind);
    b.callback("onPhoneBind", [this](Control& button) { onTab(button, Tab::Phone); });
    b.callback("onEmailBind", [this](Control& button) { onTab(button, Tab::Email); });
    b.callback("onGetPhoneMsg", [this] { onGetPhoneMsg(); });
    b.callback("onClose", [this] { close(); });
}

void ContactForm::onShow(bool visible)
{
    UIBase::onShow(visible);
    if (visible)
        onShown();
}

void ContactForm::onInit()
{
    loadView(mDocument);
    mTabs = {};
    mTabs.addTab(*mBtnPhoneBind);
    mTabs.addTab(*mBtnEmailBind);
    mTabs.init();
    mType = Tab::Phone;
    setPlaceholder(*mTextPhone, text::kEnterPhoneNumber);
    setPlaceholder(*mTextPhoneMsg, text::kEnterCode);
    setPlaceholder(*mTextEmail, text::kEnterEmailAddress);
    showAlone(*mNodePhone);
    onBuilt();
}

void ContactForm::onTab(Node& button, Tab tab)
{
    if (!mTabs.onClick(button))
        return;
    mType = tab;
    showTab();
}

void ContactForm::onGetPhoneMsg()
{
    if (mService.sendSmsCode(mTextPhone->text()))
        restButton(*mGetPhoneMsg, kSecondsBetweenCodes);
}

void ContactForm::showAlone(Node& part)
{
    if (!part.isVisible())
        ui::fadeIn(part);
    for (const auto& other : part.parent()->children())
        other->setVisible(other.get() == &part);
    // A notice is as wide as its text.
    if (Node* tick = part.find("tick"))
        tick->setPosition({part.contentSize().width / 2, tick->position().y});
}

void ContactForm::setPlaceholder(EditBox& box, int textId) const
{
    box.setPlaceholder(mFrame.strtb.localstring(textId));
}

std::string ContactForm::boundAddressText(const std::string& address) const
{
    return mFrame.strtb.localstring(text::kBoundAddress) + address;
}

AccountService::Done ContactForm::onSuccess(Action action)
{
    return [action = std::move(action)](AccountService::Outcome outcome) {
        if (action && outcome == AccountService::Outcome::Success)
            action();
    };
}

} // namespace auth
