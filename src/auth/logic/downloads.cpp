#include "auth/logic/downloads.h"

#include "auth/logic/json.h"

#include <fmt/core.h>

#include <algorithm>
#include <ctime>

namespace auth {
namespace {

// The player waits for the activity control behind the Enter button.
constexpr std::chrono::seconds kFetchTime{5};

} // namespace

Downloads::Downloads(Services services, ServerConfig scon, std::string updateUrl)
    : mServices(services), mUpdateUrl(std::move(updateUrl)), mScon(std::move(scon))
{
}

void Downloads::requestScon(Action onNewDefault)
{
    if (!mServices.native.facts().isMobile())
        return;
    const auto adopt = [this](const std::string& content) {
        auto scon = parseServerConfig(content);
        if (!scon)
            return false;
        const int lastDefault = mScon.defaultZoneId;
        mScon = std::move(*scon);
        return mScon.defaultZoneId != lastDefault;
    };
    getFileFromURL(mUpdateUrl + "/scon.lua", adopt, std::move(onNewDefault), {});
}

void Downloads::requestBroadcast(int line, Action onSuccess)
{
    const auto adopt = [this](const std::string& content) {
        const auto broadcast = parseBroadcast(content);
        if (broadcast)
            mBroadcast = *broadcast;
        return broadcast.has_value();
    };
    getFileFromURL(fmt::format("{}/notice{}.lua", mScon.broadcastAddress, line), adopt,
                   std::move(onSuccess), {});
}

void Downloads::requestActivityControl(int line, Action onSuccess, Action onFailure)
{
    // The client reads nothing from this file.
    const auto adopt = [](const std::string& content) {
        return parseJsonObject(content).has_value();
    };
    getFileFromURL(fmt::format("{}/activitycontrol{}.lua", mScon.activityAddress, line), adopt,
                   std::move(onSuccess), std::move(onFailure));
}

int Downloads::fileNumberOf(int zoneId) const
{
    const auto line = std::ranges::find(mScon.serverlist, zoneId, &Line::zoneid);
    return line == mScon.serverlist.end() ? zoneId : line->mzoneid.value_or(zoneId);
}

std::optional<std::string> Downloads::takeUpdateNotice()
{
    std::string text;
    std::string id;
    for (const Notice& notice : mBroadcast.noticelist) {
        if (notice.type == Notice::kUpdateType) {
            text += notice.content;
            id = notice.id;
        }
    }
    if (text.empty() || id == mServices.settings.getText(setting::kNoticeId))
        return std::nullopt;
    mServices.settings.setText(setting::kNoticeId, id);
    return text;
}

void Downloads::getFileFromURL(const std::string& url,
                               std::function<bool(const std::string&)> adopt, Action onSuccess,
                               Action onFailure)
{
    // The time keeps caches on the way from answering with an old file.
    const native::HttpRequest request{.url = fmt::format("{}?t={}", url, std::time(nullptr)),
                                      .timeOut = kFetchTime};
    mServices.http.send(request, [=](const native::HttpReply& reply) {
        if (const Action& next = reply.ok() && adopt(reply.body) ? onSuccess : onFailure)
            next();
    });
}

} // namespace auth
