#pragma once

#include "auth/logic/auth_logic.h"
#include "protocols/gate/messages.h"

namespace auth {

// Every step of the login that depends on the platform or on the publishing channel.
class Channel {
public:
    Channel(Services services, const AuthLogic& logic) : mServices(services), mLogic(logic) {}

    // Whether accounts belong to the game's own service and not to a channel's SDK.
    bool isOwn() const { return isProvider(native::provider::kOwn); }
    bool isProvider(std::string_view name) const { return mServices.native.sdkProvider() == name; }

    // The SDK's login after the intro: an account switch, where one has been asked for.
    void startLogin();
    void login();
    void onSDKUserSwitch();

    // Whether the token that the SDK has left on the role is worth a connection.
    bool hasUsableToken() const;

    // Android only: hands the device's channel data to the role, whenever it arrives.
    void getXmlData();

    // Does nothing for any other channel.
    void brevantoEvent(std::string_view event, std::string_view etype, std::string_view einfo);

    int protoId() const;
    gate::UserLogin userLogin() const;

    void onRoleCreated();
    void onWorldEntered();

private:
    enum class Report { Created, Entered };

    void reportRole(Report report);

    Services mServices;
    const AuthLogic& mLogic;
};

} // namespace auth
