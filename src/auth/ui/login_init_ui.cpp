/*
 * Offers one-key registration or the way to the register and login screens. Showing the view reads
 * the stored line, a one-key registration dials it, and the account information that comes back is
 * saved to the settings before the screen closes.
 */
#include "auth/ui/login_init_ui.h"

#include "auth/logic/texts.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"

namespace auth {

LogininitUI::LogininitUI(ui::Frame& frame, AuthModule& module)
    : LoginScreen(frame, module, "logininitUI", ui::Closing::Hide)
{
    ui::UICenter& center = frame.center;
    center.registerOperation("showUI", *this, [this] { init(); });
    center.addObserver<gate::AccountInfo>([this](const auto& info) { onAccountInfo(info); }, *this);
}

void LogininitUI::bind(engine::Binder& b)
{
    b.callback("onOneKeyRegister", [this] { onOneKeyRegister(); });
    b.callback("onRegister", [this] { leadTo("registerUI"); });
    b.callback("onLogin", [this] { leadTo("loginUI"); });
}

void LogininitUI::onInit()
{
    loadView("ccb/loginchushi.ccbi");
}

void LogininitUI::onShow(bool visible)
{
    UIBase::onShow(visible);
    // Read anew each time: the gate will be asked for the stored line, whichever was connected to.
    if (visible)
        mSelectLine = int(mFrame.settings.getInteger(setting::kLastLine));
}

void LogininitUI::leadTo(std::string_view screen)
{
    mFrame.center.call(screen, "init");
    close();
}

void LogininitUI::onOneKeyRegister()
{
    role::ClientRole& clientRole = mFrame.clientRole;
    // Marks the registration as started here; onAccountInfo() tells its own guest by this mark.
    clientRole.setOneKeyRegisterType(role::enumOneKeyRegisterType::initUIType);
    // The comparison needs the previous line, so it stands before the call that overwrites it.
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
    // Closing only hides the view, so mView stays set after the first opening and a hidden screen
    // still stores tokens. Before that, or when the account is neither this screen's guest nor
    // from a uilogin, the message is left alone.
    if (!mView || (!isOwnGuest && clientRole.getLoginType() != role::enumLoginType::uilogin))
        return;
    // Only a guest gets the fixed name; otherwise the stored name stays and just the token is
    // replaced.
    if (isOwnGuest)
        mFrame.settings.setText(setting::kUserName, mFrame.strtb.localstring(text::kGuestName));
    mFrame.settings.setText(setting::kUserToken, info.token);
    close();
}

} // namespace auth
