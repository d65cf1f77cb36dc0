#pragma once

#include "auth/ui/login_screen.h"

namespace auth {

// The three ways to an account as a screen of their own, each leading to another. Closing only
// hides its view.
class LogininitUI : public LoginScreen {
public:
    LogininitUI(ui::Frame& frame, AuthModule& module);

    void bind(engine::Binder& b) override;

private:
    void onInit() override;
    void onShow(bool visible) override;
    void onBackKey() override {}
    void leadTo(std::string_view screen);
    void onOneKeyRegister();
    void onAccountInfo(const gate::AccountInfo& info);

    int mSelectLine = 0;
};

} // namespace auth
