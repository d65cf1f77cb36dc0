#pragma once

#include "battle/data/constants.h"
#include "engine/node.h"

namespace cfg {
class Config;
}

namespace battle {

// Says whose skill is shown: its name on a plate at his side, or, for an ultimate skill, on a band
// across the window with his face. It lies over the camera layer and does not move with it.
class Callouts : public engine::Node {
public:
    static constexpr std::string_view kFiles[] = {
        "effect/ca/callout.ca", "effect/ca/callout_right.ca", "effect/ca/callout_ultimate.ca",
        "effect/ca/callout_ultimate_right.ca"};

    Callouts(engine::Director& director, const cfg::Config& config);

    // In place of the side's last one. Normal attacks go without.
    void announce(Id skillId, const fight::ModelInfo& releaser, bool left);

private:
    const cfg::Config& mConfig;
};

} // namespace battle
