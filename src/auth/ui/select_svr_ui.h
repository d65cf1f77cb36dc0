#pragma once

#include "auth/ui/line_picker.h"
#include "auth/ui/login_screen.h"
#include "auth/ui/title_scenery.h"
#include "engine/controls/button.h"

namespace auth {

// The first screen, and the one that the client falls back to: the intro, the account that will
// play, the choice of a line, and the way in.
class SelectSvrUI : public LoginScreen {
public:
    SelectSvrUI(ui::Frame& frame, AuthModule& module);

    void bind(engine::Binder& b) override;

    const std::string& getSdkProvider() const { return mFrame.native.sdkProvider(); }
    // One of the selected line's gates, at random. Not called: a login tries them all.
    std::optional<GateAddress> selectLine();
    void setVarify() { mAccountVerified = true; } // not called: the account service tells
    // Starts the map anew, without an intro to wait for. Not called: "init" does it.
    void createBg();

private:
    void onInit() override;
    void onShow(bool visible) override;
    void onBackKey() override;
    void exit() override { mScenery.clear(); }
    void playMusicAndFetchList();
    // Shows the account's name, and shows or hides the button that binds a guest.
    void selectShowPass(bool offersBinding);
    void showAccountName();

    void onIntroEnd();
    void settleOwnAccount();
    void settleChannelAccount();
    // Asks the account service whether the account is a guest's, and if so offers to bind it.
    void isFormalPassport();
    void offerBinding();
    void requestBroadcast();
    int fileNumber() const;

    void onEnterGameClick();
    bool onLoginFailed();
    void onLoginAnimEnd();
    bool hasCredentials() const;
    void connect();
    void onSwitchClick();

    // Comes with the gate's key offer, before any account information, and closes the screen.
    void onAccountInfoRsp();
    void onBrokenRsp(const gate::Broken& broken);

    Channel& mChannel;
    TitleScenery mScenery{mFrame};
    LinePicker mPicker{mFrame, mModule, [this] { requestBroadcast(); }};
    // The account behind the token has a name, a phone number or an address: it is no guest's.
    bool mAccountVerified = false;
    bool mOfferedBinding = false;

    std::shared_ptr<engine::AnimationManager> mSelectSvrAnimgr;
    engine::Handle<engine::Node> mBackground;
    engine::Handle<engine::Node> mAccountPlate;
    engine::Handle<engine::Label> mLbCurPassShow;
    engine::Handle<engine::Label> mLbPassport;
    engine::Handle<engine::Button> mBtnEnterGame;
    engine::Handle<engine::Button> mBtnChangePass;
    engine::Handle<engine::Button> mBtnBind;
};

} // namespace auth
