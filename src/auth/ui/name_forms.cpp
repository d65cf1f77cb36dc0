/*
 * Runs two forms that take a user name and a password twice: one makes an account, the other gives
 * a guest's account its name. The shared base binds the three boxes, loads the view its kind names
 * and leads the button to the virtual confirm(). Each confirm() hands the texts to the account
 * service with a callback, and the form stays open until that callback closes it.
 */
#include "auth/ui/name_forms.h"

#include "auth/logic/texts.h"
#include "ui/constants.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace auth {

using Outcome = AccountService::Outcome;

NameForm::NameForm(ui::Frame& frame, AuthModule& module, Kind kind)
    : LoginScreen(frame, module, kind.screen, ui::Closing::Hide), mKind(kind)
{
}

void NameForm::bind(engine::Binder& b)
{
    b.outlet("mPass", mPass);
    b.outlet("mPassWord", mPassWord);
    b.outlet("mPassWordConfirm", mPassWordConfirm);
    // The button's callback has another name in each form's document, so it comes from the kind.
    b.callback(mKind.confirmCallback, [this] {
        confirm();
        offerFocus(mPass);
    });
    b.callback("onCancelClick", [this] { cancel(); });
}

void NameForm::onInit()
{
    loadView(mKind.document, {.z = mKind.z});
    chainBoxes({mPass, mPassWord, mPassWordConfirm}, [this] { confirm(); });
}

void NameForm::onShow(bool visible)
{
    UIBase::onShow(visible);
    offerFocus(mPass);
}

RegisterUI::RegisterUI(ui::Frame& frame, AuthModule& module)
    : NameForm(frame, module,
               {"registerUI", "ccb/loginzhuce.ccbi", "onConfirmClick",
                ui::constants::ZOrder::registration})
{
}

void RegisterUI::confirm()
{
    const auto done = [this](Outcome outcome) {
        if (outcome == Outcome::HttpFailure)
            showNetworkFailure();
        // Without success the form stays open with its texts, ready for another try.
        if (outcome != Outcome::Success)
            return;
        if (isFromAccountSwitch())
            mFrame.center.call("changePassUI", "hide");
        close();
        uncoverSelection();
        mFrame.center.call("selectSvrUI", "showPass");
    };
    mModule.accountService().registerUserName(mPass->text(), mPassWord->text(),
                                              mPassWordConfirm->text(), done);
}

void RegisterUI::cancel()
{
    close();
    if (!isFromAccountSwitch())
        mFrame.center.call("logininitUI", "showUI");
}

void RegisterUI::onShow(bool visible)
{
    // Closing only hides the view, so a password typed earlier would still stand in the boxes at
    // the next opening.
    if (!visible)
        for (const auto& box : {mPass, mPassWord, mPassWordConfirm})
            box->setText("");
    NameForm::onShow(visible);
}

bool RegisterUI::isFromAccountSwitch() const
{
    return mFrame.clientRole.getLoginType() == role::enumLoginType::uichangepass;
}

LoginbindUI::LoginbindUI(ui::Frame& frame, AuthModule& module)
    : NameForm(frame, module, {"loginbindUI", "ccb/loginbangding.ccbi", "onBind"})
{
}

void LoginbindUI::confirm()
{
    const auto done = [this](Outcome outcome) {
        // A refusal may only mean that the account is bound already, so it leads to one more
        // question instead of an end. Other failures leave the form as it is.
        if (outcome == Outcome::Success)
            closeWithName();
        else if (outcome == Outcome::Refused)
            closeIfBound();
    };
    mModule.accountService().bindGuestUserName(mPass->text(), mPassWord->text(),
                                               mPassWordConfirm->text(), done);
}

// By an earlier request, with another name or password, whose answer was lost.
void LoginbindUI::closeIfBound()
{
    const auto act = [this](AccountService::Verdict verdict) {
        // With another verdict the form stays open, and the player can try another name.
        if (verdict != AccountService::Verdict::Formal)
            return;
        mFrame.uiHelper.showFlowHint(text::kAlreadyBound);
        closeWithName();
    };
    mModule.accountService().checkFormalAccount([this] { return isVisible(); }, act);
}

void LoginbindUI::closeWithName()
{
    mFrame.center.call("selectSvrUI", "showPass");
    close();
}

} // namespace auth
