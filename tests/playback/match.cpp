/*
 * Stands in for the server in tests, so that a test decides when each message arrives or gets
 * lost. Messages wait as closures in mUp, towards the referee, and in mDown, towards the driver,
 * until carryUp or carryDown runs them. The referee follows the events that arrive, and at the end
 * of a duel tellState sends down the next one or the end of the fight.
 */
#include "match.h"

#include <utility>

#include "theatre.h"

namespace battle {

// The driver is the first member and is built before the referee and the dealer, so it can hear of
// the fight only in the body. nextBureau must come before tellState, which would otherwise find no
// duel.
Match::Match(Referee referee, int resId, std::uint64_t seed)
    : driver(gameRules(), *this, seed, ""), mReferee(std::move(referee)), mDealer(seed + 1)
{
    driver.onRecvStartFight(mReferee.startFight(1, resId, true), *this);
    mReferee.nextBureau();
    tellState();
    carryDown();
}

void Match::send(Flight& flight, std::function<void()> arrive)
{
    if (mConnected)
        flight.push_back(std::move(arrive));
}

void Match::carryUp()
{
    // The queue is emptied first, so whatever these messages send in the same direction waits for
    // the next carry and does not disturb the loop.
    for (const auto& arrive : std::exchange(mUp, {}))
        arrive();
}

void Match::carryDown()
{
    for (const auto& arrive : std::exchange(mDown, {}))
        arrive();
}

void Match::breakConnection()
{
    mConnected = false;
    mUp.clear();
    mDown.clear();
}

void Match::notice()
{
    driver.onConnectionLost();
}

void Match::reconnect()
{
    // Must come before the calls to send, which drops everything while there is no connection.
    mConnected = true;
    if (!driver.willResume().resume)
        return;
    send(mUp, [this] {
        // The count is taken when the request reaches the server, not when the client asks. If
        // three of five events had arrived, it is 3. While mResending is set, events that the
        // driver sends again do not count as fresh.
        send(mDown, [this, held = mHeld] {
            mResending = true;
            driver.onRecvResumeFight({true, held});
            mResending = false;
        });
        tellState();
    });
}

void Match::tellState()
{
    send(mDown, [this] { beforeBoundary ? beforeBoundary() : void(); });
    const BureauWatch* bureau = mReferee.bureau();
    if (!bureau)
        return send(mDown, [this, end = mReferee.endFight()] { driver.onRecvEndFight(end); });
    // The numbers go ahead of the start, so the driver has them when the duel begins.
    for (const fight::SInitRandNum& numbers : mDealer.deal(bureau->start()))
        send(mDown, [=, this] { driver.onRecvInitRandNum(numbers); });
    send(mDown, [this, start = bureau->start()] { driver.onRecvStartBureau(start); });
}

void Match::sendEvent(const fight::Event& event)
{
    if (onFreshEvent && !mResending)
        onFreshEvent();
    send(mUp, [=, this] {
        ++mHeld;
        mReferee.follow(event);
        if (mReferee.bureauOver()) {
            mReferee.nextBureau();
            tellState();
        }
    });
}

void Match::sendRequest(const fight::CRandNum& request)
{
    send(mUp, [=, this] {
        const BureauWatch* bureau = mReferee.bureau();
        if (const auto refill = bureau ? mDealer.refill(bureau->start(), request) : std::nullopt)
            send(mDown, [=, this] { driver.onRecvRandNum(*refill); });
    });
}

void Match::resume()
{
    if (battle)
        battle->resume();
}

void Match::playManualSkill(EventEntry& entry)
{
    if (battle)
        battle->playManualSkill(entry);
}

void Match::playSuperSkill(EventEntry& entry)
{
    if (battle)
        battle->playSuperSkill(entry);
}

} // namespace battle
