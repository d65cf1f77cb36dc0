#pragma once

#include "battle/referee/dealer.h"
#include "battle/referee/referee.h"
#include "server/session.h"

namespace server {

// A fight that the client simulates. This side opens its duels, deals the numbers, keeps and
// confirms the reported events, and ends it by what they tell.
class LiveFight {
public:
    // Both make the fight the session's own. `record` says what the fight costs and gives; the rest
    // of it is filled in here.
    static void start(Game& game, Session& session, const battle::Referee& referee, int resId,
                      FightRecord record);
    static bool resume(Game& game, Session& session, int fightId);

    LiveFight(Game& game, Session& session, FightRecord record);

    void onEvent(const fight::Event& event);
    void onRandNum(const fight::CRandNum& request);

private:
    static std::shared_ptr<LiveFight> restore(Game& game, Session& session, int fightId);

    void takeEnergyDue();
    // True when the event has decided its duel.
    bool follow(const fight::Event& event, std::size_t bytes);
    // The open duel with its numbers, or else the end with its award.
    void sendState();
    void settle(const fight::SEndFight& end);

    Game& mGame;
    Session& mSession;
    FightRecord mRecord;
    battle::Referee mReferee;
    battle::Dealer mDealer;
    int mEventCount = 0;
    std::size_t mChargedInDuel = 0; // bytes since the last decision
};

} // namespace server
