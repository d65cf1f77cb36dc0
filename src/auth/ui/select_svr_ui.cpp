/*
 * Leads the player from the intro to a connection with the chosen line. "init" builds the view and
 * starts the intro, whose end builds the picker and settles the account. The enter button stores
 * the line, fetches its activity file and runs the "login" animation; onLoginAnimEnd() then dials,
 * or asks for an account if there are no credentials. The gate's key offer closes the screen,
 * while a failed login or a refused account shows it again. Answers can come when the view is
 * gone, so several callbacks look at mView first.
 */
#include "auth/ui/select_svr_ui.h"

#include "auth/logic/texts.h"
#include "ui/alert.h"
#include "ui/audio_wrapper.h"
#include "ui/constants.h"
#include "ui/loading_ui.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace auth {

using namespace engine;

namespace {

constexpr double kLongestIntroSeconds = 20;
// Seconds before the loading sign may cover the intro, and the animation after "enter".
constexpr double kIntroPatience = 2;
constexpr double kEnterPatience = 0.8;
constexpr double kSwitchPauseSeconds = 1;

} // namespace

SelectSvrUI::SelectSvrUI(ui::Frame& frame, AuthModule& module)
    : LoginScreen(frame, module, "selectSvrUI", ui::Closing::Detach), mChannel(module.channel())
{
    ui::UICenter& center = frame.center;
    center.registerOperation("init", *this, [this] {
        // Read before init(), which makes the view. A first opening starts the music and the list
        // in onInit(), so only a later "init" has to do it here.
        const bool wasBuilt = bool(mView);
        init();
        if (wasBuilt)
            playMusicAndFetchList();
    });
    center.registerOperation("showPass", *this, [this](const ui::Arguments& arguments) {
        selectShowPass(arguments[0].flag());
    });
    center.registerOperation("isGuest", *this, [this] { return mLogic.isGuest(); });
    center.addObserver<gate::Pubkey>([this](const auto&) { onAccountInfoRsp(); }, *this);
    center.addObserver<gate::Broken>([this](const auto& broken) { onBrokenRsp(broken); }, *this);
}

void SelectSvrUI::bind(Binder& b)
{
    b.animationManager("mSelectSvrAnimgr", mSelectSvrAnimgr);
    b.outlet("mBackground", mBackground);
    b.outlet("mAccountPlate", mAccountPlate);
    b.outlet("mLbCurPassShow", mLbCurPassShow);
    b.outlet("mLbPassport", mLbPassport);
    b.outlet("mBtnEnterGame", mBtnEnterGame);
    b.outlet("mBtnChangePass", mBtnChangePass);
    b.outlet("mBtnBind", mBtnBind);
    b.callback("onEnterGameClick", [this] { onEnterGameClick(); });
    b.callback("onLoginAnimEnd", [this] { onLoginAnimEnd(); });
    b.callback("onSwitchClick", [this] { onSwitchClick(); });
    b.callback("onBind", [this] { mFrame.center.call("loginbindUI", "init"); });
    // The picker's nodes lie in the same document, so it binds them through the same binder.
    mPicker.bind(b);
}

std::optional<GateAddress> SelectSvrUI::selectLine()
{
    const auto line = mPicker.selectedLine();
    return line ? mLogic.getAddrByZoneId(*line) : std::nullopt;
}

void SelectSvrUI::createBg()
{
    if (mView)
        mScenery.play(*mBackground);
}

// Coming and going

void SelectSvrUI::playMusicAndFetchList()
{
    mFrame.audioWrapper.playMusic(ui::constants::Musics::login, true);
    // The list arrives later, and the picker is reloaded then.
    mModule.downloads().requestScon([this] { mPicker.reload(); });
}

void SelectSvrUI::onShow(bool visible)
{
    if (!visible) {
        // Not detached: the scenery stays behind the screens that follow, until `exit`.
        mScenery.keep(*mBackground);
        // keep() has already taken the background out, so the view leaves without it.
        mView->removeFromParent();
    } else if (!isNewView()) {
        // Only for a view that comes back: a new one gets its "ready" animation when the intro
        // ends.
        mSelectSvrAnimgr->runAnimations("default");
    }
}

void SelectSvrUI::onBackKey()
{
    // With the picker closed the key does nothing, since there is no screen to go back to.
    if (mPicker.isOpen())
        mPicker.svrTableShow(false);
}

void SelectSvrUI::onInit()
{
    // A background kept from an earlier visit would otherwise remain in the scene beside the new
    // one.
    mScenery.clear();
    loadView("ccb/xuanfu.ccbi",
             {.z = ui::constants::ZOrder::selectSvr, .modal = false, .aniMgr = "mSelectSvrAnimgr"});
    mLbCurPassShow->setVisible(mChannel.isOwn());
    // Must come before play(): without a map the intro ends inside that call, and onIntroEnd()
    // would switch the sign off before it was on.
    mFrame.loadingUI.enable(kLongestIntroSeconds, kIntroPatience);
    mScenery.play(*mBackground, [this] { onIntroEnd(); });
    playMusicAndFetchList();
}

void SelectSvrUI::selectShowPass(bool offersBinding)
{
    // Other screens call "showPass" too, and the labels exist only with the view.
    if (!mView)
        return;
    mBtnBind->setVisible(offersBinding);
    showAccountName();
}

void SelectSvrUI::showAccountName()
{
    const std::string name = storedName();
    mLbPassport->setText(name);
    mAccountPlate->setVisible(!name.empty());
    // Before the first account there is none to switch from.
    mBtnChangePass->setVisible(!name.empty() || mFrame.clientRole.hadToken());
}

// After the intro

void SelectSvrUI::onIntroEnd()
{
    mFrame.clientRole.setSdkProvider(getSdkProvider());
    mFrame.loadingUI.disable();
    mPicker.build();
    mBtnEnterGame->setVisible(true);
    mSelectSvrAnimgr->runAnimations("ready");
    requestBroadcast();
    if (mChannel.isOwn())
        settleOwnAccount();
    else
        settleChannelAccount();
    mChannel.getXmlData();
    mFrame.clientRole.switchLogin();
}

void SelectSvrUI::settleOwnAccount()
{
    isFormalPassport();
    showAccountName();
    const std::string name = storedName();
    mLogic.setPassport(name);
    // A token is enough to go on. Without one, a player with no stored name gets the login screen,
    // and one whose name is known gets the screen for changing accounts.
    if (mFrame.clientRole.hadToken())
        mLogic.setIsVerifyAccountOk(true);
    else
        mFrame.center.call(name.empty() ? "loginUI" : "changePassUI", "init");
}

void SelectSvrUI::settleChannelAccount()
{
    // The old token goes before the channel starts its own login.
    mFrame.clientRole.setToken("");
    mChannel.startLogin();
}

void SelectSvrUI::isFormalPassport()
{
    using Verdict = AccountService::Verdict;
    const auto act = [this](Verdict verdict) {
        // Unchanged keeps what an earlier answer said: an account once found formal stays so,
        // while one never confirmed is still treated as a guest's.
        if (verdict != Verdict::Unchanged)
            mAccountVerified = verdict == Verdict::Formal;
        if (mAccountVerified)
            selectShowPass(false);
        else
            offerBinding();
    };
    mModule.accountService().checkFormalAccount([this] { return bool(mView); }, act);
}

// The flag for the alert is tested and set last in the condition. If there was no token or another
// alert was showing, the one offer is not used up and can still come later.
void SelectSvrUI::offerBinding()
{
    mLogic.becomeGuest();
    selectShowPass(true);
    // Once a run, and not on top of other news: the button stays as a reminder.
    if (mFrame.clientRole.hadToken() && !mFrame.alert.isShowing() &&
        !std::exchange(mOfferedBinding, true))
        mFrame.alert.create(text::kBindNow)
            .withTwoButtons([this] { mFrame.center.call("loginbindUI", "init"); })
            .show();
}

void SelectSvrUI::requestBroadcast()
{
    mModule.downloads().requestBroadcast(fileNumber(), [this] {
        // Not over the city: the news waits for the next visit.
        if (!mView)
            return;
        if (const auto notice = mModule.downloads().takeUpdateNotice())
            mFrame.center.call("updateNoticeUI", "popup", true, *notice);
    });
}

int SelectSvrUI::fileNumber() const
{
    return mModule.downloads().fileNumberOf(mFrame.clientRole.getLastSelectLine());
}

// The way in

void SelectSvrUI::onEnterGameClick()
{
    mFrame.settings.setInteger(setting::kCurVersion, gate::kVersion);
    const auto line = mPicker.selectedLine();
    // Without a line the button opens the picker instead of logging in.
    if (!line)
        return mPicker.svrTableShow(true);
    if (mPicker.isOpen())
        mPicker.svrTableShow(false);

    // Compares before the next statement overwrites the last line; afterwards the two would always
    // be equal.
    if (*line != mFrame.clientRole.getLastSelectLine())
        mFrame.clientRole.switchLogin();
    mFrame.clientRole.setLastSelectLine(*line);
    // onLoginFailed() counts this down before it looks: 1 becomes 0, so the first failure ends the
    // login. With 3, two failures would return false and the third would give up.
    mModule.loginTryCount = 1;
    mModule.loginCallback = [this] { return onLoginFailed(); };

    mFrame.loadingUI.enable({}, kEnterPatience);
    // Handed over twice, so that the login goes on whichever of the two is called. It holds its
    // own share of the animation manager and does not need the screen for it.
    const auto goOn = [timelines = mSelectSvrAnimgr] { timelines->runAnimations("login"); };
    mModule.downloads().requestActivityControl(fileNumber(), goOn, goOn);
}

// Returns false while tries are left, and true once it has given up, shown the screen again and
// told the player.
bool SelectSvrUI::onLoginFailed()
{
    if (--mModule.loginTryCount > 0)
        return false;
    mModule.loginCallback = nullptr;
    show(true);
    mFrame.loadingUI.disable();
    mFrame.alert.create(text::kLoginFailed).withOneButton().show();
    return true;
}

void SelectSvrUI::onLoginAnimEnd()
{
    mFrame.loadingUI.disable();
    if (hasCredentials()) {
        connect();
    } else {
        show(true);
        if (mChannel.isOwn()) {
            mFrame.center.call("changePassUI", "init");
            // Leaves before the confirm sound, which the other paths play.
            return;
        }
        if (mFrame.clientRole.hadToken())
            mChannel.onSDKUserSwitch();
        else
            mChannel.login();
    }
    mFrame.audioWrapper.playEffect(ui::constants::Sounds::confirm);
}

bool SelectSvrUI::hasCredentials() const
{
    // A channel's account counts only by the channel's own token. For an own account any one of
    // the three signs below is enough.
    if (!mChannel.isOwn())
        return mChannel.hasUsableToken();
    return mLogic.getIsVerifyAccountOk() || mFrame.clientRole.hadToken() ||
           !mLogic.tokens().account.empty();
}

void SelectSvrUI::connect()
{
    // Must be off before dialling, since onAccountInfoRsp() closes the screen only when it is.
    mLogic.setOneKeyRegister(false);
    // Needs a selected line; onEnterGameClick() turns back without one.
    dial(*mPicker.selectedLine(), [this](bool connected) {
        if (!connected)
            show(true);
    });
}

void SelectSvrUI::onSwitchClick()
{
    restButton(*mBtnChangePass, kSwitchPauseSeconds);
    if (mChannel.isOwn())
        mFrame.center.call("changePassUI", "init");
    else
        mChannel.onSDKUserSwitch();
}

// What the gate says

void SelectSvrUI::onAccountInfoRsp()
{
    // During a one-key registration the key offer leaves the screen open.
    if (!mLogic.isOneKeyRegister())
        close();
}

void SelectSvrUI::onBrokenRsp(const gate::Broken& broken)
{
    if (broken.reason == gate::Broken_RapidRegOk) {
        // An alert that is already showing takes the place of the hint, but the screen and the
        // binding button come back either way.
        if (!mFrame.alert.isShowing())
            mFrame.uiHelper.showFlowHint(text::kRegistered);
        show(true);
        selectShowPass(true);
    } else if (mView && (broken.reason == gate::Broken_AccountError ||
                         broken.reason == gate::Broken_InvalidToken)) {
        show(true);
    }
}

} // namespace auth
