#include "camp/ui/camp_module.h"

#include "net/net.h"
#include "ui/strtb.h"
#include "ui/ui_helper.h"

namespace camp {
namespace {

constexpr std::pair<ResultCode, std::string_view> kRefusalHints[] = {
    {CAMP_ENTER_ROOM_FAILED_TIME_OUT, "strCampEnterOverTime"},
    {CAMP_CREATE_ROOM_FAILED_NUM_LIMT, "strCampCreateLimit"},
    {CAMP_ENTER_ROOM_FAILED_FULL, "strCampEnterFull"},
    {CAMP_ENTER_ROOM_FALIED_NUM_LIMIT, "strCampEnterLimit"},
};

} // namespace

void CampModule::init()
{
    net::Net& net = mFrame.net;
    net.addProtocolFactory(factory());
    net.registerProtoHandler(this, &CampModule::onCampResultCodeResponse);
    net.registerProtoHandler(this, &CampModule::onCampRoomListResponse);
    net.registerProtoHandler(this, &CampModule::onCampFriendRoomResponse);
    net.registerProtoHandler(this, &CampModule::onCampCurrentRoomResponse);
    net.registerProtoHandler(this, &CampModule::onCampInfoResponse);
}

CampComponent& CampModule::component() const
{
    role::OwnRole& self = mFrame.clientRole.getSelf();
    return self.ensureComponent<CampComponent>(mFrame.config, self);
}

void CampModule::onCampResultCodeResponse(const SResultCode& message)
{
    for (const auto& [code, hint] : kRefusalHints)
        if (code == message.result)
            mFrame.uiHelper.showFlowHint(mFrame.strtb.named(hint));
}

void CampModule::onCampRoomListResponse(const SRoomList& message)
{
    component().setEnterRoomList(message.rooms);
}

void CampModule::onCampFriendRoomResponse(const SFriendRoomList& message)
{
    component().setFriendRoomList(message.rooms);
}

void CampModule::onCampCurrentRoomResponse(const SCurrentRoom& message)
{
    CampComponent& camp = component();
    camp.init();
    if (message.endTime != 0 && !message.members.empty())
        camp.setCurrentRoom(message.members.front().roleId);
    camp.setLastEnterRoomTime(message.lastEnterTime);
}

void CampModule::onCampInfoResponse(const SCampInfo& message)
{
    component().setCampInfo(message);
}

} // namespace camp
