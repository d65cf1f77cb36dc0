#include "support/duel/duel.h"

#include "engine/director.h"
#include "zarn/zarn.h"

#include <stdexcept>

using namespace engine;
using namespace zarn;

namespace {

std::unique_ptr<CA> load(Director& director, std::string_view path)
{
    auto animation = CA::create(director, path);
    if (!animation)
        throw std::runtime_error("no animation " + std::string(path));
    return animation;
}

} // namespace

Duel::Duel(Node& parent, std::string_view left, std::string_view right, std::string_view map)
    : camera(parent.add()), layer(camera.add<CAArmatureNode>())
{
    camera.setTag(CAMERA_TAG);
    camera.setPosition(getRelativePosition(parent.director(), anchor::kVisibleOrigin));
    if (!map.empty()) {
        CA& stage = camera.addChild(load(parent.director(), map), -2);
        stage.setPosition({(parent.director().windowSize().width - kDesignSize.width) / 2, 0});
        stage.play();
    }
    addSide(left, true);
    addSide(right, false);
}

void Duel::addSide(std::string_view word, bool left)
{
    Director& director = camera.director();
    const Vec2 home =
        getRelativePosition(director, left ? anchor::kLeftFighter : anchor::kRightFighter);
    for (int i = 4; i >= 0; --i) {
        auto figure = RoleArmature::create(director, "role/" + std::string(word));
        auto& grid = layer.addChildArmature(ArmatureNodeGrid::create(std::move(figure)));
        grid.setPosition(home);
        grid.setScale({left ? 1.0f : -1.0f, 1});
        grid.setVisible(i == 0);
        mFighters[left][i] = &grid;
    }
    Node& shadow = camera.addChild(director.make<Sprite>("role/shadow.png"), -1);
    shadow.setPosition(home);
    shadow.scheduleUpdate([&shadow, home, left, &who = fighter(left)](float) {
        shadow.setPosition({who.position().x, home.y});
        setRelativePosition(who.director(),
                            left ? anchor::kLeftFighterNow : anchor::kRightFighterNow,
                            who.position());
    });
}

CA& Duel::place(std::string_view path, bool left)
{
    std::string file(path);
    if (!left)
        file.insert(file.size() - std::string_view(".ca").size(), "_right");
    CA& animation = layer.addChildCA(load(camera.director(), file));
    if (!left) {
        animation.setScale({-1, 1});
        animation.setPosition({camera.director().windowSize().width, 0});
    }
    for (int i = 0; i < 5; ++i) {
        const std::string number = i == 0 ? "" : std::to_string(i);
        animation.addArmatureTarget("role" + number, *mFighters[left][i]);
        animation.addArmatureTarget("attacker" + number, *mFighters[left][i]);
        animation.addArmatureTarget("defender" + number, *mFighters[!left][i]);
    }
    animation.registerScriptHandler([](std::string_view, std::string_view event, CA& node) {
        if (event == "ca_end")
            node.removeFromParent();
    });
    return animation;
}
