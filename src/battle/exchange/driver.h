#pragma once

#include <memory>

#include "battle/data/dice.h"
#include "battle/data/skill_info.h"
#include "battle/exchange/event_linker.h"
#include "battle/exchange/outgoing_queue.h"
#include "battle/logic/fight.h"

namespace battle {

// Stands between the server, the simulation and the scene, for one live fight at a time. Every
// call returns with the events that it caused sent or held back, linked, and in the list. Messages
// and calls that belong to no running fight are dropped.
class Driver : private FightHost {
public:
    // The seed is that of the skill AI; the music is played where a fight has none of its own.
    Driver(const Rulebook& rules, ServerConnection& connection, std::uint64_t seed,
           std::string battleMusic);

    // The server's messages. The scene must live until the next fight starts.
    void onRecvStartFight(const fight::SStartFight& message, LiveScene& scene);
    void onRecvInitRandNum(const fight::SInitRandNum& message);
    void onRecvRandNum(const fight::SRandNum& message);
    void onRecvStartBureau(const fight::SStartBureau& message);
    void onRecvEndFight(const fight::SEndFight& message);
    void onRecvFightAward(const fight::SFightAward& message);
    void onRecvDropYuanbao(const role::SDropYuanbao& message);
    void onRecvConfirmProto(const fight::SConfirmProto& message);
    void onRecvResumeFight(const fight::SResumeFight& message);

    // The connection is lost: nothing more is sent until the server has resumed the fight.
    void onConnectionLost();
    bool isHoldingBack() const { return mQueue.isHolding(); }
    // Held back, and the server could not be asked to resume the fight yet.
    bool awaitsConnection() const { return isHoldingBack() && !mAskedToResume; }
    // Again and again while the scene waits for the server; see `ServerConnection::probe`.
    bool probeConnection() { return mConnection.probe(); }
    // The question to send at every entry into the world.
    fight::CWillResume willResume();
    // The scene was left: the fight is never resumed and takes no more input.
    void leaveFight();

    // The scene's calls.
    void nextTo();
    void beforeSkillToValid(Id fighterId, Id skillId, int timePoint);
    void onPlaySkillToValid(Id fighterId, Id skillId);
    void beforeSkillEnd(Id fighterId, Id skillId, int timePoint);
    void onClickManualSkillIcon(Id skillId, int timePoint);
    void onClickUniqueSkillIcon(Id skillId, int timePoint);
    // Kept from fight to fight; only the guide fight switches it off.
    void setAutoMode(bool autoMode);
    bool autoMode() const { return mAutoMode; }

    const Skill* getFighterSkill(bool active, int triggerPoint) const;
    void updateSkillInfo();
    const SkillInfo& activeSkillInfo() const { return mActiveSkillInfo; }
    const SkillInfo& passiveSkillInfo() const { return mPassiveSkillInfo; }

    // Null before the first fight.
    const std::shared_ptr<FightData>& data() const { return mData; }
    // Null before the first fight and after the end of each.
    Fight* fightLogic() const { return mGameOver ? nullptr : mFightLogic.get(); }
    // The queues of the running duel that have fallen below the mark at which more is asked for.
    std::vector<fight::CRandNum> shortQueues() const;

private:
    void sendProto(EventPtr event) override;
    bool notifyDisplay() override;
    void requestNumbers(const fight::CRandNum& request) override;
    int drawOwnNumber() override;
    void alertBattle() override;

    void holdBackDuringLogin();
    const Fighter* tappingFighter() const;
    void link(EventEntry::Record record);

    const Rulebook& mRules;
    ServerConnection& mConnection;
    Dice mDice;
    std::string mBattleMusic;
    OutgoingQueue mQueue;
    bool mAutoMode = false;
    SkillInfo mActiveSkillInfo;
    SkillInfo mPassiveSkillInfo;

    // The latest fight.
    LiveScene* mScene = nullptr;
    std::shared_ptr<FightData> mData;
    std::unique_ptr<EventLinker> mLinker;
    std::unique_ptr<Fight> mFightLogic;
    bool mGameOver = false;
    bool mAskedToResume = false; // on the present connection
};

} // namespace battle
