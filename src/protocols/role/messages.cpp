#include "protocols/role/messages.h"

#include "protocols/codec.h"

protocols::Factory role::factory()
{
    return protocols::factoryOf<SRoleInfo, CDeviceToken, SYuanbao, SDropYuanbao, SLevelUp>();
}
