#include "role/client_role.h"

#include "native/settings.h"
#include "net/dispatcher.h"
#include "protocols/chatproto/messages.h"
#include "protocols/fuben/messages.h"
#include "protocols/jjc/messages.h"
#include "protocols/task/messages.h"

namespace role {
namespace {

// Not "user_token", which keeps its value after the gate has refused it.
constexpr std::string_view kStartUpToken = "start_up_token";

} // namespace

ClientRole::ClientRole(const cfg::Config& config, native::Settings& settings)
    : mSettings(settings), mSelf(config), mToken(settings.getText(kStartUpToken))
{
}

void ClientRole::init(net::Dispatcher& net)
{
    for (const auto factory : {role::factory(), task::factory(), fuben::factory(), jjc::factory(),
                               ranklist::factory(), friendproto::factory(), chatproto::factory()})
        net.addProtocolFactory(factory);

    net.registerProtoHandler<SRoleInfo>(
        [this](const SRoleInfo& news) { mSelf.setInfo(news.info); });
    net.registerProtoHandler<SYuanbao>(
        [this](const SYuanbao& news) { mSelf.setYuanBao(news.num); });
    net.registerProtoHandler<SLevelUp>(
        [this](const SLevelUp& news) { mSelf.setLevel(news.level); });
    net.registerProtoHandler<ranklist::SRanklist>([this](const ranklist::SRanklist& list) {
        mSelf.getComponent<RanklistComponent>()->setData(list);
    });
}

void ClientRole::switchLogin()
{
    mSelf.reset();
    mInGame = false;
    mReconnect = false;
    mCreateName.clear();
    mFirstSelectCoat = 0;
}

void ClientRole::setToken(std::string token)
{
    mToken = std::move(token);
    mSettings.setText(kStartUpToken, mToken);
}

void ClientRole::roleWithIdSelf(std::string userId, std::string token)
{
    mUserId = std::move(userId);
    setToken(std::move(token));
}

} // namespace role
