#pragma once

#include "arena/logic/arena_component.h"
#include "arena/rules/rules.h"
#include "engine/document/owner.h"
#include "zarn/role_armature.h"

#include <array>
#include <random>

namespace ui {
class Frame;
}

namespace arena {

// The five opponents of the selected section on the arena screen, with their taunts and cheers.
class OpponentRow {
public:
    explicit OpponentRow(const ui::Frame& frame) : mFrame(frame) {}

    void bind(engine::Binder& b);
    // Until the selected section has a list, the figures stay as they are.
    void refreshFighter();
    void update(float seconds);
    // The position, from 1, that lies under a touch.
    std::optional<int> positionAt(engine::Vec2 world) const;
    // The view is gone.
    void exit();

private:
    struct Place {
        engine::Handle<engine::Node> node;
        engine::Handle<zarn::RoleArmature> figure;
        bool mActionFlag = false; // it is cheering
        float mActionTime = 0;
        std::optional<std::pair<protocols::RoleId, int>> shown; // who, and with which status
    };

    void show(Place& place, const jjc::Opponent& opponent);
    void taunt();
    void playIfUnfought(int pos, std::string_view movement, float speed);
    static void alternate(Place& place, float seconds);
    static void setCheering(Place& place, bool cheers);
    std::string getRandomAction();
    int draw(int first, int last);

    const ui::Frame& mFrame;
    std::array<Place, kOpponentsPerSection> mPlaces;
    engine::Handle<engine::Node> mWordNode;
    float mWordTime = 0;
    std::optional<int> mWordPos;
    std::minstd_rand mChance{std::random_device()()};
};

} // namespace arena
