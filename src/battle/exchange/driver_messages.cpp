// What the driver does with the server's messages.
#include "base/log.h"
#include "battle/exchange/driver.h"

namespace battle {

void Driver::onRecvStartFight(const fight::SStartFight& message, LiveScene& scene)
{
    mScene = &scene;
    mData = std::make_shared<FightData>(message, mRules, mBattleMusic);
    // The linker keeps a reference to *mData, so the data is made first and both are replaced
    // together.
    mLinker = std::make_unique<EventLinker>(mRules, *mData, scene);
    mFightLogic = std::make_unique<Fight>(mRules, static_cast<FightHost&>(*this), message);
    mGameOver = false;
    // Needs the new Fight and a cleared mGameOver, or fightLogic() would be null and the mode
    // would not reach it. A guide fight stores false, which then lasts for later fights.
    setAutoMode(mAutoMode && !mData->isGuide);
    mQueue.resetSendList();
    scene.loading(mData);
}

void Driver::onRecvInitRandNum(const fight::SInitRandNum& message)
{
    if (Fight* fight = fightLogic())
        fight->addInitRandNum(message);
}

void Driver::onRecvRandNum(const fight::SRandNum& message)
{
    if (Fight* fight = fightLogic())
        fight->addRandNum(message);
}

void Driver::onRecvStartBureau(const fight::SStartBureau& message)
{
    Fight* fight = fightLogic();
    if (!fight) {
        logWarning("duel {} belongs to no running fight", message.bureauNum);
        return;
    }
    // After a lost connection the server cannot know whether its last opening arrived, and repeats
    // it.
    if (message.bureauNum <= fight->bureauNum()) {
        // With duel 1 running, an opening numbered 0 or 1 is a repeat; it must not start the duel
        // again.
        logInfo("duel {} of fight {} has been started before", message.bureauNum, mData->fightId);
        fight->dropInitRandNums();
        return;
    }

    mData->isReady = true;
    mData->addFighterDetailInfo(message.activeFighterInfo);
    mData->addFighterDetailInfo(message.passiveFighterInfo);
    // Duel 0 has no earlier duel whose result could be stored.
    if (message.bureauNum > 0)
        mData->addBureauResult(message.lastBureauResult, false);
    fight->startBureau(message);
    link(std::make_shared<const fight::SStartBureau>(message));
}

void Driver::onRecvEndFight(const fight::SEndFight& message)
{
    if (!fightLogic()) {
        logInfo("the end of a fight that is not running");
        return;
    }
    // With id 0, willResume no longer asks for this fight.
    mData->fightId = 0;
    mData->fightStar = message.starNum;
    mData->fightResult = message.result;
    mData->addBureauResult(message.lastBureauResult, true);
    link(std::make_shared<const fight::SEndFight>(message));
    // Set last, so that the scene's resume, called through link, still finds the fight.
    mGameOver = true;
}

void Driver::link(EventEntry::Record record)
{
    mLinker->displayProtoCallback({&record, 1});
}

// Tests the data rather than a running fight, so an award that comes after the end is still
// stored.
void Driver::onRecvFightAward(const fight::SFightAward& message)
{
    if (mData)
        mData->storeAward(message);
}

void Driver::onRecvDropYuanbao(const role::SDropYuanbao& message)
{
    if (mData)
        mData->dropYuanbao = message;
}

void Driver::onRecvConfirmProto(const fight::SConfirmProto& message)
{
    if (!mQueue.popSendedProto(message.sn))
        logWarning("the server confirms {} events, more than this fight has had", message.sn);
}

void Driver::onConnectionLost()
{
    mQueue.holdBack();
    // Makes awaitsConnection true until willResume asks again on the new connection.
    mAskedToResume = false;
}

fight::CWillResume Driver::willResume()
{
    if (!fightLogic() || mData->fightId <= 0)
        return {};
    // The login ends before the answer comes; until then new events would overtake the lost ones.
    mQueue.holdBack();
    mAskedToResume = true;
    return {.resume = true, .fightId = mData->fightId};
}

void Driver::onRecvResumeFight(const fight::SResumeFight& message)
{
    // Tests mFightLogic itself, so a refusal still closes the scene when the fight is already
    // over.
    if (!mFightLogic)
        return;
    if (!message.ok) {
        leaveFight();
        mScene->closeBattle();
        return;
    }
    // Drops the events that the server already holds, so that resendProto repeats just the rest.
    // On a count that is too high the queue goes on holding and nothing is resent.
    if (!mQueue.popSendedProto(message.willRecvSn)) {
        mQueue.holdBack();
        mFightLogic->alertBattle(
            fmt::format("the server holds {} events, more than were built", message.willRecvSn));
        return;
    }
    mQueue.resendProto();
    // A request for numbers, or its answer, may have been lost with the connection.
    for (const fight::CRandNum& request : shortQueues())
        mConnection.sendRequest(request);
}

void Driver::leaveFight()
{
    mGameOver = true;
    if (mData)
        mData->fightId = 0;
}

} // namespace battle
