#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/data/rulebook.h"
#include "battle/logic/fight_host.h"
#include "battle/logic/fighter.h"

namespace battle {

// The simulation of one fight, duel by duel. It never runs ahead: each call does one step, and has
// flushed the step's events to the host when it returns. Calls that come at the wrong moment, or
// name the wrong fighter or skill, do nothing.
class Fight {
public:
    Fight(const Rulebook& rules, FightHost& host, const fight::SStartFight& start);
    ~Fight();
    Fight(const Fight&) = delete;
    Fight& operator=(const Fight&) = delete;

    // In auto mode the skill AI plays the active side too; it always plays the passive side.
    void setAutoMode(bool autoMode) { mAutoMode = autoMode; }

    // Numbers for the coming duel wait until it starts; a refill goes to the running one.
    void addInitRandNum(fight::SInitRandNum numbers);
    void dropInitRandNums() { mSrandNumList.clear(); }
    void addRandNum(const fight::SRandNum& refill);
    void startBureau(const fight::SStartBureau& start);

    // The next step of the duel. One that starts an automatic skill emits only `StartSkill`; the
    // scene then gives the AI its chance before, lets the skill take effect, and gives the AI its
    // chance after it, before it asks for the next step.
    void nextTo();
    void autoSkillTriggleAi(Id fighterId, Id skillId, int timePoint, bool beforeSrc);
    void autoSkillValide(Id fighterId, Id skillId);
    void playManualSkill(Id fighterId, Id skillId, int timePoint);
    void playUniqueSkill(Id fighterId, Id skillId, int timePoint);

    // Null before the first duel.
    Fighter* activeFighter() const { return mActiveFighter.get(); }
    Fighter* passiveFighter() const { return mPassiveFighter.get(); }
    Fighter* getFighter(Id fighterId) const;
    int bureauNum() const { return mBureauNum; }
    std::int64_t bureauTime() const { return mBureauTime; }
    int getRoundNum() const { return mRoundNum; }
    // Also true before the first duel.
    bool bureauOver() const { return mBureauOver; }
    // Null while the duel runs and after a time-out.
    const Fighter* bureauLoser() const { return mBureauLoser; }
    // The automatic skill that has been started and has not taken effect yet.
    const Skill* startedSkill() const { return mIsStarted ? mCurAutoSkill : nullptr; }
    bool alerted() const { return mAlerted; }
    // Whether the latest event is a skill's end. Effects that act or run out while the skill lasts
    // are reported after it.
    bool endsWithSkill() const { return mEndsWithSkill; }

    // What fighters, skills and effects need of the fight.
    const Rulebook& rules() const { return mRules; }
    FightHost& host() const { return mHost; }
    Fighter& oppositeFighter(const Fighter& fighter) const;
    // Effects live until the next duel starts, so a hook may outlast its place in a list.
    Effect* keep(std::unique_ptr<Effect> effect);
    // Answers the damage that the fighter took.
    double effectDamage(const CEffect& source, Fighter& fighter, double value);
    // Effect id 0 leaves no record.
    void effectChangeHp(Id effectId, Fighter& fighter, double value);
    void fighterOnDead(Fighter& fighter, Id reason);
    void settleDoubleKnockOut();
    // Something was wrong in the input and has been skipped.
    void reportError(const std::string& what) const;
    void alertBattle(const std::string& why);

    // Queues a record, which may still be filled until the next flush.
    template <typename Record>
    Record& sendProto(Record record)
    {
        fight::Event& event = eventBlock().emplace_back(std::move(record));
        mEndsWithSkill = std::is_same_v<Record, fight::EndSkill>;
        mHost.sendProto(EventPtr(mEventBlock, &event));
        return std::get<Record>(event);
    }

private:
    std::vector<fight::Event>& eventBlock();
    std::unique_ptr<Fighter> buildFighter(const std::vector<fight::FighterPublic>& side,
                                          const fight::FighterDetail& detailInfo);
    void skillEach(Fighter& fighter);
    void beginRound();
    bool pickAttacker();
    void runRoundStartEffects();
    void startAttack();
    bool startSkillOf(Fighter& fighter, int triggerPoint);
    void startAutoSkill(Skill& skill);
    Skill* currentAutoSkill(Id fighterId, Id skillId) const;
    Skill* readySkill(Fighter* fighter, Id skillId, int triggerPoint) const;
    void fireManualSkill(Fighter* fighter, Id skillId, int timePoint);
    void fireUniqueSkill(Fighter* fighter, Id skillId, int timePoint);
    void trySkillAi(const AiSource& source, const Fighter* onlySide, int timePoint);
    void _performSkill(Skill& skill, int timePoint);
    void addBureauTime(int delta);

    const Rulebook& mRules;
    FightHost& mHost;
    int mFightId;
    int mMaxBureauTime;
    std::vector<fight::FighterPublic> mActiveFighters;
    std::vector<fight::FighterPublic> mPassiveFighters;
    std::vector<fight::SInitRandNum> mSrandNumList;
    // Events are made in blocks, each freed with the last event in it: one allocation for every
    // event was a fifth of a fight's time.
    std::shared_ptr<std::vector<fight::Event>> mEventBlock;
    bool mAutoMode = false;
    bool mAlerted = false;
    bool mEndsWithSkill = false;

    // The running duel.
    int mBureauNum = -1;
    std::unique_ptr<Fighter> mActiveFighter;
    std::unique_ptr<Fighter> mPassiveFighter;
    std::vector<std::unique_ptr<Effect>> mEffects;
    Fighter* mAttacker = nullptr;
    Fighter* mDefender = nullptr;
    Skill* mCurAutoSkill = nullptr;
    bool mIsStarted = false; // the automatic skill has not taken effect yet
    const Fighter* mBureauLoser = nullptr;
    int mCurLogicPoint = 0;
    std::int64_t mBureauTime = 0;
    int mRoundNum = 0;
    int mNestedDeaths = 0;
    bool mBureauOver = true;
};

} // namespace battle
