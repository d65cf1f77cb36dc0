#pragma once

#include "auth/ui/login_screen.h"
#include "ui/button_groups.h"

namespace auth {

// Binds a phone number or an e-mail address to the account that is logged in: two tabs over one
// place, which shows the tab's form or what is bound already. Closing drops the view.
class ContactForm : public LoginScreen {
public:
    void bind(engine::Binder& b) override;

protected:
    enum class Tab { Phone = 1, Email };

    ContactForm(ui::Frame& frame, AuthModule& module, std::string name, std::string document);

    // The document has been loaded, and shows the phone form.
    virtual void onBuilt() = 0;
    virtual void onShown() = 0;
    // Shows what belongs to `mType`.
    virtual void showTab() = 0;

    // One of the children of the shared place, and none of the others.
    void showAlone(engine::Node& part);
    void setPlaceholder(engine::EditBox& box, int textId) const;
    std::string boundAddressText(const std::string& address) const;
    // For a request: `action` runs if it succeeds.
    static AccountService::Done onSuccess(Action action);

    AccountService& mService;
    Tab mType = Tab::Phone;

    engine::Handle<engine::Node> mNodePhone;
    engine::Handle<engine::EditBox> mTextPhone;
    engine::Handle<engine::EditBox> mTextPhoneMsg;
    engine::Handle<engine::Node> mNodeEmail;
    engine::Handle<engine::EditBox> mTextEmail;
    engine::Handle<engine::Label> mLbHaveBind;

private:
    void onInit() override;
    void onShow(bool visible) override;
    void onTab(engine::Node& button, Tab tab);
    void onGetPhoneMsg();

    std::string mDocument;
    ui::UITab mTabs;
    engine::Handle<engine::Button> mBtnPhoneBind;
    engine::Handle<engine::Button> mBtnEmailBind;
    engine::Handle<engine::Button> mGetPhoneMsg;
};

} // namespace auth
