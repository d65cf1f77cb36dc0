#pragma once

#include "auth/logic/account_service.h"
#include "auth/logic/downloads.h"
#include "auth/logic/recovery.h"
#include "auth/logic/role_login.h"

#include <ctime>

namespace auth {

// The login feature. `connect` opens a session, and the handlers carry it on by themselves: the
// gate's half here, the role's half in `RoleLogin`, and every bad end in `Recovery`.
class AuthModule {
public:
    using Answer = std::function<void(bool connected)>;

    // `scon` holds until another is downloaded from below `updateUrl`.
    AuthModule(Services services, ServerConfig scon, std::string updateUrl);
    AuthModule(const AuthModule&) = delete;
    AuthModule& operator=(const AuthModule&) = delete;

    void init();

    // Once a frame after the network layer, with the seconds of the wall clock.
    void update(double seconds) { mRecovery.update(seconds); }

    // Tries the line's gates in turn and tells `answer` whether one took the connection; for a
    // line that the server list lacks it does so at once. A later `connect` silences it.
    void connect(int zoneId, Answer answer);

    // Ends a login that is still under way, with what was typed or chosen for it.
    void cancelLogin();

    // From every `connect` until the world has been entered.
    bool isAuthing() const { return mIsAuthing; }

    bool isInShowFight() const { return mRoleLogin.isInShowFight(); }

    // Closes the connection and every screen, and opens the server selection.
    void returnToServerSelect();

    AuthLogic& authLogic() { return mLogic; }
    Downloads& downloads() { return mDownloads; }
    Channel& channel() { return mChannel; }
    AccountService& accountService() { return mAccountService; }

    // Set by the server selection. A failed attempt calls `loginCallback`, which answers true when
    // it has brought the screen back and false to connect again.
    int loginTryCount = 0;
    std::function<bool()> loginCallback;

    std::time_t lastRecvKeepAliveTime = 0;

private:
    void dial(std::vector<GateAddress> gates, Answer answer);

    void challenge(const gate::Challenge&);
    void onPubkeyResponse(const gate::Pubkey& offer);
    void onSemkeyOkResponse(const gate::SemkeyOk&);
    void onAccountInfoResponse(const gate::AccountInfo& info);
    void onErrorOccur(const gate::Broken& broken);
    void onKeepAliveResponse(const gate::KeepLive&);

    void onEntered();
    void onWaitEnded();
    void onFailure(net::Failure failure);
    void endSession(Recovery::Cause cause);

    Services mServices;
    Downloads mDownloads;
    AuthLogic mLogic;
    Channel mChannel;
    AccountService mAccountService;
    RoleLogin mRoleLogin;
    Recovery mRecovery;
    bool mIsAuthing = false;
    bool mMetOtherVersion = false;
    bool mSentOtherCredentials = false; // than the token that is held
    bool mWasAccepted = false;          // the gate has answered this login with a token
    bool mToldOfUnsavedAccount = false;
};

} // namespace auth
