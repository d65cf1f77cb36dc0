#pragma once

#include "camp/ui/camp_create_ui.h"
#include "camp/ui/camp_room_ui.h"
#include "camp/ui/camp_ui.h"

namespace camp {

// The training camp: the handlers of its messages, and its screens.
class CampModule {
public:
    explicit CampModule(ui::Frame& frame) : mFrame(frame) {}

    void init();

private:
    CampComponent& component() const;
    void onCampResultCodeResponse(const SResultCode& message);
    void onCampRoomListResponse(const SRoomList& message);
    void onCampFriendRoomResponse(const SFriendRoomList& message);
    void onCampCurrentRoomResponse(const SCurrentRoom& message);
    void onCampInfoResponse(const SCampInfo& message);

    ui::Frame& mFrame;
    // All three observe `SCurrentRoom`, in this order: the lobby opens the room that the last
    // draws.
    CampUI mLobby{mFrame};
    CampCreateUI mCreate{mFrame};
    CampRoomUI mRoom{mFrame};
};

} // namespace camp
