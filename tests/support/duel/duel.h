#pragma once

#include "zarn/armature_node.h"
#include "zarn/ca_armature_node.h"

// Two fighters with their dummies and shadows on a map, nested as a fight nests them.
class Duel {
public:
    Duel(engine::Node& parent, std::string_view left, std::string_view right,
         std::string_view map = {});

    // Adds the animation for one side, mirrored for the right, with every slot bound. It is yet to
    // be played, and removes itself at its end.
    zarn::CA& place(std::string_view path, bool left = true);
    zarn::ArmatureNodeGrid& fighter(bool left) { return *mFighters[left][0]; }
    zarn::RoleArmature& figure(bool left) { return *fighter(left).armature(); }

    engine::Node& camera;
    zarn::CAArmatureNode& layer;

private:
    void addSide(std::string_view word, bool left);

    // By side: the fighter, then his dummies.
    std::array<std::array<zarn::ArmatureNodeGrid*, 5>, 2> mFighters{};
};
