#pragma once

#include "engine/text/label.h"
#include "protocols/achievement/messages.h"
#include "ui/ui_base.h"

namespace achievement {

// "achieveFinishUI": names the step that was finished last. The server announces it in the middle
// of a fight, so it waits until the city calls "available".
class AchieveFinishUI : public ui::UIBase {
public:
    explicit AchieveFinishUI(ui::Frame& frame);

    void bind(engine::Binder& b) override;

private:
    void onInit() override;
    void onPopup(const ui::Arguments& arguments) override;
    void onBackKey() override { popup(false); }
    // Opens the popup when a finished step waits to be shown, and closes it otherwise.
    void available();
    void onGoClick();
    void onNewAchvFinishRsp(const SNewAchv& step);
    void onAchieveInfoRsp();

    std::optional<SNewAchv> mAnnounced;
    engine::Handle<engine::Label> mTxtAchieveName;
};

} // namespace achievement
