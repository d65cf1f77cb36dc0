#pragma once

#include "battle/data/fight_data.h"
#include "battle/playback/stage.h"
#include "zarn/load_queue.h"

namespace battle {

// Loads what a fight will show, a little in each frame, so that the fight itself waits for no file.
// What it has loaded stays without it, until `releaseFightAssets`.
class Preloader {
public:
    enum class Pace { WhileLoading, InFight };

    // With nothing to load yet.
    Preloader(engine::Director& director, const Rulebook& rules);
    // The maps, all fighters of both teams with the skills known so far, and what every fight uses.
    Preloader(engine::Director& director, const Rulebook& rules, const FightData& data);

    // Those of his duel once it has started; before that, those that the tables foresee.
    void addSkillsOf(const Battler& fighter);
    // The pictures of a screen document.
    void addDocument(std::string_view path);
    // True when nothing is left to load.
    bool step(Pace pace = Pace::WhileLoading);

private:
    void addCue(Cue cue, bool left = true, Id id = 0);
    void addSkill(Id skillId);
    void addFighter(const Battler& fighter);

    engine::Director& mDirector;
    const Rulebook& mRules;
    zarn::LoadQueue mQueue;
};

// Frees the pictures and animations that nothing shows. For when the fight's scene has been freed.
void releaseFightAssets(engine::Director& director);

} // namespace battle
