/*
 * Computes whole fights without a scene. AutoPlayer stands in as the host of one Fight: it records
 * the events the fight sends, answers its requests for numbers through a Dealer, and lets a Pacer
 * step it until the duel ends or breaks. playFight alternates between referee and player: the
 * referee gives a duel's start, the player returns its events, and the referee must follow them
 * before it is asked for the next duel.
 */
#include "battle/referee/auto_fight.h"

#include <utility>

#include "battle/logic/pacer.h"
#include "battle/referee/dealer.h"

namespace battle {
namespace {

// Enough for most duels, so that the list rarely has to move.
constexpr std::size_t kUsualEventCount = 256;

// Server, scene and client's generator in one, around one fight.
class AutoPlayer final : FightHost {
public:
    // mDice is declared before mDealer and thus built first, which mDealer's seed relies on.
    // Reordering the members would break this.
    AutoPlayer(const Rulebook& rules, const fight::SStartFight& start, std::uint64_t seed)
        : mDice(seed), mDealer(mDice.next()), mFight(rules, *this, start)
    {
        mFight.setAutoMode(true);
    }

    PlayedBureau play(fight::SStartBureau start)
    {
        mBureau = {.start = std::move(start)};
        mBureau.events.reserve(kUsualEventCount);
        // The numbers are handed over before the duel starts, so that they are there for its first
        // draws.
        for (fight::SInitRandNum& numbers : mDealer.deal(mBureau.start))
            mFight.addInitRandNum(std::move(numbers));
        mFight.startBureau(mBureau.start);

        Pacer pacer(mDice.next());
        // An alerted fight might never report its end, so the alert has to stop the loop as well.
        while (!mFight.bureauOver() && !broken())
            pacer.step(mFight);
        mBureau.rounds = mFight.getRoundNum() + 1;
        // The explicit move is needed because mBureau is a member; the next play assigns it anew.
        return std::move(mBureau);
    }

    bool broken() const { return mFight.alerted(); }

private:
    void sendProto(EventPtr event) override
    {
        mBureau.events.push_back(std::move(event));
        mQueued = true;
    }

    // Answers true once for whatever was sent since the last call, then false until sendProto
    // queues again.
    bool notifyDisplay() override { return std::exchange(mQueued, false); }

    void requestNumbers(const fight::CRandNum& request) override
    {
        if (const auto refill = mDealer.refill(mBureau.start, request))
            mFight.addRandNum(*refill);
    }

    int drawOwnNumber() override { return mDice.between(0, kHighestOwnNumber); }
    void alertBattle() override {}

    Dice mDice;
    Dealer mDealer;
    Fight mFight;
    PlayedBureau mBureau;
    bool mQueued = false;
};

} // namespace

PlayedFight playFight(const Rulebook& rules, Referee referee, std::uint64_t seed, int fightId,
                      int resId)
{
    PlayedFight played{.start = referee.startFight(fightId, resId, false)};
    AutoPlayer player(rules, played.start, seed);
    while (auto start = referee.nextBureau()) {
        PlayedBureau& bureau = played.bureaus.emplace_back(player.play(std::move(*start)));
        for (const EventPtr& event : bureau.events)
            referee.follow(*event);
        const BureauWatch& watch = *referee.bureau();
        // A broken duel may leave the watch undecided, and then counts as lost for the active
        // side.
        bureau.result = watch.result().value_or(fight::FIGHT_RESULT_ACTIVE_LOSE);
        bureau.activeLeft = watch.vitals(true);
        bureau.passiveLeft = watch.vitals(false);
    }
    played.end = referee.endFight();
    played.broken = player.broken();
    return played;
}

PlayedBureau playDuel(const Rulebook& rules, const Contender& active, const Contender& passive,
                      std::uint64_t seed)
{
    // With one contender on each side there is a single duel, which front takes out below.
    Referee referee(fight::FIGHT_TYPE_JJC, {active}, {passive});
    return std::move(playFight(rules, std::move(referee), seed).bureaus.front());
}

} // namespace battle
