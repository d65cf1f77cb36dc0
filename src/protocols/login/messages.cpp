#include "protocols/login/messages.h"

#include "protocols/codec.h"

protocols::Factory login::factory()
{
    return protocols::factoryOf<SRoleList, CCreateRole, SCreateRole, SCreateRoleFail, CSelectHero,
                                SSelectHero, CRoleLogin, SRoleData, CEnterWorld, SEnterWorld>();
}
