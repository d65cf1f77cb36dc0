/*
 * Switches between the choice of account, the login form and the registration form, of which one
 * is visible at a time. A login goes out through logIn() and its verdict returns as a gate::Broken
 * message, whereas a registration is answered by the account service through a callback. Both
 * successes meet in closeWithAccount(), which hands the player back to the server selection.
 * Account information from the gate closes the screen as well.
 */
#include "auth/ui/login_ui.h"

#include "auth/logic/input_rules.h"
#include "auth/logic/texts.h"
#include "base/strings.h"
#include "ui/loading_ui.h"
#include "ui/motion.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace auth {

using namespace engine;
using enum enumLoginUI;

LoginUI::LoginUI(ui::Frame& frame, AuthModule& module)
    : LoginScreen(frame, module, "loginUI", ui::Closing::Detach)
{
    ui::UICenter& center = frame.center;
    // Both names do the same; the optional argument picks the panel.
    for (const char* operation : {"init", "show"})
        center.registerOperation(operation, *this,
                                 [this](const ui::Arguments& arguments) { open(arguments[0]); });
    center.addObserver<gate::Broken>([this](const auto& broken) { onBrokenRsp(broken); }, *this);
    center.addObserver<gate::AccountInfo>([this](const auto&) { close(); }, *this);
}

void LoginUI::bind(Binder& b)
{
    b.outlet("mInitLoginBack", mInitLoginBack);
    b.outlet("mLoginBack", mLoginBack);
    b.outlet("mRegisterBack", mRegisterBack);
    b.outlet("mEditName", mEditName);
    b.outlet("mEditPassword", mEditPassword);
    b.outlet("mPass", mPass);
    b.outlet("mPassWord", mPassWord);
    b.outlet("mPassWordConfirm", mPassWordConfirm);
    b.callback("onOneKeyRegister", [this] { onOneKeyRegister(); });
    b.callback("onLogin", [this] { switchUI(eLogin); });
    b.callback("onRegister", [this] { switchUI(eRegister); });
    b.callback("onConfirmClick", [this] { onConfirmClick(); });
    b.callback("onCancelClick", [this] { switchUI(eInitLogin); });
    b.callback("onRegConfirmClick", [this] { onRegConfirmClick(); });
    b.callback("onRegCancelClick", [this] { onRegCancelClick(); });
}

void LoginUI::open(const ui::Value& panel)
{
    // The view must exist before switchUI() uses the outlets.
    init();
    // Without an argument, a player who had a token starts at the login form and others at the
    // choice. A number is taken as enumLoginUI, which counts from 1, so 2 opens the login form.
    if (panel.isNothing())
        switchUI(mFrame.clientRole.hadToken() ? eLogin : eInitLogin);
    else
        switchUI(enumLoginUI(panel.number()));
}

void LoginUI::onInit()
{
    loadView("ccb/login.ccbi");
    chainBoxes({mEditName, mEditPassword}, [this] { onConfirmClick(); });
    chainBoxes({mPass, mPassWord, mPassWordConfirm}, [this] { onRegConfirmClick(); });
}

void LoginUI::onBackKey()
{
    // On the choice of account neither form is visible, and the key does nothing.
    if (mRegisterBack->isVisible())
        onRegCancelClick();
    else if (mLoginBack->isVisible())
        switchUI(eInitLogin);
}

void LoginUI::switchUI(enumLoginUI kind)
{
    // Any value other than the first two ends at the registration panel.
    Node& chosen = *(kind == eInitLogin ? mInitLoginBack
                     : kind == eLogin   ? mLoginBack
                                        : mRegisterBack);
    for (const Handle<Node>& panel : {mInitLoginBack, mLoginBack, mRegisterBack})
        panel->setVisible(panel == &chosen);
    ui::fadeIn(chosen);
    // The growing window is optional: a panel without a child named "panel" only fades in.
    if (Node* window = chosen.find("panel"))
        ui::growIn(*window);
    // The first panel has no box to type in.
    if (kind != eInitLogin)
        (kind == eLogin ? mEditName : mPass)->beginEditing();
}

void LoginUI::onOneKeyRegister()
{
    // Set before dialling, as logIn() may have left the flag cleared.
    mLogic.setOneKeyRegister(true);
    dial(mLogic.getSelectLineZoneId());
}

void LoginUI::onRegConfirmClick()
{
    using Outcome = AccountService::Outcome;
    const auto done = [this](Outcome outcome) {
        if (outcome == Outcome::HttpFailure)
            return showNetworkFailure();
        mFrame.loadingUI.disable();
        if (outcome == Outcome::Success)
            closeWithAccount();
        else
            offerFocus(mPass);
    };
    // A false result keeps the player on the form. offerFocus() then leaves the focus alone if an
    // alert is up or another box has it.
    if (!mModule.accountService().registerUserName(trimmed(mPass->text()), mPassWord->text(),
                                                   mPassWordConfirm->text(), done))
        offerFocus(mPass);
}

// A freshly registered account has no token yet, but is there to go back to.
void LoginUI::onRegCancelClick()
{
    if (!mFrame.clientRole.hadToken() && !mLogic.getIsVerifyAccountOk())
        return switchUI(eInitLogin);
    close();
    uncoverSelection();
}

void LoginUI::onBrokenRsp(const gate::Broken& broken)
{
    if (broken.reason == gate::Broken_AccountError) {
        // Only the box needs a visible screen. offerFocus() does its own checks, and the hint
        // appears in either case, since other screens can send a password through logIn() too.
        if (isVisible())
            mEditPassword->setText("");
        offerFocus(mEditPassword);
        mFrame.uiHelper.showFlowHint(text::kWrongPassword);
    } else if (broken.reason == gate::Broken_VerifyAccountOk && isVisible()) {
        // The order decides when both boxes are filled: with " Hero1 " in mPass and "Knight2" in
        // mEditName, "hero1" is stored first and then replaced by "knight2". Empty boxes leave the
        // stored name alone.
        for (const Handle<EditBox>& box : {mPass, mEditName})
            if (const std::string name = lowerCase(trimmed(box->text())); !name.empty())
                mFrame.settings.setText(setting::kUserName, name);
        // Comes after the boxes are read, because this screen detaches its view on closing.
        closeWithAccount();
        mLogic.onVerifySuccess();
    }
}

void LoginUI::closeWithAccount()
{
    close();
    // Also cancels a login under way, and brings the selection back if its view is gone, so that
    // "showPass" below finds it in place.
    uncoverSelection();
    mFrame.center.call("selectSvrUI", "showPass");
}

} // namespace auth
