#pragma once

// The string-table ids that the login shows.
namespace auth::text {

inline constexpr int kOtherVersion = 401;
inline constexpr int kNetworkFailure = 404;
inline constexpr int kWrongPassword = 405;
inline constexpr int kPasswordsDiffer = 413;
inline constexpr int kNameCharacters = 414;
inline constexpr int kPasswordLength = 415;
inline constexpr int kNameStart = 416;
inline constexpr int kFillEveryField = 417;
inline constexpr int kBadEmailAddress = 420;
inline constexpr int kBadPhoneNumber = 422;
inline constexpr int kLoginExpired = 425;
inline constexpr int kRegistered = 433;
inline constexpr int kBound = 434;
inline constexpr int kAlreadyBound = 435;
inline constexpr int kEnterPhoneNumber = 436;
inline constexpr int kEnterCode = 437;
inline constexpr int kEnterEmailAddress = 438;
inline constexpr int kChoosePassword = 444;
inline constexpr int kRepeatPassword = 445;
inline constexpr int kLoginFailed = 448;
inline constexpr int kAskNewGuest = 450;
inline constexpr int kAskOtherAccount = 451;
inline constexpr int kAskRegister = 452;
inline constexpr int kGuestName = 453;
inline constexpr int kBoundAddress = 454;
inline constexpr int kBindNow = 40184;

inline constexpr int kGateNotTrusted = 470;
inline constexpr int kLoggedInElsewhere = 471;
inline constexpr int kReconnecting = 472;
inline constexpr int kConnectionLost = 473;
inline constexpr int kAccountNotSaved = 474;
// The three questions of 450 to 452 for a player who has no guest account to lose.
inline constexpr int kAskNewGuestPlainly = 475;
inline constexpr int kAskOtherAccountPlainly = 476;
inline constexpr int kAskRegisterPlainly = 477;

} // namespace auth::text
