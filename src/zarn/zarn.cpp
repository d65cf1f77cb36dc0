#include "zarn/zarn.h"

#include "engine/director.h"
#include "engine/document/element_kinds.h"
#include "zarn/ca.h"
#include "zarn/library.h"
#include "zarn/role_armature.h"

namespace zarn {

using namespace engine;

namespace {

constexpr float kFeet = 168;
constexpr float kHalfDistance = 200;

std::unique_ptr<Node> makeFigure(Director& director, const XmlElement& element)
{
    auto figure = RoleArmature::create(director, element.text("role"));
    if (element.has("role") && figure->isStandIn())
        element.error("the figure has no dress");
    if (element.has("race"))
        figure->setRace(element.text("race"));
    if (element.has("weapon"))
        figure->setWeapon(element.text("weapon"));
    figure->playAnimation(element.text("move", "stand"), element.number("speed", 1), true);
    return figure;
}

std::unique_ptr<Node> makeAnimation(Director& director, const XmlElement& element)
{
    auto animation = CA::create(director, element.required("file"));
    if (!animation)
        element.error("the animation cannot be loaded");
    else if (element.flag("plays", true))
        animation->play();
    return animation;
}

} // namespace

std::unique_ptr<Sprite> createSpriteFromPath(Director& director, std::string_view path)
{
    const SpriteFrame frame = createSpriteFrameFromPath(director, path);
    return frame ? director.make<Sprite>(frame) : nullptr;
}

SpriteFrame createSpriteFrameFromPath(Director& director, std::string_view path)
{
    return director.textures().frame(path);
}

Vec2 getRelativePosition(Director& director, int number)
{
    const auto& reported = director.shared<Library>().reportedPositions;
    if (const auto found = reported.find(number); found != reported.end())
        return found->second;

    const Size window = director.windowSize();
    switch (number) {
    case anchor::kLeftFighter:
    case anchor::kLeftFighterNow:
        return {window.width / 2 - kHalfDistance, kFeet};
    case anchor::kRightFighter:
    case anchor::kRightFighterNow:
        return {window.width / 2 + kHalfDistance, kFeet};
    case anchor::kVisibleOrigin:
        return {0, director.windowRoom().y / 2};
    case anchor::kScreenSize:
        return {window.width, window.height};
    default:
        return {};
    }
}

void setRelativePosition(Director& director, int number, Vec2 position)
{
    director.shared<Library>().reportedPositions[number] = position;
}

void addElementKinds(Director& director)
{
    auto& kinds = director.shared<ElementKinds>();
    kinds.add("figure", makeFigure);
    kinds.add("animation", makeAnimation);
}

} // namespace zarn
