#pragma once

#include "protocols/gate/messages.h"
#include "role/own_role.h"

#include <functional>

namespace native {
class Settings;
}
namespace net {
class Dispatcher;
}

namespace role {

// The player's actions that the veto hook is asked about.
enum class enumEvt {
    eArenaFighterInfo,
    eArenaFresh,
    eArenaBuyFightNum,
    eAreanStausUp,
    eArenaChallenge,
    eArenaReward,
    eArenaWeedReward,
    eAchieveLevelUp,
    eAchieveGetGift,
};

// Which screen started a guest registration, and from which a login was begun.
enum class enumOneKeyRegisterType { none, initUIType };
enum class enumLoginType { none, uilogin, uichangepass };

// The player as the client knows them: the own role, and the state of account, channel and
// connection that outlasts it.
class ClientRole {
public:
    using Veto = std::function<int(enumEvt)>;

    // Starts with the login token of the last run.
    ClientRole(const cfg::Config& config, native::Settings& settings);

    // Makes the namespaces that no feature owns decodable and keeps the role up to date from them.
    void init(net::Dispatcher& net);

    OwnRole& getSelf() { return mSelf; }
    const OwnRole& getSelf() const { return mSelf; }
    std::int64_t getServerTime(bool local = false) const { return mSelf.getServerTime(local); }

    // Forgets the role being played; token, channel data and server line stay.
    void switchLogin();

    // 0 when the action may go. A tutorial could hold the player back with a veto; none does.
    int raiseEvent(enumEvt event) const { return mVeto ? mVeto(event) : 0; }
    void setVeto(Veto veto) { mVeto = std::move(veto); }

    // The login token, "" for none. It is kept for the next run.
    const std::string& getToken() const { return mToken; }
    bool hadToken() const { return !mToken.empty(); }
    void setToken(std::string token);
    void roleWithIdSelf(std::string userId, std::string token);

    int getLastSelectLine() const { return mLastSelectLine; }
    void setLastSelectLine(int zoneId) { mLastSelectLine = zoneId; }

    bool isInGame() const { return mInGame; }
    void setInGame(bool inGame) { mInGame = inGame; }

    // Whether the client is finding its way back into the world; clearing it ends the search.
    bool isReconnect() const { return mReconnect; }
    void setReconnect(bool reconnect) { mReconnect = reconnect; }
    gate::BrokenReason getBrokenReason() const { return mBrokenReason; }
    void setBrokenReason(gate::BrokenReason reason) { mBrokenReason = reason; }
    void setLastConnectTime(std::int64_t seconds) { mLastConnectTime = seconds; }

    // What the channel's SDK and the device tell.
    const std::string& getSdkProvider() const { return mSdkProvider; }
    void setSdkProvider(std::string provider) { mSdkProvider = std::move(provider); }
    int getSdkDataPid() const { return mSdkDataPid; }
    void setSdkDataPid(int partnerId) { mSdkDataPid = partnerId; }
    std::int64_t getPushMid() const { return mPushMid; }
    void setPushMid(std::int64_t deviceId) { mPushMid = deviceId; }
    bool getIsChangePassport() const { return mIsChangePassport; }
    void setIsChangePassport(bool change) { mIsChangePassport = change; }
    const std::string& getRuxaDataMd() const { return mRuxaDataMd; }
    const std::string& getRuxaDataSd() const { return mRuxaDataSd; }
    const std::string& getRuxaDataAd() const { return mRuxaDataAd; }
    void setRuxaDataMd(std::string md) { mRuxaDataMd = std::move(md); }
    void setRuxaDataSd(std::string sd) { mRuxaDataSd = std::move(sd); }
    void setRuxaDataAd(std::string ad) { mRuxaDataAd = std::move(ad); }

    // What the account and creation screens leave for one another.
    enumOneKeyRegisterType getOneKeyRegisterType() const { return mOneKeyRegisterType; }
    void setOneKeyRegisterType(enumOneKeyRegisterType type) { mOneKeyRegisterType = type; }
    enumLoginType getLoginType() const { return mLoginType; }
    // Not called: only `logininitUI` and `registerUI` ask for it, which nothing opens.
    void setLoginType(enumLoginType type) { mLoginType = type; }
    void setIsRegisterOK() { mIsRegisterOK = true; }
    const std::string& getCreateName() const { return mCreateName; }
    void setCreateName(std::string name) { mCreateName = std::move(name); }
    int getFirstSelectCoat() const { return mFirstSelectCoat; }
    void setFirstSelectCoat(int coatId) { mFirstSelectCoat = coatId; }

private:
    native::Settings& mSettings;
    OwnRole mSelf;
    Veto mVeto;

    std::string mToken;
    std::string mUserId; // not read: the login goes by token
    int mLastSelectLine = 0;
    bool mInGame = false;
    bool mReconnect = false;
    gate::BrokenReason mBrokenReason{};
    std::int64_t mLastConnectTime = 0; // not read: the way back counts its own seconds

    std::string mSdkProvider;
    int mSdkDataPid = 0;
    std::int64_t mPushMid = 0;
    bool mIsChangePassport = false;
    std::string mRuxaDataMd;
    std::string mRuxaDataSd;
    std::string mRuxaDataAd;

    enumOneKeyRegisterType mOneKeyRegisterType{};
    enumLoginType mLoginType{};
    bool mIsRegisterOK = false; // not read: a panel is told by its own request
    std::string mCreateName;
    int mFirstSelectCoat = 0;
};

} // namespace role
