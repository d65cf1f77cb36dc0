// The driver's face toward the scene and the rules. The server's messages are in
// driver_messages.cpp.
#include "battle/exchange/driver.h"

#include "base/log.h"

namespace battle {
namespace {

// In a record the time point 0 means "after the skill", and the playback would walk on from it.
int duringSkill(int timePoint)
{
    return std::max(timePoint, 1);
}

void fill(SkillInfo& info, const Fighter& fighter)
{
    info.manualGlobalCd = fighter.manualGlobalCd;
    for (const Skill& skill : fighter.skills()) {
        info.skillsCd[skill.id()] = skill.curCd();
        info.skillsUsage[skill.id()] = skill.usage();
        info.skillsTimes[skill.id()] = skill.countOnBureau();
    }
}

} // namespace

// The rules and the connection are kept as references and must outlive the driver; the queue sends
// over the same connection.
Driver::Driver(const Rulebook& rules, ServerConnection& connection, std::uint64_t seed,
               std::string battleMusic)
    : mRules(rules), mConnection(connection), mDice(seed), mBattleMusic(std::move(battleMusic)),
      mQueue(connection)
{
}

void Driver::nextTo()
{
    logPrintf("driver nextTo");
    if (Fight* fight = fightLogic())
        fight->nextTo();
}

void Driver::beforeSkillToValid(Id fighterId, Id skillId, int timePoint)
{
    logPrintf("driver beforeSkillToValid {} {} {}", fighterId, skillId, timePoint);
    if (Fight* fight = fightLogic())
        fight->autoSkillTriggleAi(fighterId, skillId, duringSkill(timePoint), true);
}

void Driver::onPlaySkillToValid(Id fighterId, Id skillId)
{
    logPrintf("driver onPlaySkillToValid {} {}", fighterId, skillId);
    if (Fight* fight = fightLogic())
        fight->autoSkillValide(fighterId, skillId);
}

// Unlike beforeSkillToValid, this passes the time point unchanged, because here 0 rightly means
// after the skill; the final false tells the two calls apart.
void Driver::beforeSkillEnd(Id fighterId, Id skillId, int timePoint)
{
    logPrintf("driver beforeSkillEnd {} {} {}", fighterId, skillId, timePoint);
    if (Fight* fight = fightLogic())
        fight->autoSkillTriggleAi(fighterId, skillId, timePoint, false);
}

// A tap counts only while the player sees the duel that is being simulated.
const Fighter* Driver::tappingFighter() const
{
    // The simulated duel can differ from the one on screen. A null result drops the tap, also when
    // there is no active fighter.
    const Fight* fight = fightLogic();
    return fight && fight->bureauNum() == mScene->currentBureauNum() ? fight->activeFighter()
                                                                     : nullptr;
}

void Driver::onClickManualSkillIcon(Id skillId, int timePoint)
{
    logPrintf("driver onClickManualSkillIcon {} {}", skillId, timePoint);
    if (const Fighter* fighter = tappingFighter())
        mFightLogic->playManualSkill(fighter->id(), skillId, duringSkill(timePoint));
}

void Driver::onClickUniqueSkillIcon(Id skillId, int timePoint)
{
    logPrintf("driver onClickUniqueSkillIcon {} {}", skillId, timePoint);
    if (const Fighter* fighter = tappingFighter())
        mFightLogic->playUniqueSkill(fighter->id(), skillId, duringSkill(timePoint));
}

void Driver::setAutoMode(bool autoMode)
{
    // Stored before the test for a fight, so a change made between fights reaches the next one
    // through onRecvStartFight.
    mAutoMode = autoMode;
    if (Fight* fight = fightLogic())
        fight->setAutoMode(autoMode);
}

// Returns the first skill with this trigger point, or null. It reads mFightLogic directly, so it
// still answers after the fight has ended; the pointer must not be kept once another fight starts.
const Skill* Driver::getFighterSkill(bool active, int triggerPoint) const
{
    if (!mFightLogic || !mFightLogic->activeFighter())
        return nullptr;
    // The passive fighter is taken to exist whenever the active one does.
    const Fighter& fighter =
        active ? *mFightLogic->activeFighter() : *mFightLogic->passiveFighter();
    for (const Skill& skill : fighter.skills()) {
        if (skill.cskill().triggerPoint == triggerPoint)
            return &skill;
    }
    return nullptr;
}

void Driver::updateSkillInfo()
{
    if (!mFightLogic || !mFightLogic->activeFighter())
        return;
    fill(mActiveSkillInfo, *mFightLogic->activeFighter());
    fill(mPassiveSkillInfo, *mFightLogic->passiveFighter());
}

std::vector<fight::CRandNum> Driver::shortQueues() const
{
    std::vector<fight::CRandNum> requests;
    const Fight* fight = fightLogic();
    // A duel that is over asks for no more numbers, so the list is empty until the next one
    // starts.
    if (!fight || fight->bureauOver())
        return requests;
    for (const Fighter* fighter : {fight->activeFighter(), fight->passiveFighter()}) {
        for (const fight::RandType type : fighter->numbers().shortKinds())
            requests.push_back({.randType = type, .fighter = fighter->id()});
    }
    return requests;
}

// The guide fight is fought during the first login, so its events go out all the same.
void Driver::holdBackDuringLogin()
{
    if (!mData->isGuide && mConnection.isAuthing())
        mQueue.holdBack();
}

void Driver::sendProto(EventPtr event)
{
    mQueue.sendProto(std::move(event));
}

bool Driver::notifyDisplay()
{
    // The linker reads the front of the batch, so an empty one must not reach it.
    if (!mQueue.hasBatch())
        return false;
    // Holding has to start before the flush, or this batch would still go out during the login.
    holdBackDuringLogin();
    const std::vector<EventPtr> batch = mQueue.flush();
    // The scene gets the events even while the queue is holding, so play goes on without the
    // server.
    mLinker->displayProtoCallback(std::vector<EventEntry::Record>(batch.begin(), batch.end()));
    return true;
}

// A request that is held back is made up for when the fight is resumed.
void Driver::requestNumbers(const fight::CRandNum& request)
{
    // Must run first, since it can switch the queue to holding and so stop this very request.
    holdBackDuringLogin();
    if (!mQueue.isHolding())
        mConnection.sendRequest(request);
}

int Driver::drawOwnNumber()
{
    return mDice.between(0, kHighestOwnNumber);
}

void Driver::alertBattle()
{
    mScene->alertBattle();
}

} // namespace battle
