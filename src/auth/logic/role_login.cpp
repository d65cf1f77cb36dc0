#include "auth/logic/role_login.h"

#include "protocols/awardcode/messages.h"
#include "protocols/fight/messages.h"

namespace auth {
namespace {

constexpr int kPlayerCreatedTip = 28001;

constexpr std::pair<login::CreateRoleFailReason, int> kRefusalHints[] = {
    {login::NameLengthTooShort, 406},   {login::NameLengthTooLong, 40139},
    {login::InvalidName, 40140},        {login::DuplicateName, 40141},
    {login::CreateInProgress, 410},     {login::InternalError, 411},
    {login::InvalidInviteRoleId, 9073},
};

// The login keeps nothing of award codes and invitations; screens may observe the messages.
void onCodeAwardResponse(const awardcode::SAward&) {}
void onInviteRewardResponse(const awardcode::SInviteRewardInfo&) {}
void onGetInviteRewardResponse(const awardcode::SGetInviteReward&) {}

} // namespace

void RoleLogin::registerHandlers()
{
    net::Net& net = mServices.net;
    net.registerProtoHandler(this, &RoleLogin::onGetRoleListResponse);
    net.registerProtoHandler(this, &RoleLogin::onCreateRoleResponse);
    net.registerProtoHandler(this, &RoleLogin::onCreateRoleFailedResponse);
    net.registerProtoHandler(this, &RoleLogin::onSelectHeroResponse);
    net.registerProtoHandler(this, &RoleLogin::onRoleLoginResponse);
    net.registerProtoHandler<login::SEnterWorld>([this](const auto&) { onRoleEnterWorld(); });
    net.registerProtoHandler<awardcode::SAward>(onCodeAwardResponse);
    net.registerProtoHandler<awardcode::SInviteRewardInfo>(onInviteRewardResponse);
    net.registerProtoHandler<awardcode::SGetInviteReward>(onGetInviteRewardResponse);
}

void RoleLogin::onGetRoleListResponse(const login::SRoleList& list)
{
    mSession = std::make_shared<Session>();
    if (list.infos.empty()) {
        if (mServices.clientRole.isInGame())
            return;
        mServices.presenter.callScreen("selectSvrUI", "hide");
        mServices.presenter.callScreen("createPlayerUI", "init");
        return;
    }

    const auto& first = list.infos.front();
    mServices.clientRole.getSelf().setId(first.roleId);
    mServices.clientRole.getSelf().setPlayerId(first.roleInfo.playerId);
    if (!first.selectedHero) {
        mServices.clientRole.setCreateName(first.roleInfo.name);
        mServices.presenter.callScreen("createRoleUI", "init");
        return;
    }
    // Who was cut off on the first walk through the city is still shown around.
    if (!mServices.clientRole.isReconnect())
        mServices.clientRole.setFirstSelectCoat(0);
    sendRoleLogin(first.roleId);
}

void RoleLogin::onCreateRoleResponse(const login::SCreateRole& created)
{
    mServices.net.endTimeOut();
    mServices.clientRole.getSelf().setId(created.roleId);
    mServices.presenter.callScreen("createPlayerUI", "hide");
    mServices.presenter.showGuideTip(kPlayerCreatedTip, withinSession([this] {
                                         mServices.presenter.callScreen("createRoleUI", "init");
                                     }));
    mChannel.onRoleCreated();
}

void RoleLogin::onCreateRoleFailedResponse(const login::SCreateRoleFail& refusal)
{
    // The player may think about another name for as long as they like.
    mServices.net.endTimeOut();
    for (const auto& [reason, hint] : kRefusalHints) {
        if (reason == refusal.reason)
            mServices.presenter.showFlowHint(hint);
    }
}

void RoleLogin::onSelectHeroResponse(const login::SSelectHero& selected)
{
    sendRoleLogin(selected.roleinfo.roleId);
    if (mSession)
        mSession->showsFight = true;
}

void RoleLogin::onRoleLoginResponse(const login::SRoleData& data)
{
    mServices.clientRole.getSelf().setId(data.RoleId);
    mServices.clientRole.getSelf().setInfo(data.info);
    // A fight that is resumed has all of its pictures loaded.
    if (!mServices.presenter.isFightRunning())
        mServices.presenter.releaseUnusedPictures();

    if (isInShowFight())
        resumeShowFight();
    else if (mSession && std::exchange(mSession->showsFight, false))
        startShowFight();
    else
        prepareWorld();
}

void RoleLogin::startShowFight()
{
    mAwaitsShowFight = true;
    // The hero may have been chosen before a lost connection, or in an earlier run.
    mServices.clientRole.setFirstSelectCoat(mServices.clientRole.getSelf().getInfo().mainHeroId);
    mServices.presenter.whenSceneReturns([this] { onShowFightLeft(); });
    mServices.net.sendProtocol(fight::CStartShowFight{});
}

// The way back after a lost connection ends here, since the world waits for the fight's end.
void RoleLogin::resumeShowFight()
{
    mServices.clientRole.setReconnect(false);
    mServices.world.tryResumeBattle();
}

// Without a role on the connection, the login that is under way goes on into the world by itself.
void RoleLogin::onShowFightLeft()
{
    if (mAwaitsShowFight && mServices.net.hasRole())
        prepareWorld();
    mServices.presenter.releaseUnusedPictures();
}

void RoleLogin::onRoleEnterWorld()
{
    if (!mServices.clientRole.isInGame()) {
        mServices.world.enter();
        mServices.presenter.callScreen("mainUI", "init");
    }
    mServices.clientRole.setInGame(true);
    mServices.clientRole.setReconnect(false);
    mServices.world.tryResumeBattle();
    mOnEntered();
    mChannel.onWorldEntered();
}

void RoleLogin::sendRoleLogin(protocols::RoleId roleId)
{
    mServices.net.sendProtocol(login::CRoleLogin{.roleId = roleId}, login::SEnterWorldType);
}

void RoleLogin::prepareWorld()
{
    mAwaitsShowFight = false;
    mServices.world.prepare(
        withinSession([this] { mServices.net.sendProtocol(login::CEnterWorld{}); }));
}

RoleLogin::Action RoleLogin::withinSession(Action action) const
{
    return [session = std::weak_ptr(mSession), action = std::move(action)] {
        if (!session.expired())
            action();
    };
}

} // namespace auth
