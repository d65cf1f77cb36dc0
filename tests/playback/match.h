#pragma once

#include <deque>

#include "battle/playback/battle.h"
#include "battle/referee/dealer.h"
#include "battle/referee/referee.h"

namespace battle {

// The server of one live fight, and a connection to it that carries messages only when told to.
class Match final : ServerConnection, LiveScene {
public:
    // The first duel has arrived when this returns.
    Match(Referee referee, int resId, std::uint64_t seed);

    void carryUp();
    void carryDown();
    // What is under way is lost. The client notices only in `notice`.
    void breakConnection();
    void notice();
    void reconnect();

    Driver driver;
    // Null while nobody shows the fight.
    Battle* battle = nullptr;
    // Before a duel's start or the fight's end reaches the driver.
    std::function<void()> beforeBoundary;
    // An event leaves for the first time, right after the rules have completed its batch.
    std::function<void()> onFreshEvent;
    bool alerted = false;

private:
    using Flight = std::deque<std::function<void()>>;

    void send(Flight& flight, std::function<void()> arrive);
    void tellState();

    void sendEvent(const fight::Event& event) override;
    void sendRequest(const fight::CRandNum& request) override;
    bool isAuthing() const override { return false; }

    void loading(const std::shared_ptr<FightData>&) override {}
    void resume() override;
    void playManualSkill(EventEntry& entry) override;
    void playSuperSkill(EventEntry& entry) override;
    int currentBureauNum() const override { return battle ? battle->currentBureauNum() : -1; }
    void closeBattle() override {}
    void alertBattle() override { alerted = true; }

    Referee mReferee;
    Dealer mDealer;
    Flight mUp;
    Flight mDown;
    bool mConnected = true;
    bool mResending = false;
    int mHeld = 0;
};

} // namespace battle
