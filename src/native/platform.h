#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace native {

enum class Platform { Desktop, Android, IPhone, IPad };

// The publishing channels that the login tells apart. Any other name takes the generic SDK road.
namespace provider {
inline constexpr std::string_view kOwn = "tarvok"; // the game's own account service
inline constexpr std::string_view kQ9lume = "q9lume";
inline constexpr std::string_view kQz = "qz";
inline constexpr std::string_view kAndroidRuxa = "androidruxa";
inline constexpr std::string_view kBrevanto = "brevanto";
} // namespace provider

// What is known of the device and the channel that the client runs on. The defaults describe
// the desktop client, which gives no hardware identifier away.
struct PlatformFacts {
    Platform platform = Platform::Desktop;
    std::string osVersion = "Linux";
    std::string deviceModel = "desktop";
    std::string macAddress;
    std::string advertisingId;
    std::string provider{provider::kOwn};
    std::optional<std::string> language; // absent when the channel's SDK tells none
    bool develop = false;                // a development build talks to a gate of any version

    bool isAndroid() const { return platform == Platform::Android; }
    bool isIos() const { return platform == Platform::IPhone || platform == Platform::IPad; }
    bool isMobile() const { return platform != Platform::Desktop; }
};

// The way to a phone's own services and to the channel's SDK. A phone build derives from it;
// as it stands it answers for a device that has none of them.
class DeviceBridge {
public:
    // What Android answers when it has no push token.
    static constexpr std::string_view kNoDevToken = "0";

    virtual ~DeviceBridge() = default;

    // The outcome of a channel login or account switch arrives later, as the role's token.
    virtual void sdkLogin() {}
    virtual void sdkUserSwitch() {}
    virtual void sdkSubmitRoleData(const std::string& /*json*/) {}

    // iOS: the push token, and a new try at purchases that were left unfinished.
    virtual std::string getPushDeviceToken() { return {}; }
    virtual void tryIOSPay() {}

    // Android, class com/corvane/nimbrel/XmlHeadler: the push token, and the channel data as a
    // JSON text with `md`, `sd` and `ad`.
    virtual std::string getDevToken() { return std::string(kNoDevToken); }
    virtual void getXmlData(std::function<void(const std::string& json)> /*receive*/) {}

    // Android, `login` of class com/corvane/nimbrel/SdkGames; not the same as `sdkLogin`.
    virtual void loginSdk() {}
};

} // namespace native
