#include "auth/logic/recovery.h"

#include "auth/logic/auth_module.h"
#include "auth/logic/texts.h"

namespace auth {
namespace {

// Seconds before each try: long enough in all for a server to restart or a train to leave a tunnel.
constexpr double kReconnectPauses[] = {0, 1, 2, 4, 8, 8, 8, 8};
// A connection that is lost again sooner has not really come back, and its tries count on.
constexpr double kSteadySeconds = 10;

} // namespace

void Recovery::onSessionEnded(Cause cause, bool hadRoleList)
{
    if (cause != Cause::Finished)
        mEnding = Ending{cause, hadRoleList, isPlaying()};
}

bool Recovery::isPlaying() const
{
    const role::ClientRole& clientRole = mServices.clientRole;
    return clientRole.isInGame() || clientRole.isReconnect() || mModule.isInShowFight();
}

void Recovery::cancel()
{
    mEnding.reset();
    mSecondsToNextTry.reset();
}

void Recovery::update(double seconds)
{
    if (const auto ending = std::exchange(mEnding, std::nullopt)) {
        settle(*ending);
    } else if (!mServices.clientRole.isReconnect()) {
        mSecondsToNextTry.reset();
        mSecondsSinceLoss += seconds;
        if (mSecondsSinceLoss >= kSteadySeconds || !isPlaying())
            mTries = 0;
    } else if (mSecondsToNextTry && (*mSecondsToNextTry -= seconds) <= 0) {
        dialAgain();
    }
    if (mServices.clientRole.isReconnect())
        holdTouches();
}

// A touch would ask for what cannot be sent. A fight plays on, and may end or be left at any time;
// the hint that it showed is gone with its scene.
void Recovery::holdTouches()
{
    Presenter& presenter = mServices.presenter;
    const bool isFighting = presenter.isFightRunning();
    presenter.setLoading(!isFighting);
    if (std::exchange(mWasFighting, isFighting) && !isFighting)
        presenter.showFlowHint(text::kReconnecting);
}

void Recovery::settle(const Ending& ending)
{
    if (ending.cause == Cause::Displaced)
        giveUp(text::kLoggedInElsewhere);
    else if (!ending.wasPlaying)
        failAttempt(ending);
    else if (ending.cause == Cause::Lost)
        planReconnect();
    else
        giveUp(ending.cause == Cause::Untrusted ? text::kGateNotTrusted : text::kLoginFailed);
}

void Recovery::failAttempt(const Ending& ending)
{
    Presenter& presenter = mServices.presenter;
    presenter.setLoading(false);
    if (presenter.isAccountPanelVisible()) {
        // The player tries again right there. Of a refusal the panel itself tells.
        if (ending.cause == Cause::Untrusted)
            presenter.showAlert(text::kGateNotTrusted, {});
        else if (ending.cause == Cause::Lost)
            presenter.showFlowHint(text::kNetworkFailure);
        return;
    }

    // A copy, since the callback removes itself.
    const auto loginCallback = mModule.loginCallback;
    if (ending.cause == Cause::Untrusted || !loginCallback) {
        giveUp(ending.cause == Cause::Untrusted ? text::kGateNotTrusted : text::kLoginFailed);
        return;
    }
    if (ending.hadRoleList) {
        mServices.world.leave();
        presenter.deallocAll();
    }
    if (!loginCallback())
        dialAgain();
}

void Recovery::planReconnect()
{
    if (!mServices.clientRole.isReconnect()) {
        mServices.clientRole.setReconnect(true);
        mServices.presenter.showFlowHint(text::kReconnecting);
        mSecondsSinceLoss = 0;
        mWasFighting = false;
    }
    if (mTries == std::size(kReconnectPauses)) {
        giveUp(text::kConnectionLost);
        return;
    }
    mSecondsToNextTry = kReconnectPauses[mTries++];
}

void Recovery::dialAgain()
{
    mModule.connect(mServices.clientRole.getLastSelectLine(), [this](bool connected) {
        if (!connected)
            onSessionEnded(Cause::Lost, false);
    });
}

void Recovery::giveUp(int text)
{
    mModule.returnToServerSelect();
    mServices.presenter.showAlert(text, {});
}

} // namespace auth
