#pragma once

#include <deque>

#include "battle/playback/host.h"
#include "battle/playback/hud.h"
#include "battle/playback/shown_state.h"

namespace battle {

// Shows a fight's event list on a stage, entry after entry: computed fights and replays.
//
// There is one walk. It hands an entry to its handler and goes on when the handler's animations
// have ended. A manual skill holds it; an ultimate skill, a skip or a new duel takes it over, and
// whatever the walk was waiting for is then no longer heard.
class Player {
public:
    Player(FightData& data, const Rulebook& rules, Stage& stage, Hud& hud, PlaybackHost& host);
    virtual ~Player() = default;
    Player(const Player&) = delete;
    Player& operator=(const Player&) = delete;

    // From the first duel, also when the fight has been played before.
    void play();
    // Nothing more is shown until the next `play`.
    void stop();

    virtual void skipBureau();
    virtual void skipBattle();

    // Shows the skill now, or after the manual skills before it, while all else holds.
    void playManualSkill(EventEntry& entry);
    // The ultimate skill takes the stage; what lies before it in the list is applied silently.
    void playSuperSkill(EventEntry& entry);

    // -1 before the first duel.
    int currentBureauNum() const;

protected:
    using Done = std::function<void()>;

    // An automatic or ultimate skill on the stage.
    struct SkillShow {
        Id skillId = 0;
        bool left = false;           // the releaser's side
        EventEntry* start = nullptr; // null for an ultimate skill
        EventEntry* hit = nullptr;   // null while, or because, the skill has not taken effect
        AnimationPtr animation;      // null once it has left the stage
        int waitedFor = 1;           // its own animation, a miss, deaths, the knock-out
        std::size_t hitsShown = 0;
        bool reboundShown = false;
        bool targetStands = true;
        bool releaserStands = true;
    };

    // What a live fight does differently.
    virtual bool isAutoMode() const { return true; }
    virtual void updateSkillInfo();
    // Every entry has been shown. Either adds to the list, or the walk halts until `resumeWalk`.
    virtual void extendList();
    virtual void playStartBureau(EventEntry& entry);
    virtual void playBeginRound(EventEntry& entry);
    virtual void playStartSkill(EventEntry& entry);
    virtual void onSkillEvent(std::string_view event);
    // Goes on after `entry`; `lastStartSkill` is given when its automatic skill has just ended.
    virtual void playNext(const EventEntry* entry, const EventEntry* lastStartSkill = nullptr);
    virtual void playEndFight(EventEntry& entry);
    virtual void showResult();

    // The walk (player.cpp)
    void resumeWalk();
    bool hasNext() const { return mPosition < std::ssize(mData.fightProto); }
    // The fight cannot go on; the list's last entry and the fight's id are added to the report.
    void fail(std::string_view where);
    std::string describe(int index) const;

    // The call is dropped once the walk has been taken over or stopped.
    template <typename Call>
    auto onThisWalk(Call call)
    {
        return [this, walk = mWalk, call = std::move(call)](auto... arguments) {
            if (walk == mWalk)
                call(arguments...);
        };
    }

    // Duels and the end (player_bureaus.cpp)
    void closeStage(const EventEntry& end);

    // Automatic and ultimate skills (player_skills.cpp)
    void showCosts(EventEntry& start);
    void startSkillShow(SkillShow show);
    void showHit(EventEntry& hit);
    // `done` comes after the animation of a miss; a skill that has hit has none.
    void showMiss(Done done);
    void countOff();

    // The buttons and the clock (player_skill_info.cpp)
    void countSkill(const EventEntry& skill);

    bool hasManualSkill() const { return !mManualProto.empty(); }

    FightData& mData;
    const Rulebook& mRules;
    Stage& mStage;
    Hud& mHud;
    PlaybackHost& mHost;
    ShownState mShown;
    SkillShow mSkill;
    int mPosition = 0; // of the entry that the walk has reached
    bool mStopped = true;

private:
    void walk();
    void step();
    void playFiredSkill(EventEntry& entry);
    // Starts the walk home of each fighter who has stepped forward; true when there is one.
    bool waitingForBack();
    void takeOver();
    void passUpTo(int index);
    void skipBetween(int from, int to);
    void skipTo(EventEntry& entry);
    AnimationPtr add(Cue cue, bool left = true, Id id = 0);
    void animate(Cue cue, bool left, Id id, Done done);
    // Answers a call of which the `count`th runs `done`.
    static Done afterAll(int count, Done done);

    void clearStage();
    bool enterBureau(EventEntry& entry);
    void playOpening(EventEntry& entry, bool activeChanged, bool passiveChanged);
    void playLessonsOfBureau(EventEntry& entry);
    void playBureauSkillEach(EventEntry& entry);
    void playSkillEachList(const EventEntry::List& skills, std::size_t next, Done done);
    void playSkillEach(EventEntry& entry, Done done);

    void playSkillToTarget(EventEntry& hit, EventEntry* start);
    void showBuffs();
    void showNextHit();
    void showRebounds();
    void showDeath(bool ofTarget);
    void onSkillAnimationEnd();
    void leaveSkillShow();
    void playEffect(EventEntry& entry);
    void playFighterDead(EventEntry& entry, Done done);
    void playFighterRevive(EventEntry& entry, Done done);

    void scheduleAll(EventEntry::List fired, const EventEntry& last);
    void schedule(EventEntry* fired, int timePoint);
    void showManualSkill(EventEntry& entry);
    void playNextManualSkill();
    void clearManualSkill();
    void playSkipSuperSkill();

    void advanceSkill(Id skillId);
    void advanceFight(int time);

    int mWalk = 0; // counts the takeovers
    bool mHalted = false;
    bool mWalking = false;
    bool mStepDue = false;
    bool mWalkedBack = false;
    EventEntry* mCurrentBureau = nullptr;
    std::int64_t mBureauTime = 0;
    std::deque<EventEntry*> mManualProto; // the first is being shown
};

} // namespace battle
