/*
 * Remembers the last finished step that the server announced and shows it when "available" is
 * called. Going on from the popup asks for the lists of all tabs, and the first reply replaces the
 * popup with the achievement screen. The announcement is used up when it is shown, and dropped
 * when the popup is closed or the world is left.
 */
#include "achievement/ui/achieve_finish_ui.h"

#include "achievement/logic/achieve_component.h"
#include "base/log.h"
#include "cfg/enums.h"
#include "net/net.h"
#include "role/client_role.h"
#include "role/world.h"
#include "ui/constants.h"
#include "ui/ui_center.h"

#include <utility>

namespace achievement {

AchieveFinishUI::AchieveFinishUI(ui::Frame& frame)
    : UIBase(frame, "achieveFinishUI", ui::Closing::Hide)
{
    frame.center.registerOperation("available", *this, [this] { available(); });
    frame.center.addObserver<SNewAchv>(std::bind_front(&AchieveFinishUI::onNewAchvFinishRsp, this),
                                       *this);
    frame.center.addObserver<SAchvInfo>([this](const auto&) { onAchieveInfoRsp(); }, *this);
    frame.world.addLeaveObserver([this] { mAnnounced.reset(); });
}

void AchieveFinishUI::bind(engine::Binder& b)
{
    b.outlet("mTxtAchieveName", mTxtAchieveName);
    b.callback("onClose", [this] { popup(false); });
    b.callback("onGoClick", [this] { onGoClick(); });
}

void AchieveFinishUI::onInit()
{
    loadView("ccb/chengjiutanchuang.ccbi", {.z = ui::constants::ZOrder::achievefinish});
}

void AchieveFinishUI::onPopup(const ui::Arguments& arguments)
{
    if (!arguments[0].flag())
        mAnnounced.reset();
    UIBase::onPopup(arguments);
}

void AchieveFinishUI::available()
{
    // Taken out before the lookup, so an announcement is tried once even if the configuration has
    // no such step.
    const auto announced = std::exchange(mAnnounced, std::nullopt);
    if (!announced)
        return close();

    const cfg::Record* step = mFrame.clientRole.getSelf()
                                  .ensureComponent<AchieveComponent>(mFrame.config)
                                  .getOneAchieveById(announced->achvId, announced->step);
    if (!step) {
        logWarning("There is no achievement {} with a step {}", announced->achvId, announced->step);
        return close();
    }
    popup(true);
    // The label is bound when the view is loaded, so it is written after the popup has been
    // opened.
    mTxtAchieveName->setText(std::string(step->text("name")));
}

// Each reply marks its tab and shows its list, so the tab that the screen opens on is asked last.
void AchieveFinishUI::onGoClick()
{
    const auto& tabs = cfg::CAchvShowType::kAll;
    for (auto tab = tabs.rbegin(); tab != tabs.rend(); ++tab)
        mFrame.net.sendProtocol(CAchvInfo{.showType = *tab});
}

void AchieveFinishUI::onNewAchvFinishRsp(const SNewAchv& step)
{
    // Step 0 announces no finished step, and must not replace one that still waits to be shown.
    if (step.step > 0)
        mAnnounced = step;
}

void AchieveFinishUI::onAchieveInfoRsp()
{
    // Hiding the popup below makes the replies for the other tabs stop here, so the screen is
    // opened once. Replies that the screen itself has asked for stop here too.
    if (!isVisible())
        return;
    popup(false);
    mFrame.center.call("achieveUI", "popup", true);
}

} // namespace achievement
