#include "camp/ui/camp_create_ui.h"

#include "net/net.h"
#include "protocols/chatproto/messages.h"
#include "ui/strtb.h"
#include "ui/ui_center.h"
#include "ui/ui_helper.h"

namespace camp {

constexpr int kRoomIsOpen = 10026;

CampCreateUI::CampCreateUI(ui::Frame& frame) : CampScreen(frame, "campCreateUI")
{
    frame.center.addObserver<SCurrentRoom>([this](const auto& room) { onCurrentRoomRsp(room); },
                                           *this);
}

void CampCreateUI::bind(engine::Binder& b)
{
    b.outlet("mTxtProfitRate", mTxtProfitRate);
    b.outlet("mTxtRoleName", mTxtRoleName);
    b.callback("onBtnOk", [this] { onBtnOk(); });
    b.callback("onClose", [this] { close(); });
}

void CampCreateUI::onInit()
{
    loadView("ccb/xlyfamgjianchuangjian.ccbi");
    mTxtProfitRate->setText(std::to_string(component().getVipIncome()) + "%");
    mTxtRoleName->setText(mFrame.clientRole.getSelf().getName());
}

void CampCreateUI::onBtnOk()
{
    if (component().isCampLimit())
        mFrame.net.sendProtocol(CCreateRoom{});
    else
        mFrame.uiHelper.showFlowHint(mFrame.strtb.named("strCampCreateLimit"));
}

void CampCreateUI::onCurrentRoomRsp(const SCurrentRoom& room)
{
    if (!isVisible() || room.endTime == 0)
        return;
    mFrame.net.sendProtocol(chatproto::CChatMsg{.channel = chatproto::CHANNEL_WORLD,
                                                .content = mFrame.strtb.localstring(kRoomIsOpen),
                                                .roleId = "0"});
    close();
}

} // namespace camp
