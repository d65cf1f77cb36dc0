#include "protocols/role/messages.h"

#include "protocols/codec.h"

protocols::Factory role::factory()
{
    return protocols::factoryOf<SRoleInfo, CDeviceToken, SYuanbao, SDropYuanbao, SLevelUp>();
}

std::optional<int> role::RoleInfo::starsIn(int fubenId) const
{
    for (const PassedFuben& passed : passedFubens)
        if (passed.fubenId == fubenId)
            return passed.starNum;
    return std::nullopt;
}
