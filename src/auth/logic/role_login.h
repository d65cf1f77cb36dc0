#pragma once

#include "auth/logic/channel.h"
#include "protocols/login/messages.h"

namespace auth {

// The second half of a login: from the account's role list, through the creation of a player and
// the choice of a hero, into the world.
class RoleLogin {
public:
    using Action = std::function<void()>;

    // `onEntered` runs at every entry into the world, after the battle has asked to resume.
    RoleLogin(Services services, Channel& channel, Action onEntered)
        : mServices(services), mChannel(channel), mOnEntered(std::move(onEntered))
    {
    }

    void registerHandlers();

    // Whether this session's role list has come, and with it the screens behind the login.
    bool hasBegun() const { return mSession != nullptr; }

    // The fight of a new role before its first entry into the world. It outlives a session.
    bool isInShowFight() const { return mAwaitsShowFight && mServices.presenter.isFightRunning(); }

    // The session is over: a tip that ends later moves nothing on.
    void abandon() { mSession.reset(); }

private:
    void onGetRoleListResponse(const login::SRoleList& list);
    void onCreateRoleResponse(const login::SCreateRole& created);
    void onCreateRoleFailedResponse(const login::SCreateRoleFail& refusal);
    void onSelectHeroResponse(const login::SSelectHero& selected);
    void onRoleLoginResponse(const login::SRoleData& data);
    void onRoleEnterWorld();

    void sendRoleLogin(protocols::RoleId roleId);
    void startShowFight();
    void resumeShowFight();
    void onShowFightLeft();
    void prepareWorld();
    Action withinSession(Action action) const;

    struct Session {
        bool showsFight = false; // a hero has just been chosen
    };

    Services mServices;
    Channel& mChannel;
    Action mOnEntered;
    std::shared_ptr<Session> mSession;
    bool mAwaitsShowFight = false; // its end is what leads into the world
};

} // namespace auth
