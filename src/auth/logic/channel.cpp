/*
 * Adapts the login to the platform and to the provider whose SDK the client runs with. It starts
 * the SDK's login or account switch, judges the token that is held, and builds the `UserLogin`
 * message from the device facts and the credentials of `AuthLogic`. After a role is created or the
 * world entered, it passes push tokens to the server and role figures to the SDK. Most differences
 * are plain checks of provider or platform, and a call that does not concern the current one does
 * nothing.
 */
#include "auth/logic/channel.h"

#include "auth/logic/json.h"
#include "base/strings.h"
#include "protocols/role/messages.h"

namespace auth {
namespace {

namespace provider = native::provider;

constexpr int kOwnIosPartnerId = 11;
constexpr std::string_view kUnknownDevice = "ABCDEFGHIGKL";

// These partners' SDKs leave name and token together in one JSON text.
Credentials unpacked(Credentials credentials, int partnerId)
{
    // Both ends belong to the range. Other partners, and a token that is no JSON object, keep the
    // credentials as they came. Once parsed, both values are replaced:
    // {"userName":"ann","token":"t1"} gives ann and t1, and a missing member gives an empty text.
    if (partnerId < 65 || partnerId > 68)
        return credentials;
    const auto object = parseJsonObject(credentials.token);
    if (!object)
        return credentials;
    return {textMember(*object, "userName").value_or(""),
            textMember(*object, "token").value_or("")};
}

} // namespace

void Channel::startLogin()
{
    const bool canSwitch = isProvider(provider::kQz) || isProvider(provider::kAndroidRuxa);
    // The request to change accounts is used up here, so the next start is a plain login again.
    // For other providers the mark is neither read nor cleared.
    if (canSwitch && mServices.clientRole.getIsChangePassport()) {
        mServices.clientRole.setIsChangePassport(false);
        onSDKUserSwitch();
    } else {
        login();
    }
}

void Channel::login()
{
    if (isProvider(provider::kQ9lume))
        mServices.native.device().loginSdk();
    else
        mServices.native.device().sdkLogin();
}

void Channel::onSDKUserSwitch()
{
    if (isProvider(provider::kQ9lume))
        mServices.native.device().loginSdk();
    else
        mServices.native.device().sdkUserSwitch();
}

bool Channel::hasUsableToken() const
{
    // On Android a held token is enough. Elsewhere it must be a JSON object whose `code` is zero,
    // written as a number or as text: 0 and "0" pass, 7 or a missing `code` does not.
    if (mServices.native.facts().isAndroid())
        return mServices.clientRole.hadToken();
    const auto object = parseJsonObject(mServices.clientRole.getToken());
    if (!object || !object->contains("code"))
        return false;
    const auto codeText = textMember(*object, "code");
    return codeText ? parseNumber(*codeText) == 0 : object->at("code") == 0;
}

void Channel::getXmlData()
{
    if (!mServices.native.facts().isAndroid())
        return;
    // The callback holds the client role and not this object, so the role must outlive the
    // request. Unreadable data leaves the earlier values; a member that is missing from readable
    // data is set to empty. The guest registration sends these three values.
    mServices.native.device().getXmlData([&clientRole = mServices.clientRole](const auto& json) {
        const auto data = parseJsonObject(json);
        if (!data)
            return;
        clientRole.setRuxaDataMd(textMember(*data, "md").value_or(""));
        clientRole.setRuxaDataSd(textMember(*data, "sd").value_or(""));
        clientRole.setRuxaDataAd(textMember(*data, "ad").value_or(""));
    });
}

void Channel::brevantoEvent(std::string_view event, std::string_view etype, std::string_view einfo)
{
    if (isProvider(provider::kBrevanto))
        mServices.native.device().sdkSubmitRoleData(
            writeJson({{"event", event}, {"etype", etype}, {"einfo", einfo}}));
}

int Channel::protoId() const
{
    // Every Android client uses the own id, whatever its provider; the channel id remains for a
    // foreign provider on another platform.
    return mServices.native.facts().isAndroid() || isOwn() ? gate::kOwnProtoId
                                                           : gate::kChannelProtoId;
}

gate::UserLogin Channel::userLogin() const
{
    const native::PlatformFacts& facts = mServices.native.facts();
    // Refers to a string inside the facts, without a copy. An empty identifier is replaced below
    // by the fixed text.
    const std::string& device = facts.isIos() ? facts.advertisingId : facts.macAddress;

    gate::UserLogin login;
    login.mac = device.empty() ? kUnknownDevice : device;
    login.OS = facts.osVersion;
    login.deviceModel = facts.deviceModel;
    login.platform = facts.provider;
    // Must be set before the credentials are unpacked, because the partner decides their format.
    // The own iOS id, 11, lies outside 65 to 68, so those credentials pass unchanged.
    login.partnerId =
        facts.isIos() && isOwn() ? kOwnIosPartnerId : mServices.clientRole.getSdkDataPid();
    auto [account, token] = unpacked(mLogic.tokens(), login.partnerId);
    login.account = std::move(account);
    login.token = std::move(token);
    return login;
}

void Channel::onRoleCreated()
{
    reportRole(Report::Created);
}

void Channel::onWorldEntered()
{
    native::DeviceBridge& device = mServices.native.device();
    if (mServices.native.facts().isAndroid()) {
        const std::string token = device.getDevToken();
        // The bridge marks a missing token with a special value, which must not reach the server.
        // The role is reported below either way.
        if (token != native::DeviceBridge::kNoDevToken)
            mServices.net.sendProtocol(role::CDeviceToken{
                .os = "android", .deviceToken = token, .mid = mServices.clientRole.getPushMid()});
        reportRole(Report::Entered);
    } else if (mServices.native.facts().isIos()) {
        mServices.net.sendProtocol(
            role::CDeviceToken{.os = "ios", .deviceToken = device.getPushDeviceToken()});
        device.tryIOSPay();
    }
}

void Channel::reportRole(Report report)
{
    if (!isProvider(provider::kAndroidRuxa))
        return;
    // Both reports name the line by the role's last selection, with its pay zone and not its zone
    // id. A line that is no longer listed gives 0 and an empty name.
    const role::OwnRole& self = mServices.clientRole.getSelf();
    const int line = mServices.clientRole.getLastSelectLine();
    // The pairs become a JSON object because each starts with a text; `update` then adds the
    // members that differ between the two reports.
    nlohmann::json members = {{"roleId", std::to_string(self.getId())},
                              {"zoneId", mLogic.getSerPayZoneIdByZoneId(line).value_or(0)},
                              {"zoneName", mLogic.getSerNameByZoneId(line).value_or("")},
                              {"partyName", "nooo"}};
    // The channel wants the figures of a new role as texts, and all later ones as numbers.
    if (report == Report::Created)
        members.update({{"dateType", "3"},
                        {"roleName", mServices.clientRole.getCreateName()},
                        {"balance", "0"},
                        {"vip", "0"},
                        {"roleLevel", "1"}});
    else
        members.update({{"dateType", "1"},
                        {"roleName", self.getName()},
                        {"balance", self.getYuanBao()},
                        {"vip", self.getVipLevel()},
                        {"roleLevel", self.getLevel()}});
    mServices.native.device().sdkSubmitRoleData(writeJson(members));
}

} // namespace auth
