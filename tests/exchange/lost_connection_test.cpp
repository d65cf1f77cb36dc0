// Whatever happens to the connection, the server must end up with the events of an undisturbed
// fight.
#include <deque>
#include <map>

#include <gtest/gtest.h>

#include "base/log.h"
#include "battle/logic/pacer.h"
#include "battle/referee/dealer.h"
#include "battle/referee/referee.h"
#include "stand_ins.h"

namespace battle {
namespace {

// So few that the fighters keep asking for more.
constexpr std::size_t kNumbersAtOnce = 14;

// A client and a server with a slow connection between them, which breaks at a chosen event.
class Match : ServerConnection {
public:
    // The teams and the pacer depend on the fight's seed alone, so the same fight is played for
    // every drop. The connection has its own dice: fight 3 broken at event 7 uses seed 300007. A
    // dropAt of -1 never matches the count of sent events, which begins at 0, and gives the
    // undisturbed fight.
    Match(int fightSeed, int dropAt)
        : mTeamDice(fightSeed), mConnectionDice(fightSeed * 100000 + dropAt), mDropAt(dropAt),
          mActive(randomTeam(mTeamDice, 2)),
          mReferee(fight::FIGHT_TYPE_JJC, mActive, randomTeam(mTeamDice, 2)), mPacer(fightSeed),
          mDriver(testRules(), *this, fightSeed, "")
    {
    }

    // Answers what the server holds at the end.
    std::vector<std::string> play()
    {
        mDriver.setAutoMode(true);
        mDriver.onRecvStartFight(mReferee.startFight(1, 0, true), mScene);
        mReferee.nextBureau();
        tellState();
        // The limit turns a fight that hangs into a failure. Normally the loop ends when the end
        // of the fight has arrived at the driver.
        for (int tick = 0; tick < 100000 && mDriver.fightLogic(); ++tick) {
            Fight& fight = *mDriver.fightLogic();
            const bool sceneIsBusy = mConnectionDice.between(0, 1) == 0;
            // The pacer waits while a queue is short. Otherwise the course of the fight would
            // depend on when a refill arrives, and no two runs could be compared.
            if (!sceneIsBusy && !fight.bureauOver() && mDriver.shortQueues().empty())
                mPacer.step(fight);
            carry(mUp);
            carry(mDown);
            if (mConnectionDice.between(0, 2) == 0)
                mend();
        }
        // The last events may still be under way when the driver is done, and the server must hold
        // them too.
        while (!mUp.empty())
            carry(mUp);
        EXPECT_EQ(mDriver.fightLogic(), nullptr) << "the fight never ended";
        EXPECT_EQ(std::ranges::count(mScene.calls, "alert"), 0);
        return mHeld;
    }

private:
    using Flight = std::deque<std::function<void()>>;
    enum State { Up, BrokenUnnoticed, LoggingIn };

    // Some of what is under way arrives, in order.
    void carry(Flight& flight)
    {
        for (int count = mConnectionDice.between(0, 8); count > 0 && !flight.empty(); --count) {
            const auto arrive = std::move(flight.front());
            // The message leaves the queue before it runs, because it can make the driver send an
            // event that breaks the connection and clears this very queue.
            flight.pop_front();
            arrive();
        }
    }

    void send(Flight& flight, std::function<void()> arrive)
    {
        // While the connection is down, a message is lost without a sign to the sender.
        if (mState == Up)
            flight.push_back(std::move(arrive));
    }

    // Moves one stage at a time: the first call notices the break and starts the login, the second
    // completes it and asks the driver whether to resume. Events sent between the break and the
    // first call are lost.
    void mend()
    {
        if (mState == BrokenUnnoticed) {
            mState = LoggingIn;
        } else if (mState == LoggingIn) {
            mState = Up;
            if (mDriver.willResume().resume)
                send(mUp, [this] { serverResume(); });
            // Every other time it breaks again, most likely in the middle of the resending.
            if (mConnectionDice.between(0, 1) == 0)
                mDropAt = mSentCount + mConnectionDice.between(0, 6);
        }
    }

    bool isAuthing() const override { return mState == LoggingIn; }

    void sendEvent(const fight::Event& event) override
    {
        // Resent events count as well, so a later break can fall among them.
        if (mSentCount++ == mDropAt) {
            // Set before the last messages arrive, so that the server's answers to them are lost.
            // The event that triggers the break is lost too, since send() already finds the
            // connection down.
            mState = BrokenUnnoticed;
            carry(mUp);
            mUp.clear();
            mDown.clear();
        }
        send(mUp, [=, this] { serverHold(event); });
    }

    void sendRequest(const fight::CRandNum& request) override
    {
        send(mUp, [=, this] {
            // The duel is looked up when the request arrives and is copied into the answer, as the
            // server may have moved on before that answer is delivered.
            if (const BureauWatch* bureau = mReferee.bureau())
                send(mDown, [=, this, start = bureau->start()] { refill(start, request); });
        });
    }

    // The numbers are drawn as they arrive, so that a lost refill changes none of the later ones.
    void refill(const fight::SStartBureau& start, const fight::CRandNum& request)
    {
        // Gives each queue its own dealer: duel 2, fighter 1 and type 3 make 213. The keys stay
        // distinct while fighter and type are below ten.
        const int queue = (start.bureauNum * 10 + request.fighter) * 10 + request.randType;
        Dealer& dealer = mDealers.try_emplace(queue, queue).first->second;
        fight::SRandNum numbers = *dealer.refill(start, request);
        numbers.nums.resize(kNumbersAtOnce);
        mDriver.onRecvRandNum(numbers);
    }

    void serverHold(const fight::Event& event)
    {
        mHeld.push_back(brief(event));
        mReferee.follow(event);
        // About every fifth event is confirmed, with the count of this moment. It may be out of
        // date on arrival.
        if (mConnectionDice.between(0, 4) == 0)
            send(mDown, [this, sn = heldCount()] { mDriver.onRecvConfirmProto({sn}); });
        // The server follows the events to find the end of a duel by itself, and then tells the
        // client what comes next.
        if (mReferee.bureauOver()) {
            mReferee.nextBureau();
            tellState();
        }
    }

    void serverResume()
    {
        // The count goes first, so the driver resends what is lacking before it hears of the duel.
        // The state is repeated because its first telling may have been lost.
        send(mDown, [this, sn = heldCount()] { mDriver.onRecvResumeFight({true, sn}); });
        tellState();
    }

    void tellState()
    {
        // No duel is left, so the fight is over.
        if (!mReferee.bureau())
            return send(mDown, [this] { mDriver.onRecvEndFight(mReferee.endFight()); });
        send(mDown, [this, start = mReferee.bureau()->start()] {
            // Seeded by the duel's number, so a repeated telling carries the same numbers as the
            // first.
            for (fight::SInitRandNum& numbers : Dealer(start.bureauNum).deal(start)) {
                numbers.nums.resize(kNumbersAtOnce);
                mDriver.onRecvInitRandNum(numbers);
            }
            mDriver.onRecvStartBureau(start);
        });
    }

    int heldCount() const { return static_cast<int>(mHeld.size()); }

    Dice mTeamDice;
    Dice mConnectionDice;
    int mDropAt;
    int mSentCount = 0;
    State mState = Up;
    Flight mUp;
    Flight mDown;

    // Drawn as a member of its own, ahead of the referee. Two draws within one argument list would
    // have no fixed order.
    Team mActive;
    Referee mReferee;
    std::map<int, Dealer> mDealers;
    std::vector<std::string> mHeld;

    NotingScene mScene;
    Pacer mPacer;
    Driver mDriver;
};

TEST(LostConnection, LeavesNoHoleAndNoDoubleWhereverItBreaks)
{
    for (int seed = 1; seed <= 20; ++seed) {
        const LogCapture log;
        const std::vector<std::string> undisturbed = Match(seed, -1).play();
        // A short fight would offer too few places to break.
        ASSERT_GT(undisturbed.size(), 50u);
        // Breaks the same fight once at each of its events and compares the complete list, so a
        // missing, doubled or misplaced event fails.
        for (int dropAt = 0; dropAt < std::ssize(undisturbed); ++dropAt)
            ASSERT_TRUE(Match(seed, dropAt).play() == undisturbed) << seed << " at " << dropAt;
        EXPECT_TRUE(log.problems().empty());
    }
}

} // namespace
} // namespace battle
