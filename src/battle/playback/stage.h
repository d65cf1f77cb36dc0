// What the playback asks of the scene in which a fight is shown. It knows no node, so that fights
// can be played without a window. Everywhere `left` is the active side.
#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "battle/data/battler.h"

namespace battle {

// One animation on the stage. Holding it keeps nothing alive: once the animation has left the
// stage, every call does nothing.
class Animation {
public:
    // A fighter whom the animation drives.
    enum class Slot { Role, Attacker, Defender };

    // None of these is ever called from inside `play`, and any may be empty.
    struct Listener {
        // A keyframe: "effect", "miss", "buff", "boss", "attacked", "attacked1", "death", "death1".
        std::function<void(std::string_view event)> onEvent;
        // It has played to its end and has removed itself. Not when it was taken away.
        std::function<void()> onEnd;
    };

    // The hit of a skill on its target, and the ending of an effect's loop. Both start off.
    static constexpr int kHitSession = 1;
    static constexpr int kEndingSession = 2;

    virtual ~Animation() = default;

    virtual void activeSession(int session, bool on) = 0;
    virtual void play(Listener listener) = 0;
    // Stops driving the fighter and its dummies, so that another animation can.
    virtual void release(Slot slot) = 0;
};

using AnimationPtr = std::shared_ptr<Animation>;

// The animations that `Stage::add` makes, with what `id` and `left` mean for each.
enum class Cue {
    createFightCA,        // the opening of the first duel
    createBossBureauCA,   // before the first duel of an elite stage
    createBureauCA,       // an entrance: the monster's id or 0, its side
    createBureauResultCA, // `left` is whether the active side has won
    createSkillAttackCA,  // the skill, its releaser's side
    createSkillDeathCA,   // the skill that killed, the dying side
    createDeathCA,        // the dying side
    createReviveCA,
    createMissCA, // the evading side
    createSkillMissCA,
    createBackCA,    // the side that walks home
    createReboundCA, // the side that strikes back
    createEffectCA,  // the effect, its holder's side; none while that one is on the stage already
    createEffectTriggerCA, // the effect, its holder's side
    createBloodCA,
    createKOCA,
    playSuperSkipCA,
};

class Stage {
public:
    virtual ~Stage() = default;

    // Animations

    // Makes the animation, places it and binds its fighters; the caller plays it. Null when the
    // tables name none, or, after a log line, when its file is missing.
    virtual AnimationPtr add(Cue cue, bool left = true, Id id = 0) = 0;
    // Lets the effect's loop play its ending.
    virtual void removeEffectCA(Id effectId, bool left) = 0;
    virtual void removeSuperSkillCA(Id skillId, bool left) = 0;
    // The same, and all automatic and manual skills, deaths, misses, walks and triggers with it.
    virtual void removeSkillAttackCA(Id skillId, bool left) = 0;
    // Everything but the knock-out, the ultimate's skip, weapons and numbers.
    virtual void clearCA() = 0;
    // The knock-out and the ultimate's skip, which would walk on in a duel that was skipped.
    virtual void clearCameraCA() = 0;
    // Holds all animations but those of manual skills.
    virtual void pauseCA() = 0;
    virtual void resumeCA() = 0;
    // Holds fighters and animations, for a lesson of the guide fight.
    virtual void pause() = 0;
    virtual void resume() = 0;

    // Fighters and the place

    // Dresses the side's figure, and gives the fighter and its values to the in-battle screen.
    virtual void setFighter(const Battler& fighter, bool visible) = 0;
    virtual void updateWeaponEffect(const Battler& fighter) = 0;
    virtual void playWeaponCA(const fight::ModelInfo& model, bool left) = 0;
    virtual void resetArmature(bool resetPos = false, bool resetAni = false) = 0;
    // Puts the fighter on the ground at once, out of the reach of the skills that are under way.
    virtual void layDown(bool left) = 0;
    // For the end screens, which show a hero of their own. A replay's entrances bring them back.
    virtual void hideFighters() = 0;
    virtual bool leftFighterMoved() const = 0;
    virtual bool rightFighterMoved() const = 0;
    virtual void resetCamera() = 0;
    virtual void changeMap(std::string_view path) = 0;

    // Floating numbers; a change of 0 shows none

    virtual void playHpCA(Amount change, bool left, bool critical = false) = 0;
    virtual void playMpCA(Amount change, bool left) = 0;
    virtual void playSpCA(Amount change, bool left) = 0;
    virtual void playReboundHpCA(Amount change, bool left) = 0;
    virtual void playEffectHpCA(Amount change, bool left) = 0;
    virtual void playBurnHpCA(Amount change, bool left) = 0;
    virtual void playEvadeCA(bool left) = 0;

    // Bars; a value is dropped when the bar already shows that of a later entry

    virtual void hpChange(Amount value, bool left, int index) = 0;
    virtual void mpChange(Amount value, bool left, int index) = 0;
    virtual void spChange(Amount value, bool left, int index) = 0;
    virtual void resetIndex() = 0;

    // The fight's own clock, which stands still while a manual skill is shown

    virtual void delayCall(double seconds, std::function<void()> call) = 0;
    virtual void pauseDelayCall() = 0;
    virtual void resumeDelayCall() = 0;
    virtual void clearDelayCall() = 0;
    virtual void resetTimer() = 0;
    // Milliseconds since `resetTimer`.
    virtual int markTimer() const = 0;
};

} // namespace battle
