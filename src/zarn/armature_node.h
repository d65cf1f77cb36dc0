#pragma once

#include "zarn/role_armature.h"

namespace zarn {

// What concerns all figures.
class ArmatureNode {
public:
    // False when the file is missing or has a mistake. Without these calls the first figure loads
    // "role/skeleton.xml" and "role/mount.xml" by itself.
    static bool loadSkeleton(engine::Director& director, std::string_view path);
    static bool loadMountConf(engine::Director& director, std::string_view path);

    // The "head" of "role/<resId>" as a portrait, 130 wide and high; always a node. Once its anchor
    // is moved 282 to the right and 264 down, as the fight does, it lies in the middle.
    static std::unique_ptr<engine::Node> createBone(engine::Director& director,
                                                    std::string_view path, std::string_view bone);
};

// A fighter: carries place, mirroring, colour and opacity for the figure inside, which keeps its
// own scale and is its child under `REAL_TAG`.
class ArmatureNodeGrid : public engine::Node {
public:
    static std::unique_ptr<ArmatureNodeGrid> create(std::unique_ptr<RoleArmature> armature);
    using Node::Node;

    RoleArmature* armature() const;
};

} // namespace zarn
