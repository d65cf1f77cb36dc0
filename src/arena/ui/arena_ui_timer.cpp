// What goes on by itself while the arena screen is shown.

#include "arena/ui/arena_ui.h"
#include "ui/util.h"

namespace arena {

void ArenaUI::timer()
{
    mBoostGathered = 0;
    mRefreshGathered = 0;
    restartRefreshCountdown();
    const auto step = [this](float seconds) {
        countBoostDown(seconds);
        countRefreshDown(seconds);
        mOpponents.update(seconds);
    };
    mTimer = mView->scheduleUpdate(step, 1);
}

// The countdown stands still under a fight, and a new list brings a new time.
void ArenaUI::restartRefreshCountdown()
{
    mRefreshLeft = double(arena().getNextFreshTime().value_or(0) - self().getServerTime());
}

void ArenaUI::countBoostDown(float seconds)
{
    const double left = arena().getStatusUpTime();
    mBoostGathered = left > 0 ? mBoostGathered + seconds : 0;
    if (mBoostGathered < 1)
        return;
    mTxtStateTime->setText(ui::Util::getFormatTimeFromSecs(std::int64_t(left)));
    arena().setStatusUpTime(left - std::exchange(mBoostGathered, 0));
}

// While the refresh is due, the request goes out in every frame until an answer moves the time.
void ArenaUI::countRefreshDown(float seconds)
{
    mRefreshGathered = mRefreshLeft > 0 ? mRefreshGathered + seconds : 0;
    if (mRefreshGathered < 1)
        return refreshFighterInfo();
    mTxtRefreshTime->setText(ui::Util::getFormatTimeFromSecs(std::int64_t(mRefreshLeft)));
    mRefreshLeft -= std::exchange(mRefreshGathered, 0);
}

} // namespace arena
