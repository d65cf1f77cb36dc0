#pragma once

#include "zarn/figure/skeleton.h"

namespace zarn {

// A part's joint, the direction it points to in degrees, and how much it is stretched.
struct Bone {
    engine::Vec2 at;
    float angle = 0;
    engine::Vec2 scale{1, 1};

    // In the units of a pose, y down.
    engine::Affine transform() const;
};

// Where every part of a human body is in one pose. art/figures/skeleton.py draws by the same
// rules; a test holds the two together.
struct Bones {
    struct Half {
        Bone upperArm, forearm, hand, pad, weapon;
        Bone thigh, shin, foot;
    };

    Bone back, torso, skirt, neck, head, hair, shield, arrow;
    std::array<Half, 2> sides;

    // The skirt of someone without legs is his tail, and stays on the ground.
    Bones(const Build& build, const Pose& pose, bool legless);
};

// The frame of the whole figure: where it is, how it is turned and squashed.
Bone rootOf(const Pose& pose, float size);

} // namespace zarn
