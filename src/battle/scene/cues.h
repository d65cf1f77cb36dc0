// Which file each animation of a fight plays, and where on the stage it goes.
#pragma once

#include "battle/playback/stage.h"
#include "battle/scene/layers.h"

#include <string>

namespace battle {

struct CueRecipe {
    enum class Cast {
        Nobody,
        Role,       // the fighter of the side
        BothSides,  // the fighter of the side as the attacker, the other one as the defender
        AboveStage, // nobody, and it outlives the animation layer's clearing
    };

    // Empty when the tables name no animation.
    std::string file;
    Cast cast = Cast::Nobody;
    int tag = CA_TAG;
    // Files are written for the left fighter.
    bool mirrored = false;
    int z = kAnimationZ;
};

CueRecipe recipeOf(const cfg::Config& config, Cue cue, bool left, Id id);

} // namespace battle
