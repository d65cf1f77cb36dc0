#pragma once

#include "camp/ui/camp_screen.h"
#include "engine/text/label.h"

namespace camp {

// "campCreateUI": asks over the lobby whether to open a room, and at what rate it would run.
class CampCreateUI : public CampScreen {
public:
    explicit CampCreateUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

private:
    void onInit() override;
    void onBtnOk();
    void onCurrentRoomRsp(const SCurrentRoom& room);

    engine::Handle<engine::Label> mTxtProfitRate;
    engine::Handle<engine::Label> mTxtRoleName;
};

} // namespace camp
