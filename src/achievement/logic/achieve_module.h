/*
 * Links the network dispatcher to the role's achievement state. Messages arrive once init() has
 * registered the handlers. These are bound to this object, so it must outlive their use, as must
 * the configuration and the role it refers to.
 */
#pragma once

#include "achievement/logic/achieve_component.h"
#include "net/dispatcher.h"
#include "role/client_role.h"

namespace achievement {

// Stores the server's messages in the role's component, before the screens observe them.
class AchieveModule {
public:
    AchieveModule(const cfg::Config& config, role::ClientRole& clientRole)
        : mConfig(config), mClientRole(clientRole)
    {
    }

    void init(net::Dispatcher& net);

private:
    AchieveComponent& component()
    {
        // Looked up at each use, so no reference to a component is kept between messages.
        return mClientRole.getSelf().ensureComponent<AchieveComponent>(mConfig);
    }

    void onAchieveInfoResponse(const SAchvInfo& message);
    void onAchieveTitleResponse(const SAchvTitle& message);
    void onResultCodeResponse(const SResultCode& message);
    void onTitleUpResponse(const STitleUp& message);
    void onGetAchieveRewardResponse(const SGetAchvReward& message);
    void onGetTitleRewardResponse(const SGetTitleReward& message);
    void onNewAchvFinishResponse(const SNewAchv& message);

    const cfg::Config& mConfig;
    role::ClientRole& mClientRole;
};

} // namespace achievement
