#include "support/unseen/unseen_player.h"

namespace battle {
namespace {

constexpr double kLongestWait = 10; // seconds

} // namespace

UnseenPlayer::UnseenPlayer(Driver& driver, std::function<void(Outcome)> onDone)
    : mDriver(driver), mOnDone(std::move(onDone))
{
}

void UnseenPlayer::loading(const std::shared_ptr<FightData>& data)
{
    mPacer = Pacer(data->fightId);
    mPlaying = true;
    mWaited = 0;
    mOutcome.reset();
    // For this fight only: the player's own choice stays in the driver.
    mDriver.fightLogic()->setAutoMode(true);
}

int UnseenPlayer::currentBureauNum() const
{
    const Fight* fight = mDriver.fightLogic();
    return fight ? fight->bureauNum() : -1;
}

// Without animations the numbers would be used up long before a refill could arrive.
bool UnseenPlayer::canStep() const
{
    const Fight* fight = mDriver.fightLogic();
    return !mOutcome && fight && !fight->bureauOver() && mDriver.shortQueues().empty();
}

void UnseenPlayer::update(double seconds)
{
    if (!mPlaying)
        return;
    // While the connection is down, the login decides how long to try.
    mWaited = mDriver.awaitsConnection() ? 0 : mWaited + seconds;
    while (canStep()) {
        mPacer.step(*mDriver.fightLogic());
        mWaited = 0;
    }

    Fight* fight = mDriver.fightLogic();
    if (fight && mWaited >= kLongestWait)
        fight->alertBattle("the server has sent nothing to go on with");
    if (fight && !mOutcome)
        return;
    mPlaying = false;
    mDriver.leaveFight();
    mOnDone(mOutcome.value_or(Outcome::Ended));
}

} // namespace battle
