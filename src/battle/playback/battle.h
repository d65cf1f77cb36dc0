#pragma once

#include "battle/exchange/driver.h"
#include "battle/playback/player.h"

namespace battle {

// The playback of a live fight, whose list grows while it is shown. It pulls the simulation one
// step on whenever it has shown everything, and lets each automatic skill take effect at its
// animation's "effect" keyframe.
class Battle final : public Player {
public:
    // The seed decides at which moment of a skill the AI may answer.
    Battle(FightData& data, const Rulebook& rules, Stage& stage, Hud& hud, PlaybackHost& host,
           Driver& driver, std::uint64_t seed);

    // The server has added to the list.
    void resume() { resumeWalk(); }

    // What has not happened yet cannot be skipped.
    void skipBureau() override {}
    void skipBattle() override {}

private:
    bool isAutoMode() const override { return mDriver.autoMode(); }
    void updateSkillInfo() override;
    void extendList() override;
    void playStartBureau(EventEntry& entry) override;
    void playBeginRound(EventEntry& entry) override;
    void playStartSkill(EventEntry& entry) override;
    void onSkillEvent(std::string_view event) override;
    void playNext(const EventEntry* entry, const EventEntry* lastStartSkill) override;
    void playEndFight(EventEntry& entry) override;
    void showResult() override;

    // A new fight takes the driver some time before this one's scene is left.
    bool hasDriver() const { return mDriver.data().get() == &mData; }
    void keepWaiting(int position, double waited, int stepsOffline);
    void scheduleAiChance(const EventEntry& start);
    void takeEffect();

    // The guide fight (battle_lessons.cpp)
    void scheduleLesson(double seconds);
    void giveLesson();
    void holdForLesson(int tipId, Id skillId);

    Driver& mDriver;
    Dice mDice;
    int mWaitingProto = 0;                     // the position at which the walk last had to wait
    const EventEntry* mPendingSkill = nullptr; // started, and not at its "effect" keyframe yet
    bool mInLesson = false;
};

} // namespace battle
