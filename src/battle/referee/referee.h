#pragma once

#include "battle/referee/bureau_watch.h"
#include "battle/referee/contender.h"

namespace battle {

// The server's side of a fight between two teams, live or computed: who meets whom, and who has
// won. The winner of a duel stays on with the hp and rage that it has left and some new mana, until
// one team has nobody to send. In a blood fight the fighters meet pair by pair and the duels are
// counted.
class Referee {
public:
    // Numbers the fighters from 1, the active team first. A side without fighters has lost.
    Referee(fight::FightType type, Team active, Team passive);

    fight::SStartFight startFight(int fightId, int resId, bool isManualFight) const;

    // Closes the duel that has been decided and opens the next; nothing when the fight is over.
    // A duel that is closed undecided is lost for the active side.
    std::optional<fight::SStartBureau> nextBureau();
    // Every event of the fight, in order. Harmless when no duel is open.
    void follow(const fight::Event& event);
    bool bureauOver() const { return mWatch && mWatch->result(); }
    // The open duel; null before the first and after the last.
    const BureauWatch* bureau() const { return mWatch ? &*mWatch : nullptr; }

    // Once `nextBureau` has answered nothing. A winner gets one to three stars: a lone hero by the
    // hit points that it has left, a team one less for each duel lost.
    fight::SEndFight endFight() const;
    // The fighters with what they had left after their last closed duel.
    const Team& team(bool active) const { return active ? mActive : mPassive; }

private:
    void closeBureau();
    int starsOfWinner() const;
    std::size_t count(fight::FightResult result) const;

    fight::FightType mType;
    Team mActive;
    Team mPassive;
    std::vector<fight::FightResult> mResults;
    std::optional<BureauWatch> mWatch;
};

} // namespace battle
