#include "auth/ui/login_init_ui.h"

#include "auth/logic/texts.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"

namespace auth {

LogininitUI::LogininitUI(ui::Frame& frame, AuthModule& module)
    : LoginScreen(frame, module, "logininitUI")
{
    ui::UICenter& center = frame.center;
    for (const char* operation : {"init", "show", "showUI"})
        center.registerOperation(operation, *this, [this] { show(); });
    center.registerOperation("hide", *this, [this] { hide(); });
    center.addObserver<gate::AccountInfo>([this](const auto& info) { onAccountInfo(info); }, *this);
}

void LogininitUI::bind(engine::Binder& b)
{
    b.callback("onOneKeyRegister", [this] { onOneKeyRegister(); });
    b.callback("onRegister", [this] { leadTo("registerUI"); });
    b.callback("onLogin", [this] { leadTo("loginUI"); });
}

void LogininitUI::show()
{
    if (!mView)
        loadView("ccb/loginchushi.ccbi");
    // Read anew each time: the gate will be asked for the stored line, whichever was dialled.
    mSelectLine = int(mFrame.settings.getInteger(setting::kLastLine));
    present();
}

void LogininitUI::hide()
{
    if (mView)
        mView->setVisible(false);
}

void LogininitUI::leadTo(std::string_view screen)
{
    mFrame.center.call(screen, "init");
    hide();
}

void LogininitUI::onOneKeyRegister()
{
    role::ClientRole& clientRole = mFrame.clientRole;
    clientRole.setOneKeyRegisterType(role::enumOneKeyRegisterType::initUIType);
    if (mSelectLine != clientRole.getLastSelectLine())
        clientRole.switchLogin();
    clientRole.setLastSelectLine(mSelectLine);
    dial(mSelectLine);
}

void LogininitUI::onAccountInfo(const gate::AccountInfo& info)
{
    const role::ClientRole& clientRole = mFrame.clientRole;
    const bool isOwnGuest =
        clientRole.getOneKeyRegisterType() == role::enumOneKeyRegisterType::initUIType;
    if (!mView || (!isOwnGuest && clientRole.getLoginType() != role::enumLoginType::uilogin))
        return;
    if (isOwnGuest)
        mFrame.settings.setText(setting::kUserName, mFrame.strtb.localstring(text::kGuestName));
    mFrame.settings.setText(setting::kUserToken, info.token);
    hide();
}

} // namespace auth
