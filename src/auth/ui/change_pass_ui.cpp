#include "auth/ui/change_pass_ui.h"

#include "auth/logic/input_rules.h"
#include "auth/logic/texts.h"
#include "auth/ui/login_ui.h"
#include "ui/alert.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/loading_ui.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace auth {

ChangePassUI::ChangePassUI(ui::Frame& frame, AuthModule& module)
    : LoginScreen(frame, module, "changePassUI", ui::Closing::Detach)
{
    ui::UICenter& center = frame.center;
    center.registerOperation("showUI", *this, [this] { init(); });
    center.addObserver<gate::AccountInfo>([this](const auto&) { close(); }, *this);
    center.addObserver<gate::Broken>([this](const auto& broken) { onBrokenRsp(broken); }, *this);
}

void ChangePassUI::bind(engine::Binder& b)
{
    b.outlet("mLbCurPass", mLbCurPass);
    b.outlet("mPassport", mPassport);
    b.outlet("mPassword", mPassword);
    b.callback("onCurPassLogin", [this] { onCurPassLogin(); });
    b.callback("onConfirmClick", [this] { onConfirmClick(); });
    b.callback("onOneKeyRegister", [this] { onOneKeyRegister(); });
    b.callback("onRegisterClick", [this] { onRegisterClick(); });
}

void ChangePassUI::onShow(bool visible)
{
    UIBase::onShow(visible);
    if (!visible)
        return;
    const std::string typed = trimmed(mPassport->text());
    mPassport->setText(typed.empty() ? offeredName() : typed);
    mLbCurPass->setText(storedName());
}

void ChangePassUI::onInit()
{
    loadView("ccb/loginqiehuan.ccbi");
    if (!offeredName().empty())
        mPassword->setText(mLogic.getPassword());
    chainBoxes({mPassport, mPassword}, [this] { onConfirmClick(); });
}

void ChangePassUI::onBackKey()
{
    close();
    uncoverSelection();
}

// Nobody can log in by a guest's name.
std::string ChangePassUI::offeredName() const
{
    return mLogic.isGuest() ? "" : storedName();
}

bool ChangePassUI::holdsGuestAccount() const
{
    return mFrame.clientRole.hadToken() && offeredName().empty();
}

void ChangePassUI::onCurPassLogin()
{
    mLogic.forgetAttempt();
    if (mLogic.tokens().token.empty()) {
        mFrame.uiHelper.showFlowHint(text::kLoginExpired);
        offerFocus(mPassport->text().empty() ? mPassport : mPassword);
        return;
    }
    if (mFrame.clientRole.hadToken())
        mLogic.setIsVerifyAccountOk(true);
    dial(mLogic.getSelectLineZoneId(), [this](bool connected) {
        if (connected)
            close();
    });
    mFrame.audioWrapper.playEffect(ui::constants::Sounds::confirm);
}

void ChangePassUI::onConfirmClick()
{
    const auto confirmed = [this, name = mPassport->text(), password = mPassword->text()] {
        mLogic.setIsVerifyAccountOk(false);
        logIn(name, password);
    };
    mFrame.alert
        .create(holdsGuestAccount() ? text::kAskOtherAccount : text::kAskOtherAccountPlainly)
        .withTwoButtons(confirmed)
        .show();
}

void ChangePassUI::onOneKeyRegister()
{
    askIfTokenHeld(holdsGuestAccount() ? text::kAskNewGuest : text::kAskNewGuestPlainly, [this] {
        mLogic.setOneKeyRegister(true);
        mLogic.setIsVerifyAccountOk(false);
        dial(mLogic.getSelectLineZoneId());
    });
}

void ChangePassUI::onRegisterClick()
{
    close();
    mModule.cancelLogin();
    // The question may be declined, and then no panel follows.
    if (mFrame.clientRole.hadToken())
        uncoverSelection();
    askIfTokenHeld(holdsGuestAccount() ? text::kAskRegister : text::kAskRegisterPlainly,
                   [this] { mFrame.center.call("loginUI", "init", enumLoginUI::eRegister); });
}

void ChangePassUI::askIfTokenHeld(int question, const Action& action)
{
    if (mFrame.clientRole.hadToken())
        mFrame.alert.create(question).withTwoButtons(action).show();
    else
        action();
}

void ChangePassUI::onBrokenRsp(const gate::Broken& broken)
{
    if (!isVisible())
        return;
    switch (broken.reason) {
    case gate::Broken_VerifyAccountOk:
        mLogic.onVerifySuccess();
        close();
        uncoverSelection();
        mFrame.center.call("selectSvrUI", "showPass");
        break;
    case gate::Broken_RapidRegOk:
        // The login has taken the guest's account, and the server selection tells of it.
        mFrame.loadingUI.disable();
        close();
        break;
    case gate::Broken_AccountError:
        mPassword->setText("");
        break;
    default:
        break;
    }
}

} // namespace auth
