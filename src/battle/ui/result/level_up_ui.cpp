#include "battle/ui/result/level_up_ui.h"

#include "engine/text/label.h"
#include "role/client_role.h"
#include "ui/constants.h"
#include "ui/frame.h"
#include "ui/popup.h"
#include "ui/strtb.h"
#include "ui/util.h"

namespace battle {

using namespace engine;

void showInBattle(ui::Frame& frame, int level, std::function<void()> onClosed)
{
    Handle<Label> number, reached;
    ui::Popup& opened = ui::Popup::open(
        frame, "ccb/level_up.ccbi", ui::constants::ZOrder::gotItems,
        [&](Binder& b, ui::Popup& popup) {
            b.outlet("mTxtLevel", number);
            b.outlet("mTxtReached", reached);
            b.callback("onLevelUpClose", [&popup, onClosed] { popup.close(onClosed); });
        });
    opened.closeOnBackKey(onClosed);
    if (opened.isDeadEnd())
        opened.setTapHandler([&opened, onClosed] { opened.close(onClosed); });
    level = std::max(level, frame.clientRole.getSelf().getLevel());
    number->setText(std::to_string(level));
    reached->setText(ui::Util::format(frame.strtb.named("strLevelReached"), level));
}

} // namespace battle
