// Feeds the driver and the referee a stream of damaged messages and ill-timed calls. The seeds
// count up from 1, as many as NIMBREL_FUZZ_SEEDS says. Worth most in a Sanitize build.
#include <gtest/gtest.h>

#include "base/log.h"
#include "base/strings.h"
#include "battle/logic/pacer.h"
#include "battle/referee/dealer.h"
#include "battle/referee/referee.h"
#include "stand_ins.h"
#include "support/files/environment.h"
#include "support/scrambler/scrambler.h"

namespace battle {
namespace {

// Is itself the driver's connection, so what the driver sends comes back here and moves the
// referee on. The dice, the dealer and the pacer all start from the seed, which lets a failing
// seed be run again with the same stream.
class Fuzzer : NotingConnection {
public:
    explicit Fuzzer(int seed)
        : mDice(seed), mDealer(seed), mPacer(seed), mOdds(mDice.between(5, 200))
    {
        // Like the real scene, it may pull at once when it is woken.
        mScene.onResume = [this] { mDriver.nextTo(); };
    }

    void run()
    {
        // The assertion leaves run() alone, not the test that called it.
        for (int action = 0; action < 400; ++action) {
            act();
            ASSERT_LE(std::ranges::count(mScene.calls, "alert"), 1);
        }
    }

private:
    // Chooses by weight. Without a fight, 30 of 100 draws start one; when a duel is over, 40 move
    // on; in a running duel, 70 go to the pacer. Draws from 70 to 84 are calls of the scene or the
    // player and the rest are messages, whatever the state, so both also come at the wrong moment.
    void act()
    {
        Fight* fight = mDriver.fightLogic();
        const int number = mDice.between(0, 99);
        if (!fight && number < 30)
            startFight();
        else if (fight && fight->bureauOver() && number < 40)
            moveOn();
        else if (fight && number < 70)
            mPacer.step(*fight);
        else if (number < 85)
            call();
        else
            message();
    }

    void startFight()
    {
        // The active team is drawn with a size from 0, so a fight without attackers occurs too.
        Team active = randomTeam(mDice, mDice.between(0, 3));
        Team passive = randomTeam(mDice, mDice.between(1, 3));
        for (Contender& contender : passive)
            contender.detailInfo = spoilt(contender.detailInfo);
        mReferee.emplace(fight::FightType{mDice.between(0, 13)}, active, passive);
        // At most one alert is allowed in a fight. Without clearing, the alert of an earlier fight
        // would count against this one.
        mScene.calls.clear();
        mDriver.onRecvStartFight(spoilt(mReferee->startFight(1, 10013, true)), mScene);
    }

    void moveOn()
    {
        const auto start = mReferee ? mReferee->nextBureau() : std::nullopt;
        // With no referee yet, or no duel left, the fight is ended instead. The former happens
        // when a message asks to move on before the first start.
        if (!start)
            return mDriver.onRecvEndFight(
                spoilt(mReferee ? mReferee->endFight() : fight::SEndFight{}));
        // The damaged start is kept, because later calls, refills and repetitions must fit what
        // the driver was really told.
        mStart = spoilt(*start);
        for (fight::SInitRandNum& numbers : mDealer.deal(mStart))
            mDriver.onRecvInitRandNum(spoilt(std::move(numbers)));
        mDriver.onRecvStartBureau(mStart);
        // The scene shows the true number, so a damaged one in the message makes the two disagree.
        mScene.shownBureau = start->bureauNum;
    }

    void call()
    {
        const fight::FighterDetail& fighter =
            mDice.between(0, 1) ? mStart.activeFighterInfo : mStart.passiveFighterInfo;
        // A fighter without skills gives -1 here. Skill 0 is then used, since there is nothing to
        // draw from.
        const int last = static_cast<int>(fighter.carriedSkill.size()) - 1;
        const Id skillId = spoilt(last < 0 ? 0 : fighter.carriedSkill[mDice.between(0, last)]);
        // The ids come from the current duel and are rarely damaged, so many calls get past the
        // first checks and reach deeper code.
        const Id fighterId = spoilt(fighter.fighterId);
        switch (mDice.between(0, 7)) {
        case 0:
            return mDriver.nextTo();
        case 1:
            return mDriver.beforeSkillToValid(fighterId, skillId, spoilt(300));
        case 2:
            return mDriver.onPlaySkillToValid(fighterId, skillId);
        case 3:
            return mDriver.beforeSkillEnd(fighterId, skillId, spoilt(0));
        case 4:
            return mDriver.onClickManualSkillIcon(skillId, spoilt(300));
        case 5:
            return mDriver.onClickUniqueSkillIcon(skillId, spoilt(300));
        case 6:
            return mDriver.setAutoMode(mDice.between(0, 1));
        default:
            return mDriver.updateSkillInfo();
        }
    }

    void message()
    {
        // The count runs over all fights of this seed. With 40 events sent it lies between 0 and
        // 20, so it can be stale, fitting or too high for the present fight.
        const int sn = mDice.between(0, static_cast<int>(sent.size()) / 2);
        const fight::CRandNum request{fight::RandType{mDice.between(0, 8)}, mDice.between(0, 6)};
        // Draws from 8 to 30 are refills, 23 of 31, so that fights do not starve too often.
        switch (mDice.between(0, 30)) {
        case 0:
            return startFight();
        case 1:
            return moveOn();
        case 2:
            return mDriver.onRecvStartBureau(spoilt(mStart));
        case 3:
            return mDriver.onRecvResumeFight(spoilt(fight::SResumeFight{true, sn}));
        case 4:
            return static_cast<void>(mDriver.willResume());
        case 5:
            return mDriver.onRecvFightAward({});
        case 6:
            authing = !authing;
            return;
        case 7:
            return mDriver.onRecvConfirmProto({spoilt(sn)});
        default:
            // A request that the dealer cannot serve becomes an empty refill.
            return mDriver.onRecvRandNum(
                spoilt(mDealer.refill(mStart, request).value_or(fight::SRandNum{})));
        }
    }

    void sendEvent(const fight::Event& event) override
    {
        // The event is noted as it was sent, and the referee follows a damaged copy, so both sides
        // may drift apart.
        NotingConnection::sendEvent(event);
        if (mReferee)
            std::visit([this](const auto& record) { mReferee->follow(spoilt(record)); }, event);
    }

    template <typename Value>
    Value spoilt(Value value)
    {
        // The value is a copy, so the caller's original stays whole.
        mScrambler.scrambleRarely(value, mOdds);
        return value;
    }

    // Has to be declared first: the scrambler refers to it, and the odds are drawn from it during
    // construction.
    Dice mDice;
    Scrambler mScrambler{mDice, {10001, 52013}}; // a monster and a skill
    Dealer mDealer;
    Pacer mPacer;
    // Drawn once for a seed: with 5 about every fifth field is hit, with 200 hardly any.
    int mOdds; // one field in so many is damaged
    NotingScene mScene;
    Driver mDriver{testRules(), *this, 1, ""};
    std::optional<Referee> mReferee;
    fight::SStartBureau mStart;
};

TEST(Fuzz, NoStreamCrashesHangsOrAlertsTwice)
{
    const int seeds = fromEnvironment("NIMBREL_FUZZ_SEEDS", 2000);
    // Stops at the first failing seed, which the trace then names.
    for (int seed = 1; seed <= seeds && !HasFailure(); ++seed) {
        SCOPED_TRACE(seed);
        const LogCapture log;
        Fuzzer(seed).run();
    }
}

} // namespace
} // namespace battle
