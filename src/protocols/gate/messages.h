#pragma once

#include "protocols/packet.h"

// The session with a gate: challenge, keys, login, keep-alive and its end.
namespace gate {

enum : protocols::TypeId {
    ChallengeType = 101,
    PubkeyType = 102,
    SemkeyType = 103,
    SemkeyOkType = 104,
    UserLoginType = 105,
    RapidRegisterType = 106,
    AccountInfoType = 107,
    BrokenType = 108,
    KeepLiveType = 109,
    VerifyAccountType = 110,
    SendSmsCodeType = 111,
    SendSmsCodeReType = 112,
};

// The `protoId` of Android and of the own account channel, and that of all others.
constexpr int kOwnProtoId = 5535339;
constexpr int kChannelProtoId = 5535341;

// The client version that these messages belong to.
constexpr int kVersion = 1;

PROTOCOL_ENUM(BrokenReason, Broken_RapidRegOk, Broken_Relogin, Broken_InvalidToken,
              Broken_AccountError, Broken_VerifyAccountOk, Broken_ProtocolError)

PROTOCOL_ENUM(SendSmsCodeResult, SSCR_Ok, SSCR_TelnoErr, SSCR_NetErr)

// The gate opens with an empty one; the client's answer names its protocol and server line.
struct Challenge {
    int protoId = 0;
    int zoneId = 0;
    PROTOCOL_MESSAGE(Challenge, protoId, zoneId)
};

struct Pubkey {
    int version = 0; // of the client that the gate expects
    int semkeyLen = 0;
    protocols::Bytes key;
    PROTOCOL_MESSAGE(Pubkey, version, semkeyLen, key)
};

struct Semkey {
    protocols::Bytes key;
    PROTOCOL_MESSAGE(Semkey, key)
};

struct SemkeyOk {
    PROTOCOL_MESSAGE(SemkeyOk)
};

struct UserLogin {
    std::string mac;
    std::string OS;
    std::string deviceModel;
    std::string platform;
    int partnerId = 0;
    std::string account; // empty for a login by token
    std::string token;   // with an account, the digest of its password
    PROTOCOL_MESSAGE(UserLogin, mac, OS, deviceModel, platform, partnerId, account, token)
};

// Makes a guest account; the fields are the device's channel data.
struct RapidRegister {
    std::string md;
    std::string ad;
    std::string sd;
    PROTOCOL_MESSAGE(RapidRegister, md, ad, sd)
};

struct AccountInfo {
    std::string accountName;
    std::string platformUid;
    std::string userId;
    std::string token;
    PROTOCOL_MESSAGE(AccountInfo, accountName, platformUid, userId, token)
};

// The gate ends the session; some reasons report success.
struct Broken {
    BrokenReason reason{};
    PROTOCOL_MESSAGE(Broken, reason)
};

struct KeepLive {
    PROTOCOL_MESSAGE(KeepLive)
};

struct VerifyAccount {
    std::string account;
    std::string passwd;
    PROTOCOL_MESSAGE(VerifyAccount, account, passwd)
};

struct SendSmsCode {
    std::string token;
    std::string telno;
    PROTOCOL_MESSAGE(SendSmsCode, token, telno)
};

struct SendSmsCodeRe {
    SendSmsCodeResult code{};
    PROTOCOL_MESSAGE(SendSmsCodeRe, code)
};

protocols::Factory factory();

} // namespace gate
