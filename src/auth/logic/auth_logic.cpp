/*
 * Holds who is about to log in and chooses the line, for the login steps that ask in turn.
 * `tokens` decides between a typed password and the role's token, and the setters and
 * `forgetAttempt` steer that choice. Part of the state also lives in the settings and the client
 * role, so several methods write both sides. Line look-ups go through the downloaded server list
 * in place, and what they point to belongs to that list.
 */
#include "auth/logic/auth_logic.h"

#include "auth/logic/texts.h"
#include "base/strings.h"
#include "protocols/gate/messages.h"

#include <algorithm>

namespace auth {

void AuthLogic::setPlatformUid(std::string uid)
{
    mServices.settings.setText(setting::kPlatformUid, std::move(uid));
}

std::string AuthLogic::getPlatformUid() const
{
    return mServices.settings.getText(setting::kPlatformUid);
}

void AuthLogic::setOneKeyRegister(bool on)
{
    mBeOneKeyRegister = on;
    // `isOneKeyRegister` accepts either sign, so clearing the flag alone could still register a
    // guest. Turning the flag on leaves the role's kind as it is.
    if (!on)
        mServices.clientRole.setOneKeyRegisterType(role::enumOneKeyRegisterType::none);
}

bool AuthLogic::isOneKeyRegister() const
{
    return mBeOneKeyRegister ||
           mServices.clientRole.getOneKeyRegisterType() == role::enumOneKeyRegisterType::initUIType;
}

bool AuthLogic::getIsVerifyAccountOk() const
{
    return mIsVerifyAccountOk || mServices.native.sdkProvider() != native::provider::kOwn;
}

Credentials AuthLogic::tokens() const
{
    // A reconnect outranks a typed password: the role's token goes out even while `mPassword` is
    // filled.
    if (mPassword.empty() || mServices.clientRole.isReconnect())
        return {"", mServices.clientRole.getToken()};
    return {lowerCase(mPassport), native::md5sum(mPassword)};
}

void AuthLogic::forgetAttempt()
{
    setOneKeyRegister(false);
    // Without a held token the password stays, or the next attempt would have nothing typed to
    // send.
    if (mServices.clientRole.hadToken())
        mPassword.clear();
}

void AuthLogic::sendVerifyAccount()
{
    const auto [account, token] = tokens();
    mServices.net.sendProtocol(gate::VerifyAccount{.account = account, .passwd = token});
}

void AuthLogic::onVerifySuccess()
{
    mIsVerifyAccountOk = true;
    mServices.settings.setText(setting::kUserToken, "");
    if (!mPassport.empty())
        mServices.settings.setText(setting::kUserName, mPassport);
}

void AuthLogic::becomeGuest()
{
    mPassport = mServices.presenter.localstring(text::kGuestName);
    mServices.settings.setText(setting::kUserName, mPassport);
}

void AuthLogic::learnName(const std::string& name)
{
    // An empty stored name counts as unknown too, so it is replaced just like the guest name.
    const bool isKnown = !mServices.settings.getText(setting::kUserName).empty() && !isGuest();
    if (isKnown || name.empty())
        return;
    mPassport = name;
    mServices.settings.setText(setting::kUserName, name);
}

bool AuthLogic::isGuest() const
{
    return mServices.settings.getText(setting::kUserName) ==
           mServices.presenter.localstring(text::kGuestName);
}

int AuthLogic::getLineCount(int areaId) const
{
    return static_cast<int>(std::ranges::count(mScon.serverlist, areaId, &Line::area));
}

const Line* AuthLogic::getFirstLineInfo() const
{
    return mScon.serverlist.empty() ? nullptr : &mScon.serverlist.front();
}

const Line* AuthLogic::getLineInfoByIdx(int idx, int areaId) const
{
    for (const Line& line : mScon.serverlist) {
        // `idx` drops only on lines of the area, as `&&` stops before it elsewhere. With 2, the
        // first match leaves 1 and the second 0, which is the answer; 0 or less never matches.
        if (line.area == areaId && --idx == 0)
            return &line;
    }
    return nullptr;
}

std::optional<std::string> AuthLogic::getSerNameByZoneId(int zoneid) const
{
    const Line* line = findLine(zoneid);
    return line ? std::optional(line->name) : std::nullopt;
}

std::optional<int> AuthLogic::getSerPayZoneIdByZoneId(int zoneid) const
{
    const Line* line = findLine(zoneid);
    return line ? std::optional(line->payzoneid) : std::nullopt;
}

std::optional<GateAddress> AuthLogic::getAddrByZoneId(int zoneid)
{
    const Line* line = findLine(zoneid);
    // An empty gate list must stop here, since `size() - 1` would wrap around to a huge bound.
    if (!line || line->gate.empty())
        return std::nullopt;
    return line->gate[draw(0, line->gate.size() - 1)];
}

std::optional<std::vector<GateAddress>> AuthLogic::getAddrsByZoneId(int zoneid)
{
    Line* line = findLine(zoneid);
    if (!line)
        return std::nullopt;
    // The swap changes the downloaded list itself, so the next call starts from this order.
    // Drawing from 1 always replaces the front: A, B, C with a draw of 2 becomes C, B, A.
    if (line->gate.size() > 1)
        std::swap(line->gate.front(), line->gate[draw(1, line->gate.size() - 1)]);
    return line->gate;
}

int AuthLogic::getSelectLineZoneId()
{
    int zoneid = 0;
    for (const Line* line :
         {storedLine(), getLineInfoByZoneId(mScon.defaultZoneId), getFirstLineInfo()}) {
        if (line) {
            zoneid = line->zoneid;
            break;
        }
    }
    mServices.clientRole.setLastSelectLine(zoneid);
    return zoneid;
}

void AuthLogic::keepFallBackFrom(int zoneid)
{
    // With nothing stored and a listed default of 3, connecting to 7 stores 7; otherwise the
    // challenge would name 3.
    if (!storedLine() && findLine(zoneid) && zoneid != mScon.defaultZoneId)
        mServices.settings.setInteger(setting::kLastLine, zoneid);
}

Line* AuthLogic::findLine(int zoneid) const
{
    const auto line = std::ranges::find(mScon.serverlist, zoneid, &Line::zoneid);
    return line == mScon.serverlist.end() ? nullptr : &*line;
}

const Line* AuthLogic::storedLine() const
{
    return findLine(static_cast<int>(mServices.settings.getInteger(setting::kLastLine)));
}

std::size_t AuthLogic::draw(std::size_t first, std::size_t last)
{
    // Both bounds are inclusive and `first` must not exceed `last`; the callers check the gate
    // count beforehand.
    return std::uniform_int_distribution(first, last)(mRandom);
}

} // namespace auth
