/*
 * Passes the loading of skeleton and mounts on to the shared library, and makes two kinds of node:
 * a portrait, with a plain rectangle where its picture is missing, and the grid that wraps a
 * figure.
 */
#include "zarn/armature_node.h"

#include "zarn/library.h"
#include "zarn/zarn.h"

#include <fmt/core.h>

namespace zarn {

using namespace engine;

bool ArmatureNode::loadSkeleton(Director& director, std::string_view path)
{
    return director.shared<Library>().loadSkeleton(path);
}

bool ArmatureNode::loadMountConf(Director& director, std::string_view path)
{
    return director.shared<Library>().loadMountConf(path);
}

std::unique_ptr<Node> ArmatureNode::createBone(Director& director, std::string_view path,
                                               std::string_view bone)
{
    constexpr Size kPortrait{130, 130};
    std::unique_ptr<Node> head =
        createSpriteFromPath(director, fmt::format("{}.{}.png", path, bone));
    if (!head)
        head = director.make<ColorLayer>(colors::kDim);
    head->setContentSize(kPortrait);
    // An anchor is a share of the size, so the distances are divided by 130, which gives about
    // (-1.67, 2.53).
    head->setAnchor({0.5f - 282 / kPortrait.width, 0.5f + 264 / kPortrait.height});
    return head;
}

std::unique_ptr<ArmatureNodeGrid> ArmatureNodeGrid::create(std::unique_ptr<RoleArmature> armature)
{
    // The figure must not be null: its director is used before it moves into the grid.
    auto grid = armature->director().make<ArmatureNodeGrid>();
    grid->addChild(std::move(armature), {}, REAL_TAG);
    return grid;
}

RoleArmature* ArmatureNodeGrid::armature() const
{
    return childByTag<RoleArmature>(REAL_TAG);
}

} // namespace zarn
