#pragma once

#include <functional>

#include "battle/exchange/driver.h"
#include "battle/logic/pacer.h"

namespace battle {

// Plays a live fight to its end without showing it, both sides on the skill AI. Give it to the
// driver as the fight's scene and call `update` every frame.
class UnseenPlayer : public LiveScene {
public:
    enum class Outcome { Ended, Closed, Alerted };

    // `onDone` is called once a fight, from `update`.
    UnseenPlayer(Driver& driver, std::function<void(Outcome)> onDone);

    // Plays as far as the server's messages allow. Ten seconds without a way on raise the alert.
    void update(double seconds);
    bool isPlaying() const { return mPlaying; }

    void loading(const std::shared_ptr<FightData>& data) override;
    void resume() override {}
    int currentBureauNum() const override;
    void closeBattle() override { mOutcome = mOutcome.value_or(Outcome::Closed); }
    void alertBattle() override { mOutcome = mOutcome.value_or(Outcome::Alerted); }

private:
    bool canStep() const;

    Driver& mDriver;
    std::function<void(Outcome)> mOnDone;
    Pacer mPacer{0};
    bool mPlaying = false;
    double mWaited = 0;
    std::optional<Outcome> mOutcome;
};

} // namespace battle
