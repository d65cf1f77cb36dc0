/*
 * Drives a login session from dialling a gate to entering the world. `connect` clears the marks of
 * the previous session and dials; from then on the gate's messages call the handlers: challenge,
 * key exchange, encryption, credentials, account info. `RoleLogin` carries on from there and
 * reports back through `onEntered`. Sessions that break or are ended by the gate pass through
 * `endSession`, which tidies the typed login data and hands `Recovery` a cause. The flags set on
 * the way decide which token or password survives a refusal.
 */
#include "auth/logic/auth_module.h"

#include "auth/logic/texts.h"
#include "base/log.h"
#include "protocols/awardcode/messages.h"

namespace auth {

// Members are built in the order of their declaration, not of this list. `mDownloads` must stay
// ahead of `mLogic` and `mAccountService`, which keep references to its configuration, and
// `mChannel` ahead of `mRoleLogin`.
AuthModule::AuthModule(Services services, ServerConfig scon, std::string updateUrl)
    : mServices(services), mDownloads(services, std::move(scon), std::move(updateUrl)),
      mLogic(services, mDownloads.scon()), mChannel(services, mLogic),
      mAccountService(services, mLogic, mDownloads.scon()),
      mRoleLogin(services, mChannel, [this] { onEntered(); }), mRecovery(services, *this)
{
}

void AuthModule::init()
{
    mLogic.initialize();

    net::Net& net = mServices.net;
    net.addProtocolFactory(gate::factory());
    net.addProtocolFactory(login::factory());
    net.addProtocolFactory(awardcode::factory());
    net.registerProtoHandler(this, &AuthModule::challenge);
    net.registerProtoHandler(this, &AuthModule::onPubkeyResponse);
    net.registerProtoHandler(this, &AuthModule::onSemkeyOkResponse);
    net.registerProtoHandler(this, &AuthModule::onAccountInfoResponse);
    net.registerProtoHandler(this, &AuthModule::onErrorOccur);
    net.registerProtoHandler(this, &AuthModule::onKeepAliveResponse);
    mRoleLogin.registerHandlers();

    // These hooks hold `this`, so the module must stay alive and in place for as long as they can
    // be called.
    net.setHooks({.failed = [this](net::Failure failure) { onFailure(failure); },
                  .waitEnded = [this] { onWaitEnded(); },
                  .holdsTimeOut = [this] { return mServices.presenter.isFightRunning(); }});
    mServices.world.setLoginHooks({.isAuthing = [this] { return mIsAuthing; },
                                   .returnToServerSelect = [this] { returnToServerSelect(); }});
}

void AuthModule::connect(int zoneId, Answer answer)
{
    mIsAuthing = true;
    mMetOtherVersion = false;
    mSentOtherCredentials = false;
    mWasAccepted = false;
    // A new session starts unencrypted; `onSemkeyOkResponse` turns encryption on again once the
    // keys are agreed.
    mServices.native.stopCrypto();
    mServices.net.close();
    mRoleLogin.abandon();
    mRecovery.cancel();
    mServices.clientRole.setBrokenReason(gate::BrokenReasonNone);
    mServices.clientRole.setLastConnectTime(std::time(nullptr));

    // This must come before the gate's challenge, whose answer names the line from
    // `getSelectLineZoneId` and not `zoneId`.
    mLogic.keepFallBackFrom(zoneId);
    dial(mLogic.getAddrsByZoneId(zoneId).value_or(std::vector<GateAddress>{}), std::move(answer));
}

// Each failed gate calls this again with the rest of the list. For A, B, C it tries A and keeps B,
// C; when C fails too, the list is empty and `answer` gets false. A line without gates ends the
// same way at once.
void AuthModule::dial(std::vector<GateAddress> gates, Answer answer)
{
    if (gates.empty()) {
        mLogic.forgetAttempt();
        answer(false);
        return;
    }
    // A copy, because the erase below moves the other gates forward.
    const GateAddress first = gates.front();
    gates.erase(gates.begin());
    mServices.native.reconnectToGate(first.host, first.port, [=, this](bool connected) {
        if (!connected) {
            dial(gates, answer);
            return;
        }
        // A gate may take the connection and never speak.
        mServices.net.startTimeOut();
        // True means only that the connection stands; the login itself goes on when the gate sends
        // its challenge.
        answer(true);
    });
}

void AuthModule::cancelLogin()
{
    // Does nothing while a gate is still being dialled, or once the role is in the game.
    if (!mIsAuthing || !mServices.native.isConnected() || mServices.clientRole.isInGame())
        return;
    mServices.net.close();
    mRoleLogin.abandon();
    mRecovery.cancel();
    mLogic.forgetAttempt();
    mServices.presenter.setLoading(false);
}

void AuthModule::returnToServerSelect()
{
    mServices.net.close();
    mRoleLogin.abandon();
    mRecovery.cancel();
    // Unlike `cancelLogin`, this leaves a typed password in place and clears only the guest
    // registration.
    mLogic.setOneKeyRegister(false);
    mLogic.setIsVerifyAccountOk(false);
    mServices.clientRole.setLastConnectTime(0);
    mServices.clientRole.setReconnect(false);
    mServices.presenter.setLoading(false);
    mServices.world.leave();
    mServices.presenter.deallocAll();
    mServices.clientRole.switchLogin();
    // The selection opens last, after `deallocAll` has closed the other screens.
    mServices.presenter.callScreen("selectSvrUI", "init");
}

void AuthModule::challenge(const gate::Challenge&)
{
    mServices.net.sendProtocol(
        gate::Challenge{.protoId = mChannel.protoId(), .zoneId = mLogic.getSelectLineZoneId()});
    mServices.net.startTimeOut();
}

void AuthModule::onPubkeyResponse(const gate::Pubkey& offer)
{
    // A development build goes on with any version. Otherwise the mark set here makes a later
    // failure count as refused and not as a lost connection.
    if (!mServices.native.isDevelop() && offer.version != gate::kVersion) {
        logWarning("the gate expects version {}, this is {}", offer.version, gate::kVersion);
        mMetOtherVersion = true;
        mServices.presenter.showAlert(text::kOtherVersion,
                                      [this] { mServices.presenter.popToRootScene(); });
        return;
    }
    gate::Semkey semkey;
    // The call also fills `semkey.key`, so the reply can be sent only after it has succeeded.
    if (mServices.native.setEncryptKey(offer.semkeyLen, offer.key, semkey.key))
        mServices.net.sendProtocol(semkey);
    else
        mServices.net.fail(net::Failure::Untrusted);
}

void AuthModule::onSemkeyOkResponse(const gate::SemkeyOk&)
{
    if (!mServices.native.startCrypto()) {
        mServices.net.fail(net::Failure::Untrusted);
        return;
    }
    // True for a guest registration, or when the digest of a typed password differs from the held
    // token. `onErrorOccur` needs it to tell whether a refusal concerns that token.
    mSentOtherCredentials =
        mLogic.isOneKeyRegister() || mLogic.tokens().token != mServices.clientRole.getToken();
    if (!mLogic.isOneKeyRegister()) {
        mServices.net.sendProtocol(mChannel.userLogin(), login::SRoleListType);
        return;
    }
    const role::ClientRole& clientRole = mServices.clientRole;
    mServices.net.sendProtocol(gate::RapidRegister{.md = clientRole.getRuxaDataMd(),
                                                   .ad = clientRole.getRuxaDataAd(),
                                                   .sd = clientRole.getRuxaDataSd()});
}

void AuthModule::onAccountInfoResponse(const gate::AccountInfo& info)
{
    mServices.net.endTimeOut();
    // Only the role list completes a login.
    if (!mLogic.isOneKeyRegister())
        mServices.net.awaitReply(login::SRoleListType);
    mServices.net.startKeepAlive();
    mWasAccepted = true;
    mLogic.setAccountName(info.accountName);
    mLogic.setPlatformUid(info.platformUid);
    mServices.clientRole.roleWithIdSelf(info.userId, info.token);

    // An empty token counts as saved and leaves the stored one alone. The alert for a failed save
    // is shown once in the life of this object, since the flag is never reset.
    const bool isSaved =
        info.token.empty() || mServices.settings.setText(setting::kUserToken, info.token);
    if (!isSaved && !std::exchange(mToldOfUnsavedAccount, true))
        mServices.presenter.showAlert(text::kAccountNotSaved, {});
    // The account is empty after a login by token, so the stored name changes only when a name and
    // password were typed.
    if (const std::string account = mLogic.tokens().account; !account.empty())
        mServices.settings.setText(setting::kUserName, account);
}

void AuthModule::onErrorOccur(const gate::Broken& broken)
{
    logInfo("the gate ended the session: {}", protocols::nameOf(broken.reason));
    role::ClientRole& clientRole = mServices.clientRole;
    mServices.net.endTimeOut();
    mServices.net.close();
    clientRole.setLastConnectTime(0);
    clientRole.setBrokenReason(broken.reason);

    switch (broken.reason) {
    case gate::Broken_RapidRegOk:
        endSession(Recovery::Cause::Finished);
        mServices.net.removeKeepAlive();
        mLogic.setIsVerifyAccountOk(true);
        mLogic.becomeGuest();
        // Without a password, `tokens` falls to the role's token, which is how the new guest logs
        // in next.
        mLogic.setPassword("");
        clientRole.switchLogin();
        break;
    case gate::Broken_VerifyAccountOk:
        endSession(Recovery::Cause::Finished);
        break;
    case gate::Broken_Relogin:
        endSession(Recovery::Cause::Displaced);
        clientRole.switchLogin();
        break;
    case gate::Broken_InvalidToken:
        endSession(Recovery::Cause::Refused);
        // The held token is dropped if it was the one refused, or if this session had already been
        // accepted. A wrong password typed while an older token is held leaves that token usable.
        if (mWasAccepted || !mSentOtherCredentials)
            clientRole.setToken("");
        mLogic.setIsVerifyAccountOk(false);
        break;
    case gate::Broken_AccountError:
        endSession(Recovery::Cause::Refused);
        // `forgetAttempt` keeps the password when no token is held, so it is cleared here in
        // either case.
        mLogic.setPassword("");
        break;
    default:
        endSession(Recovery::Cause::Lost);
    }
}

void AuthModule::onEntered()
{
    mIsAuthing = false;
    mServices.net.endTimeOut();
}

// The steps of the way back are one wait, which ends in the world.
void AuthModule::onWaitEnded()
{
    if (mServices.clientRole.isReconnect())
        mServices.net.startTimeOut();
    else
        mServices.presenter.setLoading(false);
}

void AuthModule::onKeepAliveResponse(const gate::KeepLive&)
{
    lastRecvKeepAliveTime = std::time(nullptr);
}

void AuthModule::onFailure(net::Failure failure)
{
    if (failure == net::Failure::Untrusted)
        endSession(Recovery::Cause::Untrusted);
    else
        endSession(mMetOtherVersion ? Recovery::Cause::Refused : Recovery::Cause::Lost);
}

void AuthModule::endSession(Recovery::Cause cause)
{
    // An accepted or finished session keeps its password; one that ended earlier may lose it
    // through `forgetAttempt`.
    if (mWasAccepted || cause == Recovery::Cause::Finished)
        mLogic.setOneKeyRegister(false);
    else
        mLogic.forgetAttempt();
    // `hasBegun` is read before `abandon`, so that recovery learns how far the role's half had
    // come.
    mRecovery.onSessionEnded(cause, mRoleLogin.hasBegun());
    mRoleLogin.abandon();
}

} // namespace auth
