#pragma once

#include "achievement/ui/achieve_finish_ui.h"
#include "achievement/ui/achieve_ui.h"

namespace achievement {

// Others reach these by name.
class AchieveScreens {
public:
    explicit AchieveScreens(ui::Frame& frame) : mFinish(frame), mAchieve(frame) {}

private:
    // The popup observes first: it opens the screen, whose own observer then draws the same reply.
    AchieveFinishUI mFinish;
    AchieveUI mAchieve;
};

} // namespace achievement
