#include "protocols/camp/messages.h"

#include "protocols/codec.h"

protocols::Factory camp::factory()
{
    return protocols::factoryOf<CRoomList, CFriendRoomList, CEnterRoom, CCreateRoom, SRoomList,
                                SFriendRoomList, SCurrentRoom, SCampInfo, SResultCode>();
}
